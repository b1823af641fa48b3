#pragma once

#include "framework/missions/rewards/RewardBase.h"

namespace Nembrio::Missions::Presets {

// An amount of a currency.
class CurrencyReward : public Reward<RewardData> {
    DESCRIBED(CurrencyReward)

public:
    std::string rewardedCurrencyId;
    int rewardedCurrencyAmount = 0;

protected:
    void Acquire() override;
};

// Unlocks an item of the store.
class ItemReward : public Reward<RewardData> {
    DESCRIBED(ItemReward)

public:
    std::string rewardedItemId;

protected:
    void Acquire() override;
};

} // namespace Nembrio::Missions::Presets
