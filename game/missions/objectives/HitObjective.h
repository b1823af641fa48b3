#pragma once

#include "game/missions/objectives/IObjective.h"

namespace engine {
class SceneObject;
}

namespace Lotmark {

// The hits of one run.
class HitObjectiveData : public Nembrio::Missions::ObjectiveData {
    DESCRIBED(HitObjectiveData)

public:
    int hitsCounter = 0;
};

// Drive so many times into triggers with a tag. A rewind takes its hits back.
class HitObjective : public Nembrio::Missions::Objective<HitObjectiveData>, public IObjective {
    DESCRIBED(HitObjective)

public:
    int numberOfHits = 0;
    std::string otherTag;
    std::string scoreTextLocalKey;

    bool IsCompleted() const override { return data->hitsCounter >= numberOfHits; }
    void Reset() override;

    std::string GetCompletionValue() const override { return std::to_string(numberOfHits); }
    std::string GetScoreValue() const override { return std::to_string(data->hitsCounter); }
    std::string GetScoreText() const override { return scoreTextLocalKey; }

private:
    // By the mission's clock.
    struct Hit {
        float from = 0, to = 0;
    };

    void TrackingStarts() override;
    void TrackingStops() override;
    void FollowVehicle();
    void Enter(const engine::SceneObject& trigger);
    void Leave(const engine::SceneObject& trigger);
    void DropUndoneHits();

    std::unordered_map<engine::Identity, int> collidersInside; // of the vehicle, by trigger
    std::vector<Hit> hits;
    float sameHitUntil = 0; // by the mission's clock
    engine::Subscription vehicles, entries, exits, rewinds;
};

} // namespace Lotmark
