/*
 * Fills a store tile from an offer and buys that offer for a currency. FillItemPanel stores the
 * offer and then runs the virtual display steps, which derived tiles replace piece by piece.
 * DisplayPrice also sets currencyID, and TryPurchase and ShowOutcome read it later, so what the
 * price shows is also what the purchase asks for. Image, badge and price widgets are optional and
 * are checked before use.
 */
#include "game/store/tiles/UIStoreItem.h"

#include "engine/base/Number.h"
#include "engine/render/Sprite.h"
#include "engine/scene/SceneObject.h"
#include "engine/ui/Image.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/store/config/StoreItem.h"
#include "framework/ui/localization/Label.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/store/StoreOfferedItems.h"
#include "game/store/UIStorePurchasePopup.h"
#include "game/ui/themes/UIThemeConfigNode.h"

namespace Shop {

using namespace engine;

DESCRIBE(UIStoreItem) {
    c.Base<Component>().FIELD(itemNameLabel).FIELD(itemImage);
    c.FIELD(priceLabel).FIELD(priceCurrencyIcon).FIELD(currencyID);
    c.FIELD(freePanel).FIELD(freeLabel).FIELD(freeLocaleKey);
    c.FIELD(mostPopularPanel).FIELD(removeAds).FIELD(greyOutImage).METHOD(BuyItem);
}
DESCRIBE(UIStoreSpecialItem) {
    c.Base<UIStoreItem>();
}

// The offer must be stored before anything else, because the display steps and IsAvailable read it
// from the member. Calling this again with the same offer is how a tile refreshes itself after a
// purchase.
void UIStoreItem::FillItemPanel(Ref<OfferedItem> offer) {
    offeredItem = std::move(offer);
    DisplayItemName();
    DisplayFreePanel();
    if (removeAds) removeAds->SetActive(RemoveAds());
    if (mostPopularPanel) mostPopularPanel->SetActive(IsMostPopular());
    // Without a price label DisplayPrice is not called from here, and currencyID keeps the value
    // it had.
    if (priceLabel) DisplayPrice();
    DisplayPicture();
    if (itemImage) itemImage->SetGrey(!IsAvailable());
    if (greyOutImage) greyOutImage->SetActive(!IsAvailable());
}

void UIStoreItem::DisplayItemName() {
    itemNameLabel->SetText(GetItemName());
}

void UIStoreItem::DisplayFreePanel() {
    if (!freePanel || !freeLabel) return;
    freePanel->SetActive(IsThereFreeAmount());
    if (IsThereFreeAmount()) SetFreePanelText();
}

void UIStoreItem::SetFreePanelText() {
    freeLabel->SetText(freeLocaleKey, GetFreePercentAmountText());
}

void UIStoreItem::DisplayPrice() {
    auto item = As<OlvexStore::StoreItem>(Core::Store()->GetStoreItem(offeredItem->storeItemKey));
    // No currency cost means a price in real money, kept in cents: 499 becomes 4.99 before " USD"
    // is added. This branch leaves currencyID as it was.
    if (item->itemsCurrencyCosts.empty()) {
        ShowPriceIcon(nullptr);
        return priceLabel->SetTextDirectly(ToText(float(item->valueInCents) / 100) + " USD");
    }
    // Only the first cost counts, even if the item lists several.
    currencyID = item->itemsCurrencyCosts.front().currencyID;
    const auto* themed = Lotmark::Themes::UIThemeConfigNode::GetSpriteImageConfig(currencyID);
    // A picture is fetched only if there is an icon to put it in. If none comes of it, the text
    // carries the currency's id after the figure, so the player still sees what is to be paid.
    Ref<Sprite> icon =
        themed && priceCurrencyIcon ? StoreOfferedItems::Picture(themed->imageAssetPath) : nullptr;
    ShowPriceIcon(icon);
    if (!icon) return priceLabel->SetTextDirectly(GetPriceWithCurrency());
    priceLabel->SetContent(int(Core::Store()->GetItemCurrencyCost(offeredItem->storeItemKey, currencyID)));
}

std::string UIStoreItem::GetPriceWithCurrency() const {
    return Core::Store()->GetItemFormattedPrice(offeredItem->storeItemKey, currencyID,
                                                Nembrio::Store::PriceFormat::Raw) +
           currencyID;
}

// What the binding will pay, remote values included.
std::int64_t UIStoreItem::GetItemAmount() const {
    auto parameters = Core::Store()->GetItemParameters(offeredItem->storeItemKey);
    // The amount is the value of the second parameter. With the values "a" and "250" the result is
    // 250; with fewer than two parameters, or a second one that is no number, the offer's own
    // amount is used. The size check must come first, since the next line steps past the first
    // entry.
    if (!parameters || parameters->Size() < 2) return offeredItem->offeredAmount;
    const auto& [name, value] = *std::next(parameters->begin());
    std::optional<int> amount = ParseInt(value);
    return amount ? *amount : offeredItem->offeredAmount;
}

void UIStoreItem::ShowPicture(Ref<Sprite> picture) {
    if (itemImage) itemImage->SetSprite(std::move(picture));
}

void UIStoreItem::ShowPriceIcon(Ref<Sprite> icon) {
    if (!priceCurrencyIcon) return;
    // The visibility must be set before the sprite is moved out, as afterwards the icon could no
    // longer tell whether there was one.
    priceCurrencyIcon->Object().SetActive(bool(icon));
    priceCurrencyIcon->SetSprite(std::move(icon));
}

bool UIStoreItem::TryPurchase() const {
    using Lotmark::Analytics::ExponeaReporterModule;
    std::string itemID = offeredItem->storeItemKey;
    const char* cause = PurchaseCause();
    // The statistics are told of the item and the currency before the purchase is tried. A tile
    // whose PurchaseCause is null reports neither the attempt nor the failure.
    if (cause) ExponeaReporterModule::ExpectStorePurchase(cause, itemID, currencyID);
    if (Core::Store()->TryItemPurchaseForCurrency(itemID, currencyID)) return true;
    if (cause) ExponeaReporterModule::ReportRunOutOfMoney(currencyID, itemID);
    return false;
}

void UIStoreItem::ShowOutcome(bool isSuccess) const {
    if (Handle<UIStorePurchasePopup> popup = Core::UI()->GetWindow<UIStorePurchasePopup>())
        popup->ShowPopup(isSuccess, currencyID, GetItemName());
}

} // namespace Shop
