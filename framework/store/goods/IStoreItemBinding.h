#pragma once

#include "framework/store/config/StoreItem.h"
#include "framework/store/purchases/IPurchase.h"

namespace OlvexStore {

// What an item does. The store makes one for each item that names its class in `bindingClassName`.
class IStoreItemBinding {
public:
    virtual ~IStoreItemBinding() = default;

    // When a lasting item is bought or unlocked, and for each unit of a consumable that is used up. What it
    // changes in the store is saved together with the item.
    virtual void ItemPurchased(const engine::Ref<StoreItem>& item,
                               const engine::Ref<Nembrio::InAppPurchases::IPurchase>& purchase) = 0;
    virtual void Bind(const engine::Ref<StoreItem>& item) = 0;
    virtual void Unbind(const engine::Ref<StoreItem>&) {} // the store itself never lets go
};

} // namespace OlvexStore
