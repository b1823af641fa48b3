/*
 * Gives a reward, once ever if so set. The mark is set before Acquire, so a nested call gives
 * nothing, and is taken back on a throw.
 */
#include "framework/missions/rewards/RewardBase.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(RewardBase) {
    c.Base<Identified>().FIELD(acquiresPermanently).FIELD(presentation);
}

bool RewardBase::TryAcquire() {
    if (acquiresPermanently && std::exchange(GetData().acquiredPermanently, true)) return false;
    try {
        Acquire();
    } catch (...) {
        if (acquiresPermanently) GetData().acquiredPermanently = false;
        throw;
    }
    return true;
}

} // namespace Nembrio::Missions
