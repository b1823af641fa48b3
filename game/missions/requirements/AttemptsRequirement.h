#pragma once

#include "framework/missions/requirements/RequirementBase.h"

namespace Lotmark {

// The attempts of one day.
class AttemptsRequirementData : public Nembrio::Missions::RequirementData {
    DESCRIBED(AttemptsRequirementData)

public:
    int attempts = 0;           // used
    std::string lastUpdateDate; // local time at which they last came back

    void Reset() override;
};

// So many starts on each day of the calendar.
class AttemptsRequirement : public Nembrio::Missions::Requirement<AttemptsRequirementData> {
    DESCRIBED(AttemptsRequirement)

public:
    int maxAttempts = 0;

    int AttemptsLeft() const;
    void AddAttempt(); // also beyond the most

    bool IsMet() const override { return AttemptsLeft() > 0; }
    std::string ProgressText() const override { return "Attempts left: " + std::to_string(AttemptsLeft()); }
    void ConsumeResources() override;
};

} // namespace Lotmark
