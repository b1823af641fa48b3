#pragma once

#include "engine/base/Color.h"
#include "game/common/catalogues/Item.h"

// Parts are currencies of the store. The id of each is its rarity, "_" and its type: "Rare_Gearbox".
namespace Lotmark::Garage {

// What a part is: an engine, a gearbox.
class CraftingPartType : public Item {
    DESCRIBED(CraftingPartType)

public:
    std::string id;
    std::string nameLocaleKey;
    std::string commonAssetPath; // its pictures
    std::string rareAssetPath;
    std::string legendaryAssetPath;
    engine::Color color;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return nameLocaleKey; }
};

// How rare a part is.
class CraftingPartRarity : public Item {
    DESCRIBED(CraftingPartRarity)

public:
    std::string rarity; // as the ids of currencies begin: "Common", "Rare", "Legendary"
    engine::Color rarityColor;
    std::string id;
    std::string nameLocaleKey;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return nameLocaleKey; }
};

// A part of one type and rarity.
class CraftingPartInfo : public Item {
    DESCRIBED(CraftingPartInfo)

public:
    std::string name;
    std::string id;
    std::string nameLocaleKey;
    std::string type;
    std::string rarity;

    const std::string& ID() const override { return id; }
    std::string DisplayNameKey() const override { return nameLocaleKey; }
};

// A part that goes into an upgrade.
class UpgradePart : public CraftingPartInfo {
    DESCRIBED(UpgradePart)
};

// What a slot asks for, to try one out.
struct CraftingPartSlotTest {
    int requiredAmount = 0;
    std::string type;
    std::string rarity;
};

using CraftingRarities = std::vector<engine::Ref<CraftingPartRarity>>;

std::string PartCurrencyId(const CraftingPartRarity& rarity, const CraftingPartType& type);
std::string_view RarityNameOf(std::string_view currencyId); // all before the first "_"
std::string_view PartTypeIdOf(std::string_view currencyId); // all after it; empty without one
engine::Ref<CraftingPartRarity> FindRarity(const CraftingRarities& rarities, std::string_view name);

} // namespace Lotmark::Garage
