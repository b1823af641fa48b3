/*
 * Finds the rarity of a part from the front of its currency id, and the display data of a currency
 * from its whole id. Unknown ids end in a fallback value or a null pointer.
 */
#include "game/garage/crafting/CraftingRarityConfigNode.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(CraftingRarityConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(partsRarities).FIELD(currencyUIData);
}

std::string CraftingRarityConfigNode::GetRarityFromStoreItem(std::string_view itemId) const {
    Ref<CraftingPartRarity> rarity = GetRarityOfCurrency(itemId);
    return rarity ? rarity->id : "no_rarity";
}

// Points into currencyUIData, so it must not be kept once that list changes.
const Shop::CurrencyUiData* CraftingRarityConfigNode::GetCurrency(std::string_view currencyId) const {
    auto found = std::ranges::find(currencyUIData, currencyId, &Shop::CurrencyUiData::id);
    return found == currencyUIData.end() ? nullptr : &*found;
}

Color CraftingRarityConfigNode::GetCurrencyColor(std::string_view currencyId) const {
    const Shop::CurrencyUiData* currency = GetCurrency(currencyId);
    return currency ? currency->color : Color::White();
}

} // namespace Lotmark::Garage
