#pragma once

#include "framework/missions/rewards/RewardBase.h"

namespace engine {
class Sprite;
}

namespace Nembrio::Missions {

// Puts a locked crate of one kind on the player's shelf. With a full shelf it is not given, and one that is
// given only once is still to be had.
class LootCrateReward : public Reward<RewardData> {
    DESCRIBED(LootCrateReward)

public:
    std::string rewardedCrateId;

    bool IsGivenOrHasRoom() const;

protected:
    void Acquire() override;
};

// Puts the next crate of an order on the shelf. With a full shelf the reward is used up all the same.
class RandomLootCrateReward : public Reward<RewardData> {
    DESCRIBED(RandomLootCrateReward)

public:
    enum class CrateType { Cargo, Social, Random }; // chance settles the last when it is first given

    CrateType crateType = CrateType::Cargo;
    bool wasAquired = false; // the last time
    bool hasNoSlotsAvailable = false;

    bool IsCrateSpaceAvailable() const;
    engine::Ref<engine::Sprite> GetCrateImage() const;

protected:
    void Acquire() override;
};

} // namespace Nembrio::Missions
