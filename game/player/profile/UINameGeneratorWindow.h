#pragma once

#include "engine/ui/Image.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/windows/ModalWindow.h"

namespace Lotmark {

class UIFacebookButtons;

// Lets the player draw names until he likes one. Keeping it is free during the lessons, and for the name
// that he has on the social network.
class UINameGeneratorWindow final : public Nembrio::UI::ModalWindow, public Nembrio::UI::IBackRequestHandler {
    DESCRIBED(UINameGeneratorWindow)

public:
    engine::Handle<Nembrio::UI::Label> nameLabel; // else the first one below
    engine::Handle<Nembrio::UI::Button> generateNameButton;
    engine::Handle<Nembrio::UI::Button> applyButton;
    engine::Handle<Nembrio::UI::Button> saveButton;
    std::string gemsCurrencyKey;
    engine::Handle<Nembrio::UI::Label> saveCostLabel; // its key takes the price
    engine::Handle<engine::Image> playerAvatar;
    engine::Handle<UIFacebookButtons> fbButtons;
    engine::Handle<engine::SceneObject> backButton;

    static void AskBefore(Callback next); // which comes once he has kept a name

    void Generate();
    void Apply();
    void SaveForGems();
    void ProcessBackRequest() override;

protected:
    void OnWillShow() override;
    void OnShown() override;
    void OnHidden() override;

private:
    void OnLoginStatusChanged(bool loggedToFB);
    void OfferButtons(bool isLoggedIn);

    int saveGemsCost = 0;
    Callback afterName; // may be none
    engine::Subscription followingLogin;
};

} // namespace Lotmark
