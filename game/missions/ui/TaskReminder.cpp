/*
 * Shows the task of a mission at its start and brings it back when the player seems lost.
 * FollowLevel sets the text and clears the counters, and OnFrame then works with two of them:
 * moved, the driving time since the panel came up, and stood, the time without progress while it
 * is hidden. A finished mission clears hasTask, which stops OnFrame until the next level.
 */
#include "game/missions/ui/TaskReminder.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/missions/finish/ParkingProperties.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/model/ParkingMissionPresentation.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/gps/TrafficGPS.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TaskReminder) {
    c.Base<Component>().FIELD(panel).FIELD(task).FIELD(readingTime);
}

void TaskReminder::OnCreated() {
    GameplayEvents::LevelLoaded.Add(this, &TaskReminder::FollowLevel);
    LotmarkMission::MissionFinished.Add(this, [this](LotmarkMission&) {
        panel->SetActive(false);
        hasTask = false;
    });
    // A level that was loaded before this component was created sends no further event, so it is
    // picked up here.
    FollowLevel();
}

void TaskReminder::FollowLevel() {
    const Ref<LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    auto shown = mission ? mission->GetPresentation<ParkingMissionPresentation>() : nullptr;
    // The open world leaves the key empty, which hides the panel and keeps OnFrame idle.
    std::string key = shown && !Moment::isOpenWorld ? shown->description : "";
    hasTask = !key.empty();
    panel->SetActive(hasTask);
    if (hasTask) task->SetText(key);
    moved = stood = 0;
}

void TaskReminder::OnFrame() {
    constexpr float walkingPace = 1; // m/s
    if (!hasTask) return;
    if (moved == 0) panel->SetActive(!IsCovered()); // before he drives it comes back after a message
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    if (!vehicle || !Moment::PlayerDrives()) return;
    if (!panel->IsActiveSelf()) {
        // Asked only while the panel is hidden and the player drives, so standing time does not
        // build up otherwise.
        if (!IsStuck(*vehicle)) return;
        panel->SetActive(true);
        moved = FrameTime(); // so that a message may cover it
    }
    // Only time above walking pace counts as reading time, so a player who waits at the start
    // keeps the panel.
    if (vehicle->Velocity() > walkingPace) moved += FrameTime();
    // Once he has driven, a message hides the panel for good, until IsStuck brings it back.
    if (moved > readingTime || (moved > 0 && IsCovered())) panel->SetActive(false);
}

bool TaskReminder::IsStuck(const CompoundVehicle& vehicle) {
    constexpr float standing = 2; // metres; wheels that turn before a wall shake the car
    constexpr float patience = 2; // seconds
    auto gps = TrafficSystem::GPS::TrafficGPS::Instance();
    const bool isLed =
        (gps && gps->PathDrawer().IsAnySeen()) || ParkingProperties::ShowIndicator()->Value() || IsCovered();
    const Vector3 now = vehicle.Transform().Position();
    // Guidance on the screen or a message restarts the wait, just as a move of more than two
    // metres does. The place is then taken anew, so slow progress in small steps also counts once
    // it adds up.
    if (isLed || Distance(now, place) > standing) {
        place = now;
        stood = 0;
    }
    stood += FrameTime();
    return stood > patience;
}

// By a message at the same place.
bool TaskReminder::IsCovered() const {
    constexpr int band = 1; // its rect group
    auto messages = Core::UI()->GetWindow<MessagesWindow>(MessagesWindow::defaultWindowKey);
    // Without a messages window nothing covers the panel.
    return messages && messages->GetMessageInGroup(band);
}

} // namespace Lotmark
