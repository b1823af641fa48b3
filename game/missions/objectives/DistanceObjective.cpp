/*
 * Adds up the way the player's car drives, from the positions its state recorder reports.
 * FollowVehicle runs when tracking starts and again on each VehicleLoaded, and UpdateDistance then
 * turns pairs of successive positions into metres.
 */
#include "game/missions/objectives/DistanceObjective.h"

#include "engine/base/Maths.h"
#include "engine/base/Number.h"
#include "framework/core/logging/Log.h"
#include "game/common/GameplayEvents.h"
#include "game/rewind/recorders/KordynStateRecorder.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DistanceObjectiveData) {
    c.Base<Nembrio::Missions::ObjectiveData>().FIELD(distanceCompleted);
}
DESCRIBE(DistanceObjective) {
    c.Base<Nembrio::Missions::ObjectiveBase>().FIELD(DistanceToComplete).FIELD(scoreTextLocalKey);
}

// With 30 of 120 m driven, 0.75 is left. The completed case comes first, which also keeps a
// DistanceToComplete of 0 from being divided by.
float DistanceObjective::Progress() const {
    return IsCompleted() ? 0 : Clamp01(1 - data->distanceCompleted / DistanceToComplete);
}

void DistanceObjective::Reset() {
    data->distanceCompleted = 0;
    WithRecord::Reset();
}

std::string DistanceObjective::GetCompletionValue() const {
    return engine::ToText(DistanceToComplete);
}

std::string DistanceObjective::GetScoreValue() const {
    return engine::ToText(data->distanceCompleted);
}

void DistanceObjective::TrackingStarts() {
    data->distanceCompleted = 0;
    vehicles = GameplayEvents::VehicleLoaded.Add({this, &DistanceObjective::FollowVehicle});
    FollowVehicle();
}

void DistanceObjective::TrackingStops() {
    vehicles.End();
    records.End();
}

void DistanceObjective::FollowVehicle() {
    recorder = PlayersCar::Vehicle() ? PlayersCar::Vehicle()->Get<KordynStateRecorder>() : nullptr;
    // The next car starts elsewhere, and the gap to it must not count as driven.
    lastPosition.reset();
    if (!recorder) return Nembrio::Log::Error("Cannot set recorder to objective");
    records = recorder->ObjectStateSet.Add({this, &DistanceObjective::UpdateDistance});
}

void DistanceObjective::UpdateDistance(const KordynStateRecord& record) {
    // With the position forgotten, the first record after a break in recording only sets a new
    // start, so a jump made in between adds nothing.
    if (!recorder || !recorder->isRecording) return lastPosition.reset();
    std::optional<Vector3> last = std::exchange(lastPosition, record.body.position);
    if (!last) return;
    data->distanceCompleted += Distance(*last, record.body.position);
    Update();
}

} // namespace Lotmark
