/*
 * Switches off interruptions that would get in the way of a test that plays freely. The milestones
 * are silenced for the whole program, unless milestonesOpenByThemselves is set, while the other
 * two hooks belong to whoever holds the subscription returned.
 */
#include "tests/support/player/PlayerTest.h"

#include "game/common/GameplayEvents.h"
#include "game/missions/scoring/ComfortPointsConfig.h"
#include "game/missions/start/StartMissionTimerDisplay.h"
#include "game/progression/milestones/MilestonesHandler.h"
#include "tests/support/player/MilestonePrompts.h"

namespace Lotmark {

const engine::Subscription sparingMilestonePrompts = Core::InitializationSucceeded.Add([] {
    if (milestonesOpenByThemselves) return;
    // Held until the chain starts: the configuration reads anew what nobody holds when a state loads.
    static engine::Ref<Milestones::MilestonesDataConfig> chain;
    chain = Milestones::MilestonesDataConfig::Read();
    for (const auto& milestone : chain->Milestones) milestone->suppressClaimRequest = true;
});

// Set at each preload, because a configuration that nobody holds may have been read anew since.
engine::Subscription SpareTickets() {
    return GameplayEvents::LevelPreload.Add(
        [] { ComfortPointsConfig::Get()->maxNegativePoints = 1'000'000; });
}

engine::Subscription SpareReminder() {
    return GameplayEvents::GameStarted.Add(
        [] { Gameplay::StartMissionTimer::Instance().ResetProlong(86'400); });
}

} // namespace Lotmark
