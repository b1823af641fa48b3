#pragma once

#include "framework/missions/objectives/ObjectiveBase.h"

namespace Lotmark {

// An objective that scores a run, for the panels before and after it.
class IObjective {
public:
    virtual ~IObjective() = default;

    virtual std::string GetCompletionValue() const = 0; // what it asks
    virtual std::string GetScoreValue() const = 0;      // what the player has reached
    virtual std::string GetScoreText() const = 0;       // the key of the line that shows it
};

// Fails the objective, and notes why in the mission that the player has picked, or else in the loaded one.
void FailBecause(Nembrio::Missions::ObjectiveBase& objective, const char* failCase);

} // namespace Lotmark
