/*
 * Counts the player's drives into triggers with otherTag, each with the span of time it lasted.
 * Enter opens a hit, Leave extends it, and after a rewind DropUndoneHits removes those that now
 * lie in the future. The spans and hitsCounter must change together.
 */
#include "game/missions/objectives/HitObjective.h"

#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(HitObjectiveData) {
    c.Base<Nembrio::Missions::ObjectiveData>().FIELD(hitsCounter);
}
DESCRIBE(HitObjective) {
    c.Base<Nembrio::Missions::ObjectiveBase>().FIELD(numberOfHits).FIELD(otherTag).FIELD(scoreTextLocalKey);
}

void HitObjective::Reset() {
    hits.clear();
    data->hitsCounter = 0;
    WithRecord::Reset();
}

void HitObjective::TrackingStarts() {
    data->hitsCounter = 0;
    hits.clear();
    sameHitUntil = 0;
    rewinds = Moment::WentBack.Add({this, &HitObjective::DropUndoneHits});
    vehicles = GameplayEvents::VehicleLoaded.Add({this, &HitObjective::FollowVehicle});
    FollowVehicle();
}

void HitObjective::TrackingStops() {
    for (Subscription* each : {&vehicles, &entries, &exits, &rewinds}) each->End();
}

void HitObjective::FollowVehicle() {
    // Counts left by the former car would make the new one's first touch look like a second.
    collidersInside.clear();
    if (!PlayersCar::Vehicle()) return;
    auto enter = [this](Handle<Vehicle>, Handle<SceneObject> trigger) { Enter(*trigger); };
    auto leave = [this](Handle<Vehicle>, Handle<SceneObject> trigger) { Leave(*trigger); };
    entries = PlayersCar::Vehicle()->VehicleTriggerEnter.Add({this, enter});
    exits = PlayersCar::Vehicle()->VehicleTriggerExit.Add({this, leave});
}

void HitObjective::Enter(const SceneObject& trigger) {
    // If three colliders of the car enter one trigger, its count goes to 3 but only the first can
    // make a hit. The count also grows when the hit is then ignored, so that Leave stays in step.
    if (trigger.Tag() != otherTag || ++collidersInside[trigger.Identity()] > 1) return;
    const float now = SharedProperties::ElapsedTime()->Value();
    if (now < sameHitUntil) return;
    hits.push_back({now, now});
    if (++data->hitsCounter == numberOfHits) Update();
}

void HitObjective::Leave(const SceneObject& trigger) {
    auto inside = collidersInside.find(trigger.Identity());
    if (inside == collidersInside.end() || --inside->second > 0) return;
    collidersInside.erase(inside);
    if (!hits.empty()) hits.back().to = std::max(hits.back().to, SharedProperties::ElapsedTime()->Value());
}

// His car touches nothing during a rewind, so one that ends in the middle of a hit brings the same touch
// again.
void HitObjective::DropUndoneHits() {
    constexpr float untilApart = 0.5f; // seconds
    const float now = SharedProperties::ElapsedTime()->Value();
    // With hits begun at 4 s and 9 s, a rewind to 6 s erases the second and lowers the counter to
    // 1.
    data->hitsCounter -= int(std::erase_if(hits, [now](const Hit& hit) { return hit.from > now; }));
    // After a last hit from 5 s to 7 s, a return to 6 s ignores new entries until 6.5 s; a return
    // to 8 s ignores none.
    sameHitUntil = !hits.empty() && now < hits.back().to + untilApart ? now + untilApart : 0;
}

} // namespace Lotmark
