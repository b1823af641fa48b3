/*
 * Fills one popup with the outcome of a purchase or a restore and shows it. Calls from the game
 * fill and open it directly, while the store's events for real-money items go through Announce.
 * This shows the answer at once if the shop is open and the popup free, or else queues it in
 * lateAnswers and requests inTown. Each WillOpen then takes one answer from the queue, and
 * OnHidden requests again while some are left.
 */
#include "game/store/UIStorePurchasePopup.h"

#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Label.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/store/UIStoreWindow.h"

namespace Shop {

using namespace engine;

DESCRIBE(UIStorePurchasePopup) {
    c.Base<Nembrio::UI::ModalWindow>().FIELD(failLocaleKey).FIELD(successLocaleKey);
    c.FIELD(succesDescriptionKey).FIELD(failDescriptionNoeEnoughDiamonds);
    c.FIELD(failDescriptionNoeEnoughCash).FIELD(failDescriptionNoeEnoughSocialPoints);
    c.FIELD(restoreFailKey).FIELD(restoreSuccessKey).FIELD(contentLabel).FIELD(prize);
}

namespace {

// An item that the store doesn't know counts as not sold for real money, so its events are ignored
// here.
bool IsSoldForRealMoney(const std::string& itemID) {
    Ref<Nembrio::Store::IStoreItem> item = Core::Store()->GetStoreItem(itemID);
    return item && item->IsInapp();
}

} // namespace

void UIStorePurchasePopup::Initialize() {
    ModalWindow::Initialize();
    Core::Store()->ItemPurchaseSuccess.Add(this, &UIStorePurchasePopup::OnInAppPurchaseSuccess);
    Core::Store()->ItemPurchaseFail.Add(this, &UIStorePurchasePopup::OnInAppPurchaseFail);
    inTown.WillOpen.Add(this, &UIStorePurchasePopup::FillWithLateAnswer);
}

void UIStorePurchasePopup::Deinitialize() {
    inTown.Cancel();
    ModalWindow::Deinitialize();
}

void UIStorePurchasePopup::OnInAppPurchaseSuccess(const std::string& itemID) {
    if (IsSoldForRealMoney(itemID)) Announce(true);
}

void UIStorePurchasePopup::OnInAppPurchaseFail(const std::string& itemID) {
    if (IsSoldForRealMoney(itemID)) Announce(false);
}

// The platform may take its time. Then the answer finds him on the road, where a window would stop him.
void UIStorePurchasePopup::Announce(bool isBought) {
    auto shop = Core::UI()->GetWindow<UIStoreWindow>();
    // A shop that is just closing no longer counts as waiting for the answer.
    const bool isAwaited = shop && !shop->IsHidden() && !shop->IsHiding();
    if (isAwaited && !IsTaken()) {
        FillWithAnswer(isBought);
        return Open();
    }
    // Queued before the request, because FillWithLateAnswer takes the front without checking for
    // an empty queue.
    lateAnswers.push_back(isBought);
    inTown.Request();
}

// Needs at least one queued answer. The oldest goes first, and it leaves the queue as soon as it
// is in the label.
void UIStorePurchasePopup::FillWithLateAnswer() {
    FillWithAnswer(lateAnswers.front());
    lateAnswers.pop_front();
}

void UIStorePurchasePopup::FillWithAnswer(bool isBought) {
    Fill(isBought ? successLocaleKey : failLocaleKey, {}, isBought);
}

// It may have told of something else, or of the first of several.
void UIStorePurchasePopup::OnHidden() {
    ModalWindow::OnHidden();
    // With three answers waiting, closing the first popup requests the second, and closing that
    // one the third.
    if (!lateAnswers.empty()) inTown.Request();
}

void UIStorePurchasePopup::ShowPopup(bool isSuccess, const std::string& currency,
                                     const std::string& itemNameKey) {
    // Here a failure means that the currency didn't suffice, so the text is chosen by currency.
    if (!isSuccess) return Say(NotEnoughKey(currency));
    Fill(succesDescriptionKey, {Core::Localization()->GetString(itemNameKey)}, true);
    Open();
}

const std::string& UIStorePurchasePopup::NotEnoughKey(const std::string& currency) const {
    using Lotmark::MiscConfigNode;
    if (currency == MiscConfigNode::GoldCurrencyName) return failDescriptionNoeEnoughCash;
    if (currency == MiscConfigNode::DiamondsCurrencyName) return failDescriptionNoeEnoughDiamonds;
    if (currency == MiscConfigNode::SocialPointsCurrencyName) return failDescriptionNoeEnoughSocialPoints;
    // Any other currency gets the general text for a failed purchase.
    return failLocaleKey;
}

void UIStorePurchasePopup::Say(const std::string& key, const std::vector<std::string>& values) {
    Fill(key, values, false);
    Open();
}

// Sets the prize on every call, so that one shown for an earlier purchase doesn't stay on beside a
// failure. The sound plays here, even before the window is shown.
void UIStorePurchasePopup::Fill(const std::string& key, const std::vector<std::string>& values,
                                bool isBought) {
    contentLabel->SetText(key, values);
    if (prize) prize->SetActive(isBought);
    if (isBought) Core::Audio()->Play("coins");
}

void UIStorePurchasePopup::Open() {
    // When the popup is already shown or queued, only its content changes; it isn't shown a second
    // time.
    if (!IsTaken()) Show();
}

} // namespace Shop
