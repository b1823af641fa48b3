#pragma once

#include "framework/missions/objectives/ObjectiveBase.h"

namespace Nembrio::Missions::Presets {

// How long a run has taken.
class OrvaneTimeLimitObjectiveData : public ObjectiveData {
    DESCRIBED(OrvaneTimeLimitObjectiveData)

public:
    float timePassed = 0; // seconds of game time

    void Reset() override;
};

// Counts as completed from the start and fails when the time is up, so it needs another objective beside it.
class OrvaneTimeLimitObjective : public Objective<OrvaneTimeLimitObjectiveData> {
    DESCRIBED(OrvaneTimeLimitObjective)

public:
    float timeLimit = 0; // seconds of game time

    bool IsCompleted() const override { return !HasFailed(); }
    float Progress() const override; // the share of the time that is left
    std::string ProgressText() const override;

protected:
    void TrackingStarts() override;
    void TrackingStops() override;

private:
    void Count();

    engine::Subscription counting;
};

} // namespace Nembrio::Missions::Presets
