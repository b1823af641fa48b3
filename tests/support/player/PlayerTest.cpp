#include "tests/support/player/PlayerTest.h"

#include "game/flow/states/GameplayState.h"
#include "game/missions/scoring/ComfortPointsConfig.h"
#include "game/progression/milestones/MilestonesHandler.h"
#include "tests/support/player/MilestonePrompts.h"

namespace Lotmark {

const engine::Subscription sparingMilestonePrompts = Core::InitializationSucceeded.Add([] {
    if (milestonesOpenByThemselves) return;
    auto chain = Milestones::MilestonesDataConfig::Read();
    for (const auto& milestone : chain->Milestones) milestone->suppressClaimRequest = true;
});

engine::Subscription SpareTickets() {
    return GameplayState::LevelPreload.Add([] { ComfortPointsConfig::Get()->maxNegativePoints = 1'000'000; });
}

} // namespace Lotmark
