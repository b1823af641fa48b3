#pragma once

#include "game/missions/objectives/IObjective.h"

namespace Lotmark {

// The negative points of one run.
class ComfortPointsData : public Nembrio::Missions::ObjectiveData {
    DESCRIBED(ComfortPointsData)

public:
    bool isFailed = false;
    int negativePoints = 0;
};

// Collect no more than so many negative points.
class ComfortPointsObjective : public Nembrio::Missions::Objective<ComfortPointsData>, public IObjective {
    DESCRIBED(ComfortPointsObjective)

public:
    int maxNegativePoints = 0;
    std::string scoreTextLocalKey;

    bool IsCompleted() const override { return !data->isFailed; }
    // Also by points that came after another goal beside it had failed.
    bool IsExceeded() const;
    void Reset() override;

    std::string GetCompletionValue() const override; // the title of its presentation
    std::string GetScoreValue() const override { return GetCompletionValue(); }
    std::string GetScoreText() const override { return scoreTextLocalKey; }

private:
    void TrackingStarts() override;
    void TrackingStops() override { counting.End(); }
    void Count(int negativePoints);

    engine::Subscription counting;
};

} // namespace Lotmark
