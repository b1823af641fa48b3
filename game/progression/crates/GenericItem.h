#pragma once

#include "engine/reflect/Describe.h"

namespace Lotmark {

enum class ItemType : std::int32_t { Currency = 0, RandomCraftingPart = 1, RandomCustomizePart = 2 };

// A reward: an amount of a currency, or of a part that is still to be drawn. By name it is the id of the
// currency, or "RandomRarePart", or "RandomRareCustomizePart".
class GenericItem : public engine::Described {
    DESCRIBED(GenericItem)

public:
    static constexpr const char* invalidItemStr = "InvalidGenericItem"; // where a question does not apply
    static constexpr const char* rndItemPref = "Random";
    static constexpr const char* rndCraftingItemSuff = "Part";
    static constexpr const char* rndCustomizeItemSuff = "CustomizePart";

    ItemType type = ItemType::RandomCraftingPart;
    std::string currency; // of a random part, once it is drawn
    std::string rarity = "Common";
    int amount = 0;

    GenericItem() = default;
    GenericItem(const GenericItem& other);
    GenericItem(ItemType type, const std::string& currencyOrRarity, int amount);
    GenericItem(const std::string& name, int amount);

    bool IsRandomPart() const { return type != ItemType::Currency; }
    bool IsCurrencyCraftingPart() const;
    std::string Rarity() const;         // of a part, drawn or not
    std::string CraftingPart() const;   // "Engine", of a currency that is a part
    std::string RandomPartName() const; // of a random part

    // Draws a part of its rarity, and answers its id.
    std::string TryGenerateCurrency(bool keepOriginalType);
};

// A reward that may come out of a crate.
class LootItem final : public GenericItem {
    DESCRIBED(LootItem)

public:
    int rangeMin = 1; // how many; both included
    int rangeMax = 1;
    float chance = 0.1f; // within its slot

    LootItem() = default;
    LootItem(const LootItem&) = default;
    LootItem(const std::string& currencyId, int quantity); // for sure
    // From texts such as "2;5" and "0,25". Throws for a number that is none.
    LootItem(const std::string& name, std::string_view quantityText, std::string_view chanceText);
};

// What was in a crate: each item with its count, in the order in which they are laid out.
using LootItems = std::vector<std::pair<engine::Ref<LootItem>, int>>;

} // namespace Lotmark
