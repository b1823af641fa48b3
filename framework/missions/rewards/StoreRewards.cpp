/*
 * Rewards that pass straight to the store service. Giving one only once is left to TryAcquire in
 * the base, which calls Acquire and also handles what the store throws.
 */
#include "framework/missions/rewards/StoreRewards.h"

#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"

namespace Nembrio::Missions::Presets {

using namespace engine;

DESCRIBE(CurrencyReward) {
    c.Base<RewardBase>().FIELD(rewardedCurrencyId).FIELD(rewardedCurrencyAmount);
}
DESCRIBE(ItemReward) {
    c.Base<RewardBase>().FIELD(rewardedItemId);
}

void CurrencyReward::Acquire() {
    Core::Store()->AddCurrency(rewardedCurrencyId, rewardedCurrencyAmount);
}

void ItemReward::Acquire() {
    Core::Store()->UnlockStoreItem(rewardedItemId);
}

} // namespace Nembrio::Missions::Presets
