#pragma once

#include "framework/missions/objectives/ObjectiveBase.h"
#include "game/missions/objectives/IObjective.h"

namespace Lotmark {

// The record of a place.
class LeaderboardPositionObjectiveData : public Nembrio::Missions::ObjectiveData {
    DESCRIBED(LeaderboardPositionObjectiveData)

public:
    bool isCompleted = false; // only carried along

    void Reset() override;
};

// The player must finish the loaded mission in exactly this place. For its challenges.
class LeaderboardPositionObjective final
    : public Nembrio::Missions::Objective<LeaderboardPositionObjectiveData>,
      public IObjective {
    DESCRIBED(LeaderboardPositionObjective)

public:
    enum class Position { first, second, third, fourth };

    Position position = Position::first;
    std::string scoreTextLocalKey;

    bool IsCompleted() const override;
    bool CheckPosition() const;

    std::string GetCompletionValue() const override;
    std::string GetScoreValue() const override; // his last place, from 0
    std::string GetScoreText() const override { return scoreTextLocalKey; }
};

} // namespace Lotmark
