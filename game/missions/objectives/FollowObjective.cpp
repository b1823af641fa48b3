/*
 * Fails the player for coming too near a target or falling too far behind it, with a warning zone
 * on either side that he may stay in for a limited time. Following begins with tracking or at a
 * trigger, and CheckDistance then runs on each host update until CompleteFollowing. FollowGoal
 * works apart from this and steers an object towards a goal.
 */
#include "game/missions/objectives/FollowObjective.h"

#include "engine/base/Clock.h"
#include "engine/physics/Collider.h"
#include "engine/scene/Transform.h"
#include "framework/core/Core.h"
#include "framework/core/services/ITarselHostService.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/missions/finish/DriverHints.h"
#include "game/missions/objectives/IObjective.h"
#include "game/missions/scoring/LoadedObjective.h"
#include "game/rewind/ghosts/Ghost.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark::Missions::Police {

using namespace engine;

DESCRIBE(FollowObjective) {
    c.Base<Nembrio::Missions::ObjectiveBase>().FIELD(minDistance).FIELD(minWarningDistance);
    c.FIELD(maxWarningDistance).FIELD(maxDistance).FIELD(avaibleTimeOnWarning).FIELD(trackFromStart);
    c.FIELD(tooFarText);
}
DESCRIBE(FollowObjectiveTrigger) {
    c.Base<TriggerObject>().FIELD(fullfitObjective);
}
DESCRIBE(FollowGoal) {
    c.Base<Component>().FIELD(goal).FIELD(speed).FIELD(rotSpeed).FIELD(lockYposition);
}

// While checking runs, a second call only swaps the target, with no further subscription or
// FollowingStarted.
void FollowObjective::SetTargetAndTrackDistance(Handle<Transform> newTarget) {
    target = newTarget;
    if (checking) return;
    checking = Core::TarselHost()->Update.Add({this, &FollowObjective::CheckDistance});
    FollowingStarted.Raise(*this);
}

// The exchange empties checking before the event goes out, so a second call, as from a trigger and
// then TrackingStops, raises nothing.
void FollowObjective::CompleteFollowing() {
    if (std::exchange(checking, std::nullopt)) FollowingEnded.Raise(*this);
}

void FollowObjective::TrackingStarts() {
    currentTimeOnWarning = 0;
    target = Ghost::FirstBody();
    if (trackFromStart && target) SetTargetAndTrackDistance(target);
}

void FollowObjective::CheckDistance() {
    if (!checking || !PlayersCar::Vehicle()) return; // the car is being changed
    if (Moment::isCarPaused && Moment::PlaysAlone()) return;
    if (Moment::isRewinding) {
        currentTimeOnWarning = 0; // what he is taking back, and how long he takes to choose, count nothing
        return;
    }
    float distance = target ? Distance(target->Position(), PlayersCar::Vehicle()->Transform().Position()) : 0;
    distanceChanged.Raise(distance);
    bool isTooClose = distance < minWarningDistance;
    bool isTooFar = distance > maxWarningDistance;
    // Set before the two failures below, so that Warning() already names the side he is lost by.
    if (isTooClose || isTooFar) warning = isTooClose ? "follow.tooClose" : tooFarText;
    if (distance < minDistance) return FailBecause(*this, "practically_hitted_followed_target");
    if (distance > maxDistance) return FailBecause(*this, "lost_followed_target");
    // A timer of 0 marks the first frame in the zone, so the hint comes once per stay. This has to
    // precede the line that adds to the timer.
    if ((isTooClose || isTooFar) && currentTimeOnWarning == 0)
        DriverHints::Remind("WindowPopupOrange", warning);
    // With the default limits, time runs at 8 m or 22 m and goes on across a switch of sides; one
    // frame at 15 m clears it.
    currentTimeOnWarning = isTooClose || isTooFar ? currentTimeOnWarning + FrameTime() : 0;
    if (currentTimeOnWarning > avaibleTimeOnWarning)
        FailBecause(*this, isTooClose ? "following_too_close" : "following_too_far");
}

void FollowObjectiveTrigger::OnCreated() {
    TriggerObject::OnCreated();
    TriggerEnter.Add(this, &FollowObjectiveTrigger::Act);
    Moment::WentBack.Add(this, &FollowObjectiveTrigger::TakeBack);
}

bool FollowObjectiveTrigger::isCurrentPlayerVehicle(const Collider& collider) const {
    return collider.Object().Tag() == playerTag;
}

void FollowObjectiveTrigger::Act(Handle<Collider>) {
    // triggeredAt is set only if Switch succeeded, so an entry with nothing to follow leaves the
    // trigger ready for the next.
    if (!triggeredAt && Switch(!fullfitObjective)) triggeredAt = SharedProperties::ElapsedTime()->Value();
}

void FollowObjectiveTrigger::TakeBack() {
    // Triggered at 12 s, a rewind to 9 s undoes it and one to 12 s does not.
    if (!triggeredAt || *triggeredAt <= SharedProperties::ElapsedTime()->Value()) return;
    triggeredAt.reset();
    Switch(fullfitObjective);
}

bool FollowObjectiveTrigger::Switch(bool isOn) {
    Ref<FollowObjective> following = FindLoadedObjective<FollowObjective>();
    if (!following || (isOn && !Ghost::FirstBody())) return false;
    isOn ? following->SetTargetAndTrackDistance(Ghost::FirstBody()) : following->CompleteFollowing();
    return true;
}

void FollowGoal::OnLateFrame() {
    if (!goal) return;
    Vector3 way = goal->Position() - Transform().Position();
    if (lockYposition) way.y = 0;
    Quaternion rotation = Transform().Rotation();
    // A zero way has no direction to look in. At 0.02 s per frame and rotSpeed 1, each frame turns
    // 2% of what is left.
    if (way != Vector3()) rotation = Slerp(rotation, Quaternion::LookRotation(way), FrameTime() * rotSpeed);
    Transform().SetPose(Transform().Position() + rotation * Vector3{0, 0, speed * FrameTime()}, rotation);
}

} // namespace Lotmark::Missions::Police
