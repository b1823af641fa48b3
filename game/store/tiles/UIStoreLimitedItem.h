#pragma once

#include "game/store/tiles/UIStoreItem.h"

namespace Shop {

// An offer that can be had only so often until the next renewal. Its badge says how often.
class UIStoreLimitedItem : public UIStoreItem {
    DESCRIBED(UIStoreLimitedItem)

public:
    void BuyItem() final; // of one that is used up it tells when the new offers come

protected:
    virtual void Take() = 0;

private:
    std::int64_t GetItemAmount() const override { return Offer()->limit; }
    std::string GetFreePercentAmountText() const override;
    bool IsThereFreeAmount() const override { return Offer()->limit > 0; }
    bool IsMostPopular() const override { return false; }
};

// A car part, in the colour of its rarity.
class UIStorePart final : public UIStoreLimitedItem {
    DESCRIBED(UIStorePart)

public:
    engine::Handle<engine::Image> rarityImage; // takes the colour; may be none

private:
    void DisplayPicture() override;
    const char* PurchaseCause() const override { return "store_part"; }
    void Take() override;
};

} // namespace Shop
