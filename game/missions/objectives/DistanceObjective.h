#pragma once

#include "engine/base/Vector3.h"
#include "game/missions/objectives/IObjective.h"

namespace Lotmark {

class KordynStateRecorder;
struct KordynStateRecord;

// The way driven in one run.
class DistanceObjectiveData : public Nembrio::Missions::ObjectiveData {
    DESCRIBED(DistanceObjectiveData)

public:
    float distanceCompleted = 0; // metres
};

// Drive so far. What a rewind plays back does not count.
class DistanceObjective : public Nembrio::Missions::Objective<DistanceObjectiveData>, public IObjective {
    DESCRIBED(DistanceObjective)

public:
    float DistanceToComplete = 0; // metres
    std::string scoreTextLocalKey;

    bool IsCompleted() const override { return data->distanceCompleted >= DistanceToComplete; }
    float Progress() const override; // the share that is left
    void Reset() override;

    std::string GetCompletionValue() const override;
    std::string GetScoreValue() const override;
    std::string GetScoreText() const override { return scoreTextLocalKey; }

private:
    void TrackingStarts() override;
    void TrackingStops() override;
    void FollowVehicle();
    void UpdateDistance(const KordynStateRecord& record);

    engine::Handle<KordynStateRecorder> recorder;
    std::optional<engine::Vector3> lastPosition;
    engine::Subscription vehicles, records;
};

} // namespace Lotmark
