/*
 * Turns reward names into typed items and back, and answers questions about them. A random part
 * carries a rarity until TryGenerateCurrency has ItemGenerator draw its id into currency; a
 * currency may itself be the id of a crafting part, from which rarity and part are read. A
 * question that does not fit the item logs an error and returns invalidItemStr, so callers must
 * compare with that text.
 */
#include "game/progression/crates/GenericItem.h"

#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "framework/core/logging/Log.h"
#include "game/garage/crafting/CraftingParts.h"
#include "game/progression/crates/ItemGenerator.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

DESCRIBE(ItemType) {
    c.VALUE(Currency).VALUE(RandomCraftingPart).VALUE(RandomCustomizePart);
}
DESCRIBE(GenericItem) {
    c.FIELD(type).FIELD(currency).FIELD(rarity).FIELD(amount);
}
DESCRIBE(LootItem) {
    c.Base<GenericItem>().FIELD(rangeMin).FIELD(rangeMax).FIELD(chance);
}

namespace {

std::string NoAnswer(const std::string& reason) {
    Log::Error(reason);
    return GenericItem::invalidItemStr;
}

} // namespace

GenericItem::GenericItem(const GenericItem& other)
    : Described(), type(other.type), currency(other.currency), rarity(other.rarity), amount(other.amount) {}

// The text lands in rarity for a random part and in currency otherwise; the other field keeps its
// default.
GenericItem::GenericItem(ItemType type, const std::string& currencyOrRarity, int amount)
    : type(type), amount(amount) {
    (IsRandomPart() ? rarity : currency) = currencyOrRarity;
}

// A name without the prefix is a currency as it stands. "RandomRareCustomizePart" loses its prefix
// and its suffix, which leaves the rarity "Rare".
GenericItem::GenericItem(const std::string& name, int amount) : amount(amount) {
    if (!name.starts_with(rndItemPref)) {
        type = ItemType::Currency;
        currency = name;
        return;
    }
    // The longer suffix is tested first, because it also ends in "Part".
    bool customizes = name.ends_with(rndCustomizeItemSuff);
    // With the prefix but neither suffix, the item keeps its defaults: a common crafting part.
    if (!customizes && !name.ends_with(rndCraftingItemSuff)) return;
    type = customizes ? ItemType::RandomCustomizePart : ItemType::RandomCraftingPart;
    rarity =
        Replace(Replace(name, rndItemPref, ""), customizes ? rndCustomizeItemSuff : rndCraftingItemSuff, "");
}

// Both halves of the id must be configured, the rarity as well as the part type.
bool GenericItem::IsCurrencyCraftingPart() const {
    return std::ranges::count(ItemGenerator::Rarities(), Garage::RarityNameOf(currency)) > 0 &&
           std::ranges::count(ItemGenerator::CraftingParts(), Garage::PartTypeIdOf(currency)) > 0;
}

std::string GenericItem::Rarity() const {
    if (IsRandomPart()) return rarity;
    if (!IsCurrencyCraftingPart()) return NoAnswer("Currency does not have rarity.");
    return std::string(Garage::RarityNameOf(currency));
}

std::string GenericItem::CraftingPart() const {
    if (IsRandomPart()) return NoAnswer("Item is not a currency.");
    if (!IsCurrencyCraftingPart()) return NoAnswer("Currency does not have rarity.");
    return std::string(Garage::PartTypeIdOf(currency));
}

std::string GenericItem::RandomPartName() const {
    if (!IsRandomPart())
        return NoAnswer("Tried to get random part name as string but item is not a random part!");
    return rndItemPref + rarity +
           (type == ItemType::RandomCraftingPart ? rndCraftingItemSuff : rndCustomizeItemSuff);
}

std::string GenericItem::TryGenerateCurrency(bool keepOriginalType) {
    if (!IsRandomPart()) {
        Log::Info(
            "GenericItem: item is not a random part, curency won't be generated (this is not an error)");
        return invalidItemStr;
    }
    // If there is nothing to draw from, this becomes an id such as "Rare_invalidItem", which
    // LootCrate::GenerateItems looks for.
    currency = ItemGenerator::GetRandomItem(*this);
    // When the type is kept, the item still counts as a random part although its currency is
    // known.
    if (!keepOriginalType) type = ItemType::Currency;
    return currency;
}

LootItem::LootItem(const std::string& currencyId, int quantity)
    : GenericItem(ItemType::Currency, currencyId, 0), rangeMin(quantity), rangeMax(quantity), chance(1) {}

LootItem::LootItem(const std::string& name, std::string_view quantityText, std::string_view chanceText)
    : GenericItem(name, 0) {
    // "2;5" gives 2 and 5; a plain "3" is both first and last, so the range is 3 to 3.
    std::vector<std::string> range = Split(quantityText, ";");
    rangeMin = ParseInt(range.at(0)).value();
    rangeMax = ParseInt(range.back()).value();
    chance = ParseFloat(Replace(chanceText, ",", ".")).value();
}

} // namespace Lotmark
