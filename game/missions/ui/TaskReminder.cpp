#include "game/missions/ui/TaskReminder.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/model/ParkingMissionPresentation.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TaskReminder) {
    c.Base<Component>().FIELD(panel).FIELD(task).FIELD(readingTime);
}

void TaskReminder::OnCreated() {
    GameplayEvents::LevelLoaded.Add(this, &TaskReminder::FollowLevel);
    LotmarkMission::MissionFinished.Add(this, [this](LotmarkMission&) { panel->SetActive(false); });
    FollowLevel();
}

void TaskReminder::FollowLevel() {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    auto shown = mission ? mission->GetPresentation<ParkingMissionPresentation>() : nullptr;
    std::string key = shown && !Moment::isOpenWorld ? shown->description : "";
    panel->SetActive(!key.empty());
    if (!key.empty()) task->SetText(key);
    moved = 0;
}

void TaskReminder::OnFrame() {
    constexpr float walkingPace = 1; // m/s
    if (!panel->IsActiveSelf() || Moment::isCarPaused) return;
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    if (vehicle && vehicle->Velocity() > walkingPace) moved += FrameTime();
    if (moved > readingTime || (moved > 0 && IsCovered())) panel->SetActive(false);
}

// By a message at the same place.
bool TaskReminder::IsCovered() const {
    constexpr int band = 1; // its rect group
    auto messages = Core::UI()->GetWindow<MessagesWindow>(MessagesWindow::defaultWindowKey);
    return messages && messages->GetMessageInGroup(band);
}

} // namespace Lotmark
