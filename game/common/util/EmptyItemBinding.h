#pragma once

#include "framework/store/goods/IStoreItemBinding.h"

namespace Shop {

// Gives nothing. It is for goods that are handed over on ItemConsumed, which only items with a binding raise.
class EmptyItemBinding final : public engine::Described, public OlvexStore::IStoreItemBinding {
    DESCRIBED(EmptyItemBinding)

public:
    void Bind(const engine::Ref<OlvexStore::StoreItem>&) override {}
    void ItemPurchased(const engine::Ref<OlvexStore::StoreItem>&,
                       const engine::Ref<Nembrio::InAppPurchases::IPurchase>&) override {}
};

} // namespace Shop
