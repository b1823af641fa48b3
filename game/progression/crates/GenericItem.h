#pragma once

#include "engine/reflect/Describe.h"

namespace Lotmark {

enum class ItemType : std::int32_t { Currency = 0, RandomCraftingPart = 1, RandomCustomizePart = 2 };

// A reward: an amount of a currency, or of a part that is still to be drawn.
class GenericItem : public engine::Described {
    DESCRIBED(GenericItem)

public:
    static constexpr const char* invalidItemStr = "InvalidGenericItem";

    ItemType type = ItemType::RandomCraftingPart;
    std::string currency; // of a random part, once it is drawn
    std::string rarity = "Common";
    int amount = 0;

    // Draws a part of its rarity, and answers its id.
    std::string TryGenerateCurrency(bool keepOriginalType);
};

// A reward that comes out of a crate.
class LootItem final : public GenericItem {
    DESCRIBED(LootItem)
};

} // namespace Lotmark
