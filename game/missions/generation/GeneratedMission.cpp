#include "game/missions/generation/GeneratedMission.h"

#include "engine/base/Clock.h"

namespace Lotmark {

DESCRIBE(GeneratedMission) {
    c.Base<LotmarkMission>();
}

double GeneratedMission::RemainingTime() const {
    return disappearsAt - engine::Clock::RealTime();
}

} // namespace Lotmark
