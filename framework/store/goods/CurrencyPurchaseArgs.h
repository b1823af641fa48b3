#pragma once

#include "framework/store/purchases/Purchase.h"

namespace OlvexStore {

// The purchase that a binding is shown when no real money was paid. It has neither product nor token.
class CurrencyPurchaseArgs : public Nembrio::InAppPurchases::Purchase {
    DESCRIBED(CurrencyPurchaseArgs)

public:
    // A restored one gives back what is lasting, and no consumables.
    explicit CurrencyPurchaseArgs(bool isRestored = false) {
        state = Nembrio::InAppPurchases::PurchaseState::Succeeded;
        restored = isRestored;
    }
};

} // namespace OlvexStore
