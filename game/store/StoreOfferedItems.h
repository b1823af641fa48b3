#pragma once

#include <string>
#include <vector>

namespace Shop {

// What the shop has on offer.
class StoreOfferedItems {
public:
    static const std::vector<std::string>& GetFreeItemsOffers() { return freeItems; } // store keys
    static void UpdateFreeItemsIndicator(); // puts their number on the badge "ShopFreeItems"

private:
    inline static std::vector<std::string> freeItems;
};

} // namespace Shop
