#pragma once

#include "engine/base/Color.h"
#include "game/garage/crafting/CraftingNode.h"

namespace Lotmark {

// How a currency or a random part looks as a reward.
struct RewardIcon {
    std::string itemID;
    std::string customItemID; // in place of the other, for what is no currency: "RandomRarePart"
    std::string iconSprite;
    engine::Color color = engine::Color::White();

    const std::string& ItemID() const { return customItemID.empty() ? itemID : customItemID; }
};

// The icons of rewards.
class RewardIconsConfig final : public Garage::CraftingNode<RewardIconsConfig> {
    DESCRIBED(RewardIconsConfig)

public:
    static constexpr std::string_view configKey = "RewardIconsConfigKey";

    std::vector<RewardIcon> rewardIcons;

    const RewardIcon* Find(std::string_view itemID) const; // none for any other
};

} // namespace Lotmark
