#pragma once

#include "engine/reflect/Describe.h"
#include "framework/core/config/ExternalUpdates.h"
#include "framework/core/services/IStoreService.h"

namespace OlvexStore {

// A currency as the configuration lists it.
class Currency : public engine::Described, public Nembrio::Store::ICurrency, public Nembrio::IKeyedEntry {
    DESCRIBED(Currency)

public:
    std::string currencyID;
    std::string nameLocalizedStringKey;
    std::string priceFormatLocalizedStringKey; // a pattern with the cost as {0}; it is not translated
    bool isConsumable = false;
    int initialAmount = 0; // the balance follows it until the store changes it for the first time

    std::string EntryKey() const override { return currencyID; }
    const std::string& CurrencyID() const override { return currencyID; }
    const std::string& CurrencyNameLocaleKey() const override { return nameLocalizedStringKey; }
    const std::string& CurrencyPriceFormatLocaleKey() const override { return priceFormatLocalizedStringKey; }
    bool IsConsumable() const override { return isConsumable; }
};

} // namespace OlvexStore
