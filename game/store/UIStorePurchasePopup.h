#pragma once

#include "framework/ui/windows/ModalWindow.h"
#include "game/flow/states/WindowPrompt.h"

#include <deque>

namespace Nembrio::UI {
class Label;
}

namespace Shop {

// Tells how a purchase or a restore has ended. For real money it shows itself: in the shop at once, else when
// the player stands in the town.
class UIStorePurchasePopup final : public Nembrio::UI::ModalWindow {
    DESCRIBED(UIStorePurchasePopup)

public:
    std::string failLocaleKey = "purchaseFail";
    std::string successLocaleKey = "purchaseSuccess";
    std::string succesDescriptionKey = "youBoughtFormatLabel";
    std::string failDescriptionNoeEnoughDiamonds = "NotEnoughDiamonds";
    std::string failDescriptionNoeEnoughCash = "NotEnoughCash";
    std::string failDescriptionNoeEnoughSocialPoints = "NotEnoughSocialPoints";
    std::string restoreFailKey = "restoreFail";
    std::string restoreSuccessKey = "restoreSuccess";
    engine::Handle<Nembrio::UI::Label> contentLabel;
    engine::Handle<engine::SceneObject> prize; // shown for what was bought; may be none

    void ShowPopup(bool isSuccess, const std::string& currency, const std::string& itemNameKey);
    void ShowRestorePopup(bool success) { Say(success ? restoreSuccessKey : restoreFailKey); }
    void ShowSoldOut(const std::string& timeLeft) { Say("shop.soldOutUntil", {timeLeft}); }

protected:
    void Initialize() override;
    void Deinitialize() override;
    void OnHidden() override;

private:
    void OnInAppPurchaseSuccess(const std::string& itemID);
    void OnInAppPurchaseFail(const std::string& itemID);
    const std::string& NotEnoughKey(const std::string& currency) const;
    void Announce(bool isBought); // what was paid for with real money
    void FillWithLateAnswer();
    void FillWithAnswer(bool isBought);
    void Say(const std::string& key, const std::vector<std::string>& values = {});
    void Fill(const std::string& key, const std::vector<std::string>& values, bool isBought);
    void Open();
    bool IsTaken() const { return IsShownOrOnItsWay() || IsRegisteredInShowQueue(); }

    std::deque<bool> lateAnswers; // that he has yet to read: whether he got what he paid for
    Lotmark::WindowPrompt inTown{"UIStorePurchasePopup"};
};

} // namespace Shop
