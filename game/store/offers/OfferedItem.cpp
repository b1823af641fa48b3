#include "game/store/offers/OfferedItem.h"

#include "engine/render/Sprite.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IStoreService.h"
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

Ref<Sprite> OfferedDiamonds::Image() const {
    return StoreOfferedItems::Picture(imagePath);
}

Ref<Sprite> OfferedGold::Image() const {
    return StoreOfferedItems::Picture(imagePath);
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
    Core::Store()->AddCurrency(partCurrency, offeredAmount);
}

Ref<Sprite> OfferedSpecialItem::Image(std::size_t index) const {
    return index < itemImagePaths.size() ? StoreOfferedItems::Picture(itemImagePaths[index]) : nullptr;
}

} // namespace Shop
