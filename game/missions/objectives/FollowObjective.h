#pragma once

#include "framework/missions/objectives/ObjectiveBase.h"
#include "game/world/triggers/TriggerObject.h"

namespace Lotmark::Missions::Police {

// Stay behind a target, neither too near nor too far. It counts as completed until it fails.
class FollowObjective : public Nembrio::Missions::Objective<Nembrio::Missions::ObjectiveData> {
    DESCRIBED(FollowObjective)

public:
    // The HUD shows its slider from the one to the other.
    inline static engine::Event<FollowObjective&> FollowingStarted;
    inline static engine::Event<FollowObjective&> FollowingEnded;

    // Metres. Beyond the outer two it fails at once.
    float minDistance = 5;
    float minWarningDistance = 10;
    float maxWarningDistance = 20;
    float maxDistance = 25;
    float avaibleTimeOnWarning = 5;           // seconds outside the inner two, on whichever side
    bool trackFromStart = true;               // behind the first ghost
    std::string tooFarText = "follow.tooFar"; // a key; who leads has to wait, not to hurry

    engine::Event<float> distanceChanged; // in each frame

    void SetTargetAndTrackDistance(engine::Handle<engine::Transform> newTarget);
    void CompleteFollowing();
    bool IsCompleted() const override { return !HasFailed(); }
    // The key of the last one, or of what he is lost by.
    const std::string& Warning() const { return warning; }

private:
    void TrackingStarts() override;
    void TrackingStops() override { CompleteFollowing(); }
    void CheckDistance();

    engine::Handle<engine::Transform> target;
    float currentTimeOnWarning = 0; // seconds
    std::string warning;
    std::optional<engine::Subscription> checking;
};

// Begins or ends the following of the loaded mission when the player drives in, once. A rewind takes
// that back.
class FollowObjectiveTrigger : public TriggerObject {
    DESCRIBED(FollowObjectiveTrigger)

public:
    bool fullfitObjective = false; // it ends it

    void OnCreated() override;

private:
    bool isCurrentPlayerVehicle(const engine::Collider& collider) const override;
    void Act(engine::Handle<engine::Collider>);
    void TakeBack();        // by a rewind
    bool Switch(bool isOn); // false where there is nothing to follow

    std::optional<float> triggeredAt; // by the mission's clock
};

// Moves its object ahead while turning it towards a goal.
class FollowGoal : public engine::Component {
    DESCRIBED(FollowGoal)

public:
    engine::Handle<engine::Transform> goal;
    float speed = 2;    // m/s
    float rotSpeed = 1; // share of the turn that is left, per second
    bool lockYposition = true;

    void OnLateFrame() override;
};

} // namespace Lotmark::Missions::Police
