#pragma once

#include "framework/store/goods/IStoreItemBinding.h"

namespace OlvexStore::Bindings {

// Makes an item pay out a currency. Its parameters are "currency" and "count".
class CurrencyPackItemBinding : public engine::Described, public IStoreItemBinding {
    DESCRIBED(CurrencyPackItemBinding)

public:
    static constexpr const char* CurrencyParameter = "currency";
    static constexpr const char* CountParameter = "count";

    const std::string& GetCurrencyId() const { return currencyId; }
    int GetCurrencyCount() const; // with the remote value

    void Bind(const engine::Ref<StoreItem>& item) override;
    void ItemPurchased(const engine::Ref<StoreItem>& item,
                       const engine::Ref<Nembrio::InAppPurchases::IPurchase>& purchase) override;

private:
    void ReportBad(const char* parameter) const;

    std::string itemID;
    std::string currencyId;
    int currencyCount = 0;
};

} // namespace OlvexStore::Bindings
