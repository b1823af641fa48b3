/*
 * Describes the two payout components, which add no fields to their shared base.
 */
#include "framework/missions/rewards/RewardsComponent.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(RewardsComponent) {
    c.Base<RewardsComponentBase>();
}
DESCRIBE(RewardsAfterFailComponent) {
    c.Base<RewardsComponentBase>();
}

} // namespace Nembrio::Missions
