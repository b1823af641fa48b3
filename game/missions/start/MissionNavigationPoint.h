#pragma once

#include "game/world/map/NavigationPoint.h"

namespace Lotmark {

class LotmarkMission;
class MissionTrigger;
class NavigationItem;

// Shows the mission of the MissionTrigger on its object, and switches that on while the mission is open.
class MissionNavigationPoint : public NavigationPoint {
    DESCRIBED(MissionNavigationPoint)

public:
    inline static engine::Event<engine::Handle<MissionTrigger>, engine::Handle<NavigationItem>>
        NavigationItemCreated;

    bool enableInTutorial = false;
    bool disableMinimapIcon = false; // during the first lessons

    engine::Ref<LotmarkMission> Mission() const; // may be none
    bool DisabledByTutorial() const;             // on the minimap
    std::string TranslatedName() const override;
    bool CanBeDiscovered() const override { return canBeDiscovered; }

    void OnCreated() override;

protected:
    void HandleTrackingStarted(engine::Handle<NavigationWindow> window) override;

private:
    void HandleMissionAssigned();
    void HandleRequirementStatusChanged();
    void HandleMissionUnlocked();
    void NotifyAboutNewMission();

    engine::Handle<MissionTrigger> missionTrigger;
    engine::Handle<NavigationItem> navigationItem; // in the view that took it last
    engine::Subscription watchingRequirements;
    bool canBeDiscovered = false;
    bool awaitsMinimap = false; // to announce its mission
};

} // namespace Lotmark
