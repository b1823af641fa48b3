#include "game/missions/start/NavigationHelper.h"

#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/flow/levels/SelectedMissionController.h"
#include "game/missions/model/CareerMissionFilter.h"
#include "game/missions/start/MissionNavigationItem.h"
#include "game/missions/start/MissionNavigationPoint.h"
#include "game/missions/start/MissionTrigger.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(NavigationHelper) {
    c.Base<Component>();
}

DESCRIBE(VehicleMissionsPointer) {
    c.Base<Component>();
}

void NavigationHelper::OnCreated() {
    GameplayEvents::LevelPreload.Add(this, [this] { gpsTargetSet = false; });
    SelectedMissionController::MissionTriggerEnabled.Add(this, &NavigationHelper::HandleTriggerEnabled);
    MissionNavigationPoint::NavigationItemCreated.Add(this, &NavigationHelper::HandleItemCreated);
}

void NavigationHelper::HandleTriggerEnabled(Handle<MissionTrigger> trigger) {
    Handle<IMissionFilter> filter = Get<IMissionFilter>();
    if (!filter || filter->IsValid(trigger->AssignedMission())) defaultMissionTrigger = trigger;
}

void NavigationHelper::HandleItemCreated(Handle<MissionTrigger> trigger, Handle<NavigationItem> item) {
    if (gpsTargetSet || !trigger || trigger != defaultMissionTrigger) return;
    Handle<MissionNavigationItem> marker = As<MissionNavigationItem>(item);
    if (!marker || Moment::IsLesson()) return;
    if (!marker->IsTracked()) marker->SetGPSTarget();
    gpsTargetSet = true;
}

} // namespace Lotmark
