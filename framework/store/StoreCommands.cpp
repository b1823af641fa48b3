/*
 * Forwards template commands to the store service. The DESCRIBE blocks register the parameter
 * fields and method names, and each command then passes its fields to one call on Core::Store().
 * No result is returned.
 */
#include "framework/store/StoreCommands.h"

#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"

namespace Nembrio::Store {

using namespace engine;

DESCRIBE(BuyItemParam) {
    c.Base<Events::EventParameterComponent>().FIELD(itemID);
}
DESCRIBE(BuyItemForCurrencyParam) {
    // The itemID field comes from the description of BuyItemParam.
    c.Base<BuyItemParam>().FIELD(currencyID);
}
DESCRIBE(AddCurrencyParam) {
    c.Base<Events::EventParameterComponent>().FIELD(currencyCount).FIELD(currencyID);
}
DESCRIBE(StoreCommands) {
    c.METHOD(BuyItem).METHOD(UnlockItem).METHOD(BuyItemForCurrency).METHOD(AddCurrency).METHOD(RestoreItems);
}

void StoreCommands::BuyItem(Handle<BuyItemParam> parameter) {
    // The handle is dereferenced unchecked, here and below, so it must refer to a live parameter.
    Core::Store()->TryItemPurchaseForRealMoney(parameter->itemID);
}

void StoreCommands::UnlockItem(Handle<BuyItemParam> parameter) {
    Core::Store()->UnlockStoreItem(parameter->itemID);
}

void StoreCommands::BuyItemForCurrency(Handle<BuyItemForCurrencyParam> parameter) {
    Core::Store()->TryItemPurchaseForCurrency(parameter->itemID, parameter->currencyID);
}

void StoreCommands::AddCurrency(Handle<AddCurrencyParam> parameter) {
    // The store takes the currency first, although the count is described first.
    Core::Store()->AddCurrency(parameter->currencyID, parameter->currencyCount);
}

void StoreCommands::RestoreItems() {
    Core::Store()->RestoreItems();
}

} // namespace Nembrio::Store
