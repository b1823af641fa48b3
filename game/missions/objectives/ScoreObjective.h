/*
 * Measures a run's score against requiredScore: while tracking, each ScoreChanged of the loaded
 * mission copies that mission's score into the record and calls Update, until TrackingStops ends
 * the subscription.
 */
#pragma once

#include "game/missions/objectives/IObjective.h"

namespace Lotmark {

// The score of one run.
class ScoreObjectiveData : public Nembrio::Missions::ObjectiveData {
    DESCRIBED(ScoreObjectiveData)

public:
    int score = 0;
};

// Reach a score in the loaded mission.
class ScoreObjective : public Nembrio::Missions::Objective<ScoreObjectiveData>, public IObjective {
    DESCRIBED(ScoreObjective)

public:
    // At 0 the objective is complete from the start, since the score starts at 0 too.
    int requiredScore = 0;
    std::string scoreTextLocalKey;

    bool IsCompleted() const override { return data->score >= requiredScore; }
    void Reset() override;

    std::string GetCompletionValue() const override { return std::to_string(requiredScore); }
    std::string GetScoreValue() const override { return std::to_string(data->score); }
    std::string GetScoreText() const override { return scoreTextLocalKey; }

private:
    void TrackingStarts() override;
    void TrackingStops() override { scoring.End(); }

    engine::Subscription scoring;
};

} // namespace Lotmark
