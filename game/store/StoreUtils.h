#pragma once

#include "game/store/UIStoreWindow.h"

namespace Shop {

// What the rest of the game asks of the shop.
class StoreUtils {
public:
    using Callback = engine::Delegate<void()>;

    static void ShowShop(StorePanelToShow panel);            // nothing in a state without the shop's window
    static void ShowShopWithinMeans(StorePanelToShow panel); // the gifts, to who can pay for nothing there
    // Says that the player lacks Gold, or else Diamonds; its first button leads to the shop.
    static void ShowNotEnoughPopup(std::string_view currencyId);
    static void ShowNoDiamondsPopup();
    static void ShowNoVideoPopup(); // for what is had by a video alone

    // Plays a rewarded video, after which one of the two is called. False, and neither is called, while no
    // video is ready or another is being paid with.
    static bool TryBuyingForVideo(const std::string& videoVariantKey, Callback finished,
                                  Callback failed = nullptr);
    static bool IsBuyingForVideo() { return transactionProcessing; }

private:
    inline static bool transactionProcessing = false;
    inline static engine::Subscription forgetting;
};

} // namespace Shop
