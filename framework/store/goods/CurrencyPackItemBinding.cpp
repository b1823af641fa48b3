/*
 * Turns a unit of an item into an amount of currency. Bind reads the currency and the count from
 * the item's parameters, and ItemPurchased pays the count out once per call.
 */
#include "framework/store/goods/CurrencyPackItemBinding.h"

#include "engine/base/Format.h"
#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "framework/store/config/RemoteOverrides.h"

namespace OlvexStore::Bindings {

using namespace engine;

DESCRIBE(CurrencyPackItemBinding) {
    c.Base<IStoreItemBinding>();
}

void CurrencyPackItemBinding::Bind(const Ref<StoreItem>& item) {
    itemID = item->itemID;
    if (const BindingParameter* currency = item->FindParameter(CurrencyParameter))
        currencyId = currency->value;
    if (currencyId.empty()) ReportBad(CurrencyParameter);

    const BindingParameter* count = item->FindParameter(CountParameter);
    // A missing count passes as 0 without a report; a text that is no number leaves this empty,
    // which is reported below and also counts as 0.
    std::optional<int> number = count ? ParseInt(count->value) : 0;
    currencyCount = number.value_or(0);
    if (!number) ReportBad(CountParameter);
}

void CurrencyPackItemBinding::ReportBad(const char* parameter) const {
    Nembrio::Exceptions::Throw(std::invalid_argument(
        Format("Missing or misformated binding parameter '{0}' for item '{1}'", parameter, itemID)));
}

int CurrencyPackItemBinding::GetCurrencyCount() const {
    // Asked anew at each payout: a configured 500 with a remote "600" pays 600, and 500 again once
    // the remote value is gone.
    return ParseInt(GetItemConfigParameter(itemID, CountParameter, "")).value_or(currencyCount);
}

void CurrencyPackItemBinding::ItemPurchased(const Ref<StoreItem>&,
                                            const Ref<Nembrio::InAppPurchases::IPurchase>&) {
    Core::Store()->AddCurrency(currencyId, GetCurrencyCount());
}

} // namespace OlvexStore::Bindings
