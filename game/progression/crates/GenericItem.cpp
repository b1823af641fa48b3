#include "game/progression/crates/GenericItem.h"

#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/utilities/ExtensionMethods.h"

namespace Lotmark {

DESCRIBE(ItemType) {
    c.VALUE(Currency).VALUE(RandomCraftingPart).VALUE(RandomCustomizePart);
}
DESCRIBE(GenericItem) {
    c.FIELD(type).FIELD(currency).FIELD(rarity).FIELD(amount);
}
DESCRIBE(LootItem) {
    c.Base<GenericItem>();
}

std::string GenericItem::TryGenerateCurrency(bool keepOriginalType) {
    std::vector<std::string> parts = Core::Store()->GetAllCurrencyIDs();
    std::erase_if(parts, [&](const std::string& id) { return !id.starts_with(rarity + "_"); });
    if (type == ItemType::Currency || parts.empty()) return invalidItemStr;
    if (!keepOriginalType) type = ItemType::Currency;
    return currency = Nembrio::ExtensionMethods::PickRandom(parts);
}

} // namespace Lotmark
