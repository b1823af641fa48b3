#pragma once

#include "game/store/UIStoreWindow.h"

namespace Shop {

// What the rest of the game asks of the shop.
class StoreUtils {
public:
    static void ShowShop(StorePanelToShow panel); // nothing in a state without the shop's window
    // Says that the player lacks Gold, or else Diamonds; its first button leads to the shop.
    static void ShowNotEnoughPopup(std::string_view currencyId);
    static void ShowNoDiamondsPopup();
};

} // namespace Shop
