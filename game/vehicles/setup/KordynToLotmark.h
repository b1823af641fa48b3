#pragma once

#include "engine/scene/Component.h"

namespace Kordyn {

class CabinWheelController;
class Drivetrain;
class InstalledParts;
class Setup;
class SoundController;

// Ties the physics of the vehicle on its object to the game: gives it its profile, and the player's car the
// parts of its upgrade level too; lets it drive once the game has started; tells its sound and its steering
// wheel what goes on. Outside of gameplay the vehicle keeps the values of its template.
class KordynToLotmark : public engine::Component {
    DESCRIBED(KordynToLotmark)

public:
    std::string defaultSettingsProfile; // id; empty: none

    bool IsInitialized() const { return isInitialized; }
    void LoadVehicleSettingsProfile(const engine::Ref<InstalledParts>& parts); // none: the bare profile
    void AddMethodsToEvents();                                                 // again: they stay single
    void RemoveMethodsFromEvents() { subscriptions.clear(); }

    void OnCreated() override;
    void OnStarted() override { AddMethodsToEvents(); } // other players' cars hear of no loading
    void OnDestroyed() override { RemoveMethodsFromEvents(); }

private:
    void InstallPlayersParts(const engine::Ref<InstalledParts>& parts);
    void AddSoundToEvents();
    void AddCabinWheelToEvents();
    void HandleVehicleLoaded();
    void HandleGameStart();
    void HandleEndGameAnimation();
    void HandlePerformanceChanged();

    engine::Handle<Drivetrain> drivetrain; // each may be none
    engine::Handle<SoundController> soundController;
    engine::Handle<CabinWheelController> cabinWheelController;
    engine::Handle<Setup> setup; // only while it waits for gameplay
    std::vector<engine::Subscription> subscriptions;
    bool isInitialized = false;
};

} // namespace Kordyn
