#pragma once

#include "framework/store/checkout/StorePopups.h"
#include "framework/store/goods/Grants.h"
#include "framework/store/purchases/IInAppPurchasesService.h"

namespace OlvexStore {

// What the parts of the store that deal in real money work with. All of it outlives them.
struct Checkout {
    Nembrio::Store::IStoreService& store;
    const StoreConfigData& catalogue;
    StoreData& data;
    Grants& grants;
    engine::Ref<Nembrio::InAppPurchases::IInAppPurchasesService> platform;
    UI::StorePopups popups;
};

} // namespace OlvexStore
