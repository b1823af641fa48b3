#include "game/store/StoreOfferedItems.h"

#include "game/ui/indicators/IndicatorGroup.h"

namespace Shop {

void StoreOfferedItems::UpdateFreeItemsIndicator() {
    Lotmark::IndicatorGroup::Indicate("ShopFreeItems", int(GetFreeItemsOffers().size()));
}

} // namespace Shop
