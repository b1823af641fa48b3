#pragma once

#include "framework/missions/objectives/OrvaneTimeLimitObjective.h"
#include "game/missions/objectives/IObjective.h"

namespace Lotmark {

// A time limit on the clock of the mission, which stands during the countdown and goes back in a rewind.
class LotmarkTargetTimeObjective : public Nembrio::Missions::Presets::OrvaneTimeLimitObjective,
                                   public IObjective {
    DESCRIBED(LotmarkTargetTimeObjective)

public:
    std::string scoreTextLocalKey;

    bool IsExceededAt(float seconds) const; // of the mission's clock
    float Progress() const override;

    std::string GetCompletionValue() const override; // "1:30"
    std::string GetScoreValue() const override;      // "01:30.04": a hundredth decides about a medal
    std::string GetScoreText() const override { return scoreTextLocalKey; }

private:
    void TrackingStarts() override;
    void TrackingStops() override;
    void OnClock(const float& seconds);

    engine::Subscription clock;
};

} // namespace Lotmark
