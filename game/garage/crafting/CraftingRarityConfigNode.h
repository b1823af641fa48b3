#pragma once

#include "game/garage/crafting/CraftingNode.h"
#include "game/garage/crafting/CraftingParts.h"
#include "game/store/CurrencyUiData.h"

namespace Lotmark::Garage {

// The rarities of parts, and the colours of currencies. A look-up that finds nothing gives none.
class CraftingRarityConfigNode : public CraftingNode<CraftingRarityConfigNode> {
    DESCRIBED(CraftingRarityConfigNode)

public:
    static constexpr std::string_view configKey = "CraftingRarityConfigKey";

    CraftingRarities partsRarities;
    std::vector<Shop::CurrencyUiData> currencyUIData;

    engine::Ref<CraftingPartRarity> GetRarity(std::string_view name) const {
        return FindRarity(partsRarities, name);
    }
    engine::Ref<CraftingPartRarity> GetRarityOfCurrency(std::string_view currencyId) const {
        return GetRarity(RarityNameOf(currencyId));
    }
    std::string GetRarityFromStoreItem(std::string_view itemId) const; // its id, or "no_rarity"

    const Shop::CurrencyUiData* GetCurrency(std::string_view currencyId) const;
    engine::Color GetCurrencyColor(std::string_view currencyId) const; // white for any other
};

} // namespace Lotmark::Garage
