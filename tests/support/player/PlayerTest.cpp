#include "tests/support/player/PlayerTest.h"

#include "game/flow/states/GameplayState.h"
#include "game/missions/scoring/ComfortPointsConfig.h"

namespace Lotmark {

engine::Subscription SpareTickets() {
    return GameplayState::LevelPreload.Add([] { ComfortPointsConfig::Get()->maxNegativePoints = 1'000'000; });
}

} // namespace Lotmark
