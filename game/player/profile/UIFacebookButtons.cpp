/*
 * Shows either the login or the logout button and follows a press until the login status changes.
 * A press locks its button and subscribes to the status before the request goes out. The answer
 * arrives in Refresh, which ends the subscription, swaps the buttons and unlocks them.
 */
#include "game/player/profile/UIFacebookButtons.h"

#include "engine/scene/SceneObject.h"
#include "game/player/profile/LotmarkFacebook.h"

namespace Lotmark {

using namespace engine;

using Social::LotmarkFacebook;

DESCRIBE(UIFacebookButtons) {
    c.Base<Component>().FIELD(facebookLoginButton).FIELD(facebookLogoutButton);
}

void UIFacebookButtons::OnCreated() {
    facebookLoginButton->Click.Add(this, &UIFacebookButtons::Login);
    facebookLogoutButton->Click.Add(this, &UIFacebookButtons::Logout);
}

bool UIFacebookButtons::IsLoggedIn() {
    Handle<LotmarkFacebook> network = LotmarkFacebook::Instance();
    // No network instance counts as logged out.
    return network && network->IsLoggedIn();
}

void UIFacebookButtons::SetButtonsVisibility(bool show) {
    bool isOffered = show && LotmarkFacebook::IsAvailable();
    facebookLoginButton->Object().SetActive(isOffered && !IsLoggedIn());
    facebookLogoutButton->Object().SetActive(isOffered && IsLoggedIn());
}

void UIFacebookButtons::Login(Nembrio::UI::Button& button) {
    AwaitAnswer(button);
    LotmarkFacebook::Login();
}

void UIFacebookButtons::Logout(Nembrio::UI::Button& button) {
    AwaitAnswer(button);
    LotmarkFacebook::Logout();
}

// Before asking, since the answer may come at once.
void UIFacebookButtons::AwaitAnswer(Nembrio::UI::Button& pressed) {
    // Keeps a second press from sending another request while the first is unanswered.
    pressed.SetInteractable(false);
    awaiting = LotmarkFacebook::LoginStatusChanged.Add({this, &UIFacebookButtons::Refresh});
}

void UIFacebookButtons::Refresh(bool isLoggedIn) {
    awaiting.End();
    facebookLoginButton->Object().SetActive(!isLoggedIn);
    facebookLogoutButton->Object().SetActive(isLoggedIn);
    // Both are unlocked, since nothing records which one was pressed. Unlocking the other changes
    // nothing.
    facebookLoginButton->SetInteractable(true);
    facebookLogoutButton->SetInteractable(true);
}

} // namespace Lotmark
