#include "game/store/UIStorePurchasePopup.h"

#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/config/MiscConfigNode.h"

namespace Shop {

using namespace engine;

DESCRIBE(UIStorePurchasePopup) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(failLocaleKey).FIELD(successLocaleKey);
    c.FIELD(succesDescriptionKey).FIELD(failDescriptionNoeEnoughDiamonds);
    c.FIELD(failDescriptionNoeEnoughCash).FIELD(failDescriptionNoeEnoughSocialPoints);
    c.FIELD(restoreFailKey).FIELD(restoreSuccessKey).FIELD(contentLabel).FIELD(prize);
}

namespace {

bool IsSoldForRealMoney(const std::string& itemID) {
    Ref<Nembrio::Store::IStoreItem> item = Core::Store()->GetStoreItem(itemID);
    return item && item->IsInapp();
}

} // namespace

void UIStorePurchasePopup::Initialize() {
    ModalWindow::Initialize();
    Core::Store()->ItemPurchaseSuccess.Add(this, &UIStorePurchasePopup::OnInAppPurchaseSuccess);
    Core::Store()->ItemPurchaseFail.Add(this, &UIStorePurchasePopup::OnInAppPurchaseFail);
}

void UIStorePurchasePopup::OnInAppPurchaseSuccess(const std::string& itemID) {
    if (!IsSoldForRealMoney(itemID)) return;
    Celebrate(successLocaleKey);
}

void UIStorePurchasePopup::OnInAppPurchaseFail(const std::string& itemID) {
    if (IsSoldForRealMoney(itemID)) Say(failLocaleKey);
}

void UIStorePurchasePopup::ShowPopup(bool isSuccess, const std::string& currency,
                                     const std::string& itemNameKey) {
    if (!isSuccess) return Say(NotEnoughKey(currency));
    Celebrate(succesDescriptionKey, {Core::Localization()->GetString(itemNameKey)});
}

const std::string& UIStorePurchasePopup::NotEnoughKey(const std::string& currency) const {
    using Lotmark::MiscConfigNode;
    if (currency == MiscConfigNode::GoldCurrencyName) return failDescriptionNoeEnoughCash;
    if (currency == MiscConfigNode::DiamondsCurrencyName) return failDescriptionNoeEnoughDiamonds;
    if (currency == MiscConfigNode::SocialPointsCurrencyName) return failDescriptionNoeEnoughSocialPoints;
    return failLocaleKey;
}

void UIStorePurchasePopup::Celebrate(const std::string& key, const std::vector<std::string>& values) {
    Core::Audio()->Play("coins");
    Say(key, values);
    if (prize) prize->SetActive(true);
}

void UIStorePurchasePopup::Say(const std::string& key, const std::vector<std::string>& values) {
    contentLabel->SetText(key, values);
    if (prize) prize->SetActive(false);
    if (!IsShownOrOnItsWay() && !IsRegisteredInShowQueue()) Show();
}

} // namespace Shop
