#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

class MissionTrigger;
class NavigationItem;

// Points the GPS at the next mission, once in each level and again soon after another guidance has ended by
// itself. An IMissionFilter beside it says which ones count. It must be there before the triggers are.
class NavigationHelper final : public engine::Component {
    DESCRIBED(NavigationHelper)

public:
    void OnCreated() override;
    void OnEnabled() override;

private:
    void HandleGuidanceEnded();
    void HandleTriggerEnabled(engine::Handle<MissionTrigger> trigger);
    void HandleItemCreated(engine::Handle<MissionTrigger> trigger, engine::Handle<NavigationItem> item);
    engine::Routine LeadOn();
    void StopLeadingOn();

    engine::Handle<MissionTrigger> defaultMissionTrigger;
    bool gpsTargetSet = false;
    bool mustLeadOn = false;          // until he has chosen something else
    engine::RunningRoutine leadingOn; // while the HUD shows
};

// Marks the object below which the missions of one kind of vehicle lie.
class VehicleMissionsPointer final : public engine::Component {
    DESCRIBED(VehicleMissionsPointer)
};

} // namespace Lotmark
