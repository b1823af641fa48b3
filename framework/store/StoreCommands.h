#pragma once

#include "framework/core/events/EventParameterComponent.h"

namespace Nembrio::Store {

// Names a store item. Templates write the whole name, "Nembrio.Store.BuyItemParam".
class BuyItemParam : public Events::EventParameterComponent {
    DESCRIBED(BuyItemParam)

public:
    std::string itemID;
};

// Names a store item and what to pay it with.
class BuyItemForCurrencyParam : public BuyItemParam {
    DESCRIBED(BuyItemForCurrencyParam)

public:
    std::string currencyID;
};

// An amount of a currency.
class AddCurrencyParam : public Events::EventParameterComponent {
    DESCRIBED(AddCurrencyParam)

public:
    int currencyCount = 0;
    std::string currencyID;
};

// Lets the events of templates use the store, whose own events tell the outcome:
// <call class="Nembrio.Store.StoreCommands" method="BuyItem" object="."/>
struct StoreCommands {
    static void BuyItem(engine::Handle<BuyItemParam> parameter); // for real money
    static void UnlockItem(engine::Handle<BuyItemParam> parameter);
    static void BuyItemForCurrency(engine::Handle<BuyItemForCurrencyParam> parameter);
    static void AddCurrency(engine::Handle<AddCurrencyParam> parameter);
    static void RestoreItems();
};

} // namespace Nembrio::Store
