#pragma once

#include "engine/base/Ref.h"

#include <string>

namespace OlvexStore {
class Currency;
}

namespace Shop {

// An amount of one currency that the player is asked to pay.
struct Cost {
    Cost() = default;
    Cost(const std::string& currency, int amount); // stays empty for a currency that the store doesn't know

    std::string currencyId;
    int currencyValue = 0;
    std::string symbolAssetPath; // for views

    engine::Ref<OlvexStore::Currency> Currency() const; // none for an unknown one
    bool IsAffordable() const;                          // an empty cost never is
    [[nodiscard]] bool ReduceCost() const;              // whether it was paid
    void ReturnCost() const;
};

} // namespace Shop
