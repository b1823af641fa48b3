/*
 * Finds the picture and colour for an item ID and puts the picture on an image.
 */
#include "game/progression/goals/RewardLook.h"

#include "engine/scene/Resources.h"
#include "engine/ui/Image.h"
#include "game/garage/crafting/CraftingPartTypeConfigNode.h"
#include "game/progression/crates/RewardIconsConfig.h"

namespace Lotmark {

using namespace engine;

// A part's icon comes first, then the configured reward icons, and last the gift picture. Parts
// and the gift keep the default white.
RewardLook RewardLook::Of(const std::string& itemID) {
    if (Ref<Sprite> part = Garage::CraftingPartTypeConfigNode::GetIcon(itemID)) return {part};
    Ref<RewardIconsConfig> icons = RewardIconsConfig::Read();
    if (const RewardIcon* icon = icons->Find(itemID))
        return {resources.Load<Sprite>(icon->iconSprite), icon->color};
    return {resources.Load<Sprite>("Pictures/Icons/gift")};
}

void RewardLook::ShowIn(Image& image) const {
    image.SetSprite(sprite);
}

} // namespace Lotmark
