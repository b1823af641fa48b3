/*
 * Shows packs of currency, with the amount in place of a name. Gold is bought through the base's
 * BuyItem, while diamonds go through the platform's real-money purchase and override the price
 * display to match. Since platform prices can arrive late, the diamonds tile draws its price again
 * when the store reports success and whenever it is enabled.
 */
#include "game/store/tiles/UIStorePack.h"

#include "engine/base/Number.h"
#include "engine/render/Sprite.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/analytics/ExponeaReporterModule.h"
#include "game/store/StoreOfferedItems.h"

namespace Shop {

using namespace engine;

DESCRIBE(UIStorePack) {
    c.Base<UIStoreItem>();
}
DESCRIBE(UIStoreGold) {
    c.Base<UIStorePack>();
}
DESCRIBE(UIStoreDiamonds) {
    c.Base<UIStorePack>().METHOD(CheatBuyItem);
}

void UIStorePack::DisplayItemName() {
    itemNameLabel->SetContent(int(GetItemAmount()));
}

std::string UIStorePack::GetFreePercentAmountText() const {
    return ToText(Offer()->marketingTopAmount);
}

void UIStoreGold::DisplayPicture() {
    Ref<Sprite> own = As<OfferedGold>(Offer())->Image();
    ShowPicture(own ? own : StoreOfferedItems::DefaultGoldImage());
}

void UIStoreDiamonds::OnCreated() {
    Core::Store()->StoreInitializationSuccess.Add(this, [this] { // the platform has told its prices
        // The event may come before the tile has been given an offer, and DisplayPrice needs one.
        if (Offer() && priceLabel) DisplayPrice();
    });
}

void UIStoreDiamonds::OnEnabled() {
    if (Offer() && priceLabel) DisplayPrice(); // the language may have changed meanwhile
}

void UIStoreDiamonds::DisplayPicture() {
    Ref<Sprite> own = As<OfferedDiamonds>(Offer())->Image();
    ShowPicture(own ? own : StoreOfferedItems::DefaultDiamondsImage());
}

void UIStoreDiamonds::DisplayPrice() {
    using Nembrio::Store::PriceFormat;
    auto price = [&](PriceFormat format) {
        // The currency is left empty because this price is in real money.
        return Core::Store()->GetItemFormattedPrice(Offer()->storeItemKey, "", format);
    };
    ShowPriceIcon(nullptr);
    // The raw figure serves only as a test: if it is empty or "N/A", the label gets a localized
    // notice. Otherwise the price is fetched again in the Name format and shown as it is, without
    // a lookup.
    if (std::string figure = price(PriceFormat::Raw); figure.empty() || figure == "N/A")
        return priceLabel->SetText("shop.notAvailable");
    priceLabel->SetTextDirectly(price(PriceFormat::Name));
}

void UIStoreDiamonds::BuyItem() {
    // This bypasses TryPurchase, so currencyID plays no part and no purchase cause is reported.
    Core::Store()->TryItemPurchaseForRealMoney(Offer()->storeItemKey);
}

void UIStoreDiamonds::CheatBuyItem() {
    // Gold is named outright here, since DisplayPrice in this class does not set currencyID.
    if (!Core::Store()->TryItemPurchaseForCurrency(Offer()->storeItemKey, OfferedGold::goldID))
        Lotmark::Analytics::ExponeaReporterModule::ReportRunOutOfMoney(OfferedGold::goldID,
                                                                       Offer()->storeItemKey);
}

} // namespace Shop
