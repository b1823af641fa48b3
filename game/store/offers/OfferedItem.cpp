/*
 * Describes the kinds of offer by their fields, tells whether what an offer stands for is still
 * there, and hands over crates and parts. Pictures come from StoreOfferedItems by path. Each kind
 * extends the base check or the handing over only where it holds something that the store item
 * doesn't cover.
 */
#include "game/store/offers/OfferedItem.h"

#include "engine/render/Sprite.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStoreService.h"
#include "framework/store/goods/CurrencyPackItemBinding.h"
#include "game/progression/crates/LootHandler.h"
#include "game/store/StoreOfferedItems.h"

namespace Shop {

using namespace engine;

DESCRIBE(OfferedItem) {
    c.FIELD(name).FIELD(nameLocalKey).FIELD(marketingTextTopKey).FIELD(marketingTextBottomKey);
    c.FIELD(storeItemKey).FIELD(offeredAmount).FIELD(marketingTopAmount).FIELD(removeAds);
    c.FIELD(limit).FIELD(baseLimit);
}
DESCRIBE(OfferedDiamonds) {
    c.Base<OfferedItem>().FIELD(imagePath);
}
DESCRIBE(OfferedGold) {
    c.Base<OfferedItem>().FIELD(imagePath);
}
DESCRIBE(OfferedCrate) {
    c.Base<OfferedItem>().FIELD(crateID);
}
DESCRIBE(OfferedPart) {
    c.Base<OfferedItem>().FIELD(partCurrency).FIELD(imagePath).FIELD(isAvailable);
}
DESCRIBE(OfferedSpecialItem) {
    c.Base<OfferedItem>().FIELD(itemNames).FIELD(itemImagePaths);
}

namespace {

// And so is the currency that it pays out, if it does.
bool IsInStore(const std::string& itemID) {
    using OlvexStore::Bindings::CurrencyPackItemBinding;
    auto parameters = Core::Store()->GetItemParameters(itemID);
    // An item without parameters, or without this one, pays out no currency and is judged by its
    // definition alone.
    const std::string* currency =
        parameters ? parameters->Find(CurrencyPackItemBinding::CurrencyParameter) : nullptr;
    return Core::Store()->IsItemDefined(itemID) && (!currency || Core::Store()->IsCurrencyDefined(*currency));
}

} // namespace

// The item's own check must come first, as it guards the access to the store item after it.
// Dependents are checked one level deep: if one of three pays out a currency that is gone, the
// whole offer fails. An item without dependents passes on its own.
bool OfferedItem::IsWhole() const {
    return IsInStore(storeItemKey) &&
           std::ranges::all_of(Core::Store()->GetStoreItem(storeItemKey)->DependentItemIDs(), IsInStore);
}

Ref<Sprite> OfferedDiamonds::Image() const {
    return StoreOfferedItems::Picture(imagePath);
}

Ref<Sprite> OfferedGold::Image() const {
    return StoreOfferedItems::Picture(imagePath);
}

bool OfferedCrate::IsWhole() const {
    return OfferedItem::IsWhole() && Lotmark::LootHandler::Knows(crateID);
}

void OfferedCrate::Consume() {
    Nembrio::Log::InfoFormat("Opening crate: {0}", crateID);
    Lotmark::LootHandler::OpenCrate(crateID);
}

Ref<Sprite> OfferedPart::Image() const {
    return StoreOfferedItems::Picture(imagePath);
}

void OfferedPart::Consume() {
    Nembrio::Log::Info("Adding part");
    // The amount counts units of the part's currency: an offer of 5 adds 5.
    Core::Store()->AddCurrency(partCurrency, offeredAmount);
}

Ref<Sprite> OfferedSpecialItem::Image(std::size_t index) const {
    // With two paths, index 2 gives null instead of reading past the end.
    return index < itemImagePaths.size() ? StoreOfferedItems::Picture(itemImagePaths[index]) : nullptr;
}

} // namespace Shop
