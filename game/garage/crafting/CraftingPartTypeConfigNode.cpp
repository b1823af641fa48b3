/*
 * Turns the id of a part currency into a type, a store name or a picture by cutting it at its "_"
 * and searching the configured lists. For an icon the type comes from this node and the rarity
 * from CraftingRarityConfigNode, and the two together choose the path of the sprite.
 */
#include "game/garage/crafting/CraftingPartTypeConfigNode.h"

#include "engine/render/Sprite.h"
#include "engine/scene/Resources.h"
#include "game/garage/crafting/CraftingRarityConfigNode.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(CraftingPartTypeConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(partsTypes).FIELD(partsRarities);
}

// An id without "_" has no type part and is turned away before the search.
Ref<CraftingPartType> CraftingPartTypeConfigNode::GetTypeOfCurrency(std::string_view currencyId) const {
    std::string_view id = PartTypeIdOf(currencyId);
    return id.empty() ? nullptr : GetType(id);
}

// With a type "Gearbox" configured, "Rare_Gearbox" gives "crafting_part_Gearbox".
std::string CraftingPartTypeConfigNode::GetTypeFromStoreItem(std::string_view itemId) const {
    Ref<CraftingPartType> type = GetTypeOfCurrency(itemId);
    return type ? "crafting_part_" + type->id : "unrecognized";
}

std::string CraftingPartTypeConfigNode::GetAssetPath(const CraftingPartType& type,
                                                     const Ref<CraftingPartRarity>& rarity) {
    if (rarity && rarity->rarity == "Common") return type.commonAssetPath;
    if (rarity && rarity->rarity == "Rare") return type.rareAssetPath;
    if (rarity && rarity->rarity == "Legendary") return type.legendaryAssetPath;
    return "Legendary";
}

Ref<Sprite> CraftingPartTypeConfigNode::GetIcon(std::string_view currencyId) {
    Ref<CraftingPartType> type = Read()->GetTypeOfCurrency(currencyId);
    Ref<CraftingPartRarity> rarity = CraftingRarityConfigNode::Read()->GetRarityOfCurrency(currencyId);
    // Both must be found first, since GetAssetPath takes the type by reference.
    return type && rarity ? resources.Load<Sprite>(GetAssetPath(*type, rarity)) : nullptr;
}

} // namespace Lotmark::Garage
