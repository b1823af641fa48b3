#pragma once

#include "game/store/tiles/UIStoreItem.h"

namespace Shop {

// An amount of a currency, with a badge for what it gives on top.
class UIStorePack : public UIStoreItem {
    DESCRIBED(UIStorePack)

    void DisplayItemName() override;
    bool IsThereFreeAmount() const override { return Offer()->marketingTopAmount > 0; }
    std::string GetFreePercentAmountText() const override;
    bool IsMostPopular() const override { return Offer()->HaveBottomMarketingText(); }
};

// Gold for another currency.
class UIStoreGold final : public UIStorePack {
    DESCRIBED(UIStoreGold)

    void DisplayPicture() override;
    const char* PurchaseCause() const override { return "store_gold"; }
};

// Diamonds for real money. The purchase popup hears of the outcome by itself.
class UIStoreDiamonds final : public UIStorePack {
    DESCRIBED(UIStoreDiamonds)

public:
    void BuyItem() override;
    void CheatBuyItem(); // for testers: pays with Gold

    void OnCreated() override;
    void OnEnabled() override;

private:
    void DisplayPicture() override;
    void DisplayPrice() override;
    bool RemoveAds() const override { return Offer()->removeAds; }
};

} // namespace Shop
