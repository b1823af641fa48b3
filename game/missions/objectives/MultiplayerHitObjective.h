#pragma once

#include "engine/scene/Component.h"
#include "framework/missions/objectives/ObjectiveBase.h"
#include "framework/networking/IPlayer.h"
#include "game/missions/requirements/MultiVehiclesRequirement.h"
#include "game/player/profile/RoomPlayer.h"

namespace Lotmark::Missions::Police {

// The state of one contest.
class MultiplayerHitObjectiveData : public Nembrio::Missions::ObjectiveData {
    DESCRIBED(MultiplayerHitObjectiveData)

public:
    int hitsCounter = 0;
    float timePassed = 0;      // seconds
    bool hasOutlasted = false; // all of the other side have gone

    void Reset() override;
};

// Cops and robbers: the hunters must hit a target so often in time, and the targets must last.
class MultiplayerHitObjective : public Nembrio::Missions::Objective<MultiplayerHitObjectiveData> {
    DESCRIBED(MultiplayerHitObjective)

public:
    std::string missionID;
    std::vector<Slot> targetSlots;
    int numberOfHits = 0;
    float timeLimit = 0;             // seconds
    std::string playerTag, otherTag; // of the cars whose collisions count

    bool IsTarget() const { return isTarget; } // the local player
    int Hits() const { return data->hitsCounter; }
    void Complete(); // another player has landed the deciding hit
    // "Back onto the road" saves nobody: it helps once in a while, and near a hunter it is a hit.
    [[nodiscard]] bool AllowsReset();
    bool IsCompleted() const override;

private:
    void TrackingStarts() override;
    void TrackingStops() override;
    bool IsTargetSlot(int slot) const { return std::ranges::count(targetSlots, Slot(slot)) > 0; }
    void FollowRunaways();
    bool IsAnyLeft(bool targets) const; // of the targets, or of the hunters
    bool HasHunterNear() const;
    void CountHit();
    void PrepareCars();
    void OnCollision(engine::Handle<engine::SceneObject> other);
    void HearHits(const RoomPlayer& player, const std::string& key, const Nembrio::Networking::Value& hits);
    void OnClock(const float& seconds);

    bool isTarget = false;
    std::optional<float> lastHitTime, lastResetTime; // seconds
    std::vector<RoomPlayer> runaways;                // who have lost or left
    std::vector<engine::Handle<engine::SceneObject>> preparedCars;
    std::vector<engine::Subscription> following;
};

// Marks an object for those who make the contest's level.
class MultiplayerHitTarget : public engine::Component {
    DESCRIBED(MultiplayerHitTarget)
};

} // namespace Lotmark::Missions::Police
