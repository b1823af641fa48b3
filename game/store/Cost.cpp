/*
 * Checks, takes and gives back an amount of currency through the store, and lists the fields of
 * the price types for the engine. A cost holds no record of being paid, so ReturnCost belongs only
 * after a ReduceCost that returned true.
 */
#include "game/store/Cost.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/store/config/Currency.h"
#include "game/store/CurrencyUiData.h"
#include "game/store/Price.h"

namespace Shop {

using namespace engine;

DESCRIBE(Cost) {
    c.FIELD(currencyId).FIELD(currencyValue).FIELD(symbolAssetPath);
}
DESCRIBE(Price) {
    c.FIELD(currency).FIELD(amount);
}
DESCRIBE(CurrencyUiData) {
    c.FIELD(id).FIELD(color);
}

Cost::Cost(const std::string& currency, int amount) {
    if (!Core::Store()->GetCurrency(currency)) {
        Nembrio::Log::InfoFormat("Cost.Cost: There is no currency named: {0}", currency);
        // Leaves the id empty and the value 0.
        return;
    }
    currencyId = currency;
    currencyValue = amount;
}

Ref<OlvexStore::Currency> Cost::Currency() const {
    return As<OlvexStore::Currency>(Core::Store()->GetCurrency(currencyId));
}

bool Cost::IsAffordable() const {
    // An empty cost has the value 0, which a balance of 0 would cover, so the id is checked first.
    return !currencyId.empty() && Core::Store()->GetCurrencyCount(currencyId) >= currencyValue;
}

bool Cost::ReduceCost() const {
    return Core::Store()->TryReduceCurrency(currencyId, currencyValue);
}

void Cost::ReturnCost() const {
    Core::Store()->AddCurrency(currencyId, currencyValue);
}

} // namespace Shop
