#pragma once

#include "engine/scene/Component.h"
#include "framework/core/properties/SmartProperty.h"

namespace Nembrio::UI {
class Label;
}

namespace Lotmark::Gameplay {

// The clock of a rented car. When the time is over, it asks the player to pay for more or to go back to his
// own car, and asks again until he has done one of the two. A mission is never interrupted for that.
class RentCarDisplay : public engine::Component {
    DESCRIBED(RentCarDisplay)

public:
    engine::Handle<Nembrio::UI::Label> timer;
    std::string defaultVehicle; // to go back to for a player who had none; empty: the game's default
    float updateInterval = 1;   // seconds

    void CheckIfActive();
    void Show();
    void Hide();
    void ShowRentalEndedPopup();
    void RevertVehicle();

    void OnStarted() override;

private:
    void UpdateTimer();
    void ShowTimeLeft();
    bool IsOverdue() const;
    void HandleLevelLoaded();
    void PostponeRentalEndedPopup() { isRestarting = true; }
    void ReloadVehicle();

    engine::Ref<Nembrio::SmartProperty<std::string>> lastSelectedCar; // before the rental
    float currentTime = 0;                                            // seconds since the last update
    bool isShown = false;
    bool endedInMission = false;
    bool isRestarting = false;
};

} // namespace Lotmark::Gameplay
