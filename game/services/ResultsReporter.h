#pragma once

#include "framework/core/services/RunningService.h"

namespace Lotmark {

// Tells the game services how the player stands: on a board for each of his statistics, and with an
// achievement for each claimed milestone. Only what is told while he is signed in counts.
class ResultsReporter final : public Nembrio::RunningService<ResultsReporter> {
    DESCRIBED(ResultsReporter)

public:
    static bool IsAvailable();
    static void ShowLeaderboards(); // both let him sign in first
    static void ShowAchievements();

protected:
    void Initialize() override;
    void Deinitialize() override { following.clear(); }

private:
    static void Report();

    std::vector<engine::Subscription> following;
};

} // namespace Lotmark
