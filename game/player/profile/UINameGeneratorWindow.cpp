/*
 * Runs the window in which the player draws a name and keeps it for free or for gems. Generate
 * changes only the label, and the text in that label is what Apply saves, whichever way led there.
 * While the window is shown it follows the login status, because being logged in makes the name
 * free. AskBefore can put the window ahead of another step, which waits in afterName until Apply
 * hands it on.
 */
#include "game/player/profile/UINameGeneratorWindow.h"

#include "engine/base/Number.h"
#include "framework/core/Core.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IPluginsService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/kit/MainButton.h"
#include "game/common/Moment.h"
#include "game/common/properties/PropertyManager.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/player/profile/LotmarkFacebook.h"
#include "game/player/profile/UIFacebookButtons.h"
#include "game/player/profile/UIPlayerProfileWindow.h"
#include "game/store/StoreUtils.h"

namespace Lotmark {

using namespace engine;

using Social::LotmarkFacebook;

DESCRIBE(UINameGeneratorWindow) {
    c.Base<Nembrio::UI::ModalWindow, Nembrio::UI::IBackRequestHandler>();
    c.FIELD(nameLabel)
        .FIELD(generateNameButton)
        .FIELD(applyButton)
        .FIELD(saveButton)
        .FIELD(gemsCurrencyKey)
        .FIELD(saveCostLabel)
        .FIELD(playerAvatar)
        .FIELD(fbButtons);
    c.FIELD(backButton).METHOD(Generate).METHOD(Apply).METHOD(SaveForGems);
}

void UINameGeneratorWindow::AskBefore(Callback next) {
    Handle<UINameGeneratorWindow> window = Core::UI()->GetWindow<UINameGeneratorWindow>();
    // With no window to show, or a name already kept, the step goes ahead at once and is not lost.
    if (!window || PropertyManager::Load<bool>(ExperienceModule::wasNameChosenKey)) return next();
    window->afterName = std::move(next);
    window->Show();
}

void UINameGeneratorWindow::OnWillShow() {
    ModalWindow::OnWillShow();
    if (!nameLabel) nameLabel = GetBelow<Nembrio::UI::Label>();
    // Names are shown as plain text, so that tags in one are not taken for styling.
    nameLabel->SetRich(false);
    nameLabel->SetTextDirectly(ExperienceModule::GetPlayername());

    std::string price = Core::Plugins()->Config().GetParameter("VESTREL_NAME_SAVE_COST", "100");
    // A text that is no number counts as 0, and a negative price is raised to 0: "250" stays 250,
    // "-5" becomes 0.
    saveGemsCost = std::max(ParseInt(price).value_or(0), 0);
    saveCostLabel->SetParameters(ToText(saveGemsCost));
    backButton->SetActive(!Moment::IsLesson());
    fbButtons->SetButtonsVisibility(true);
    // Comes after the price is read, because OfferButtons compares it with the player's gems.
    UIFacebookButtons::IsLoggedIn() ? OnLoginStatusChanged(true) : OfferButtons(false);
}

void UINameGeneratorWindow::OnShown() {
    ModalWindow::OnShown();
    followingLogin =
        LotmarkFacebook::LoginStatusChanged.Add({this, &UINameGeneratorWindow::OnLoginStatusChanged});
}

void UINameGeneratorWindow::OnHidden() {
    ModalWindow::OnHidden();
    followingLogin.End();
    auto profile = Core::UI()->GetWindow<UIPlayerProfileWindow>();
    // The profile may still be open and showing the old name.
    if (profile && profile->IsVisible()) profile->Refresh();
}

void UINameGeneratorWindow::OnLoginStatusChanged(bool loggedToFB) {
    if (Handle<LotmarkFacebook> network = LotmarkFacebook::Instance()) {
        network->SetMyProfileImage(playerAvatar);
        network->SetMyProfileName(nameLabel);
    }
    OfferButtons(loggedToFB);
}

void UINameGeneratorWindow::OfferButtons(bool isLoggedIn) {
    bool isFree = isLoggedIn || Moment::IsLesson();
    generateNameButton->Object().SetActive(!isLoggedIn);
    // One of the apply and save buttons is shown at a time: free of charge, or for the price.
    applyButton->Object().SetActive(isFree);
    saveButton->Object().SetActive(!isFree);
    // Too few gems do not hide the button; pressing it then leads to the popup in SaveForGems.
    // Having 100 at a price of 100 is enough.
    const bool canPay = Core::Store()->GetCurrencyCount(gemsCurrencyKey) >= saveGemsCost;
    saveButton->Get<Nembrio::UI::MainButton>()->SetLeading(canPay);
}

void UINameGeneratorWindow::Generate() {
    nameLabel->SetTextDirectly(ExperienceModule::GetRandomPlayerName());
}

void UINameGeneratorWindow::Apply() {
    std::string name = nameLabel->NonLocalizedText();
    ExperienceModule::SetPlayername(name);
    // While logged in, the name in the label need not be a drawn one, so the generated name is
    // left as it was.
    if (!UIFacebookButtons::IsLoggedIn()) ExperienceModule::Current().GeneratedName->SetValue(name);
    PropertyManager::Save(ExperienceModule::wasNameChosenKey, true);
    // Last of the writes, so that the name and the mark that it was chosen are both set before
    // saving.
    Core::Data()->SaveAllImmediately();
    // The exchange empties afterName, so a later Apply cannot hand on the same step again.
    Hide(std::exchange(afterName, nullptr), nullptr);
}

// Where there is no way back, the name in view is his.
void UINameGeneratorWindow::ProcessBackRequest() {
    backButton->IsActiveSelf() ? Hide() : Apply();
}

void UINameGeneratorWindow::SaveForGems() {
    // A price of 0 leaves the store out. Otherwise the name is applied only once the gems have
    // been taken.
    if (saveGemsCost == 0 || Core::Store()->TryReduceCurrency(gemsCurrencyKey, saveGemsCost)) return Apply();
    Shop::StoreUtils::ShowNoDiamondsPopup();
}

} // namespace Lotmark
