/*
 * Holds the part types and a list of rarities, and answers for a currency id by searching them
 * with the two halves of that id. The ordinary look-ups use the lists of the node they are called
 * on, while GetIcon is static and reads the configured node itself.
 */
#pragma once

#include "game/garage/crafting/CraftingNode.h"
#include "game/garage/crafting/CraftingParts.h"

namespace engine {
class Sprite;
}

namespace Lotmark::Garage {

// The types of parts. A look-up that finds nothing gives none.
class CraftingPartTypeConfigNode : public CraftingNode<CraftingPartTypeConfigNode> {
    DESCRIBED(CraftingPartTypeConfigNode)

public:
    static constexpr std::string_view configKey = "CraftingPartTypesConfigKey";

    std::vector<engine::Ref<CraftingPartType>> partsTypes;
    // GetIcon does not use this list: it takes the rarity from CraftingRarityConfigNode.
    CraftingRarities partsRarities;

    engine::Ref<CraftingPartType> GetType(std::string_view id) const { return FindByID(partsTypes, id); }
    engine::Ref<CraftingPartType> GetTypeOfCurrency(std::string_view currencyId) const;
    std::string GetTypeFromStoreItem(std::string_view itemId) const; // "crafting_part_Engine", "unrecognized"

    engine::Ref<CraftingPartRarity> GetRarity(std::string_view name) const {
        return FindRarity(partsRarities, name);
    }
    // "Rare_Gearbox" searches for "Rare".
    engine::Ref<CraftingPartRarity> GetRarityOfCurrency(std::string_view currencyId) const {
        return GetRarity(RarityNameOf(currencyId));
    }

    static std::string GetAssetPath(const CraftingPartType& type,
                                    const engine::Ref<CraftingPartRarity>& rarity);
    static engine::Ref<engine::Sprite> GetIcon(std::string_view currencyId); // none for what is no part
};

} // namespace Lotmark::Garage
