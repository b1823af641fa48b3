/*
 * Describes the fields of reward icons and finds the first icon with a given ID.
 */
#include "game/progression/crates/RewardIconsConfig.h"

namespace Lotmark {

DESCRIBE(RewardIcon) {
    c.FIELD(itemID).FIELD(customItemID).FIELD(iconSprite).FIELD(color);
}
DESCRIBE(RewardIconsConfig) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(rewardIcons);
}

const RewardIcon* RewardIconsConfig::Find(std::string_view itemID) const {
    auto found = std::ranges::find(rewardIcons, itemID, &RewardIcon::ItemID);
    // The pointer leads into rewardIcons, so it must not outlive a change to that list.
    return found != rewardIcons.end() ? &*found : nullptr;
}

} // namespace Lotmark
