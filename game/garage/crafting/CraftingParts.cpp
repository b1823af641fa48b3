/*
 * Describes the fields of the part classes and keeps the format of currency ids in one place.
 * PartCurrencyId joins a rarity and a type, and RarityNameOf and PartTypeIdOf take them apart
 * again.
 */
#include "game/garage/crafting/CraftingParts.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(CraftingPartType) {
    c.Base<Item>().FIELD(id).FIELD(nameLocaleKey);
    c.FIELD(commonAssetPath).FIELD(rareAssetPath).FIELD(legendaryAssetPath).FIELD(color);
}

DESCRIBE(CraftingPartRarity) {
    c.Base<Item>().FIELD(rarity).FIELD(rarityColor).FIELD(id).FIELD(nameLocaleKey);
}

DESCRIBE(CraftingPartInfo) {
    c.Base<Item>().FIELD(name).FIELD(id).FIELD(nameLocaleKey).FIELD(type).FIELD(rarity);
}

DESCRIBE(UpgradePart) {
    c.Base<CraftingPartInfo>();
}

DESCRIBE(CraftingPartSlotTest) {
    c.FIELD(requiredAmount).FIELD(type).FIELD(rarity);
}

std::string PartCurrencyId(const CraftingPartRarity& rarity, const CraftingPartType& type) {
    return rarity.rarity + "_" + type.id;
}

// Without "_" the whole id comes back. The result points into the caller's text, which must
// outlive it.
std::string_view RarityNameOf(std::string_view currencyId) {
    return currencyId.substr(0, currencyId.find('_'));
}

// Only the first "_" splits, so a type id may contain more, but a rarity name may not.
std::string_view PartTypeIdOf(std::string_view currencyId) {
    std::size_t split = currencyId.find('_');
    return split == std::string_view::npos ? "" : currencyId.substr(split + 1);
}

// Compares the rarity name, not the id; entries must not be null.
Ref<CraftingPartRarity> FindRarity(const CraftingRarities& rarities, std::string_view name) {
    for (const Ref<CraftingPartRarity>& rarity : rarities) {
        if (rarity->rarity == name) return rarity;
    }
    return nullptr;
}

} // namespace Lotmark::Garage
