#pragma once

#include "engine/scene/Component.h"
#include "game/store/offers/OfferedItem.h"

namespace engine {
class Image;
}

namespace Nembrio::UI {
class Label;
}

namespace Shop {

// The tile of one offer: it shows it, and buys it for the first currency that its store item names. Only the
// name label must be there.
class UIStoreItem : public engine::Component {
    DESCRIBED(UIStoreItem)

public:
    engine::Handle<Nembrio::UI::Label> itemNameLabel;
    engine::Handle<engine::Image> itemImage;
    engine::Handle<Nembrio::UI::Label> priceLabel;
    engine::Handle<engine::Image> priceCurrencyIcon;
    std::string currencyID; // what it is paid with; showing the price sets it

    engine::Handle<engine::SceneObject> freePanel; // a badge: what comes on top, or how many are left
    engine::Handle<Nembrio::UI::Label> freeLabel;
    std::string freeLocaleKey;
    engine::Handle<engine::SceneObject> mostPopularPanel;
    engine::Handle<engine::SceneObject> removeAds;
    engine::Handle<engine::SceneObject> greyOutImage; // shown while the offer is used up

    const engine::Ref<OfferedItem>& Offer() const { return offeredItem; }
    bool IsAvailable() const { return offeredItem->CanBeHad(); }

    void FillItemPanel(engine::Ref<OfferedItem> offer);
    void DisplayFreePanel();
    virtual void BuyItem() { ShowOutcome(TryPurchase()); }

protected:
    virtual void DisplayItemName();
    virtual void DisplayPicture() {} // the template's own stays
    virtual void DisplayPrice();
    virtual void SetFreePanelText();

    virtual std::string GetItemName() const { return offeredItem->nameLocalKey; } // a key
    virtual std::int64_t GetItemAmount() const;
    virtual bool IsThereFreeAmount() const { return true; }
    virtual std::string GetFreePercentAmountText() const { return "10"; }
    virtual bool IsMostPopular() const { return true; }
    virtual bool RemoveAds() const { return false; }

    std::string GetPriceWithCurrency() const;
    void ShowPicture(engine::Ref<engine::Sprite> picture);
    void ShowPriceIcon(engine::Ref<engine::Sprite> icon); // none hides it
    [[nodiscard]] bool TryPurchase() const;
    virtual const char* PurchaseCause() const { return nullptr; } // for the statistics, if they are to hear
    void ShowOutcome(bool isSuccess) const;

private:
    engine::Ref<OfferedItem> offeredItem;
};

// A bundle. Its template pictures what is in it.
class UIStoreSpecialItem final : public UIStoreItem {
    DESCRIBED(UIStoreSpecialItem)
};

} // namespace Shop
