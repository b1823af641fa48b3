#pragma once

#include "engine/scene/Component.h"
#include "framework/ui/controls/Button.h"

namespace Lotmark {

// The buttons that sign in to the social network and out again. Without one, neither is seen.
class UIFacebookButtons final : public engine::Component {
    DESCRIBED(UIFacebookButtons)

public:
    engine::Handle<Nembrio::UI::Button> facebookLoginButton;
    engine::Handle<Nembrio::UI::Button> facebookLogoutButton;

    static bool IsLoggedIn();
    void SetButtonsVisibility(bool show);
    void Login(Nembrio::UI::Button& button);
    void Logout(Nembrio::UI::Button& button);
    void Refresh(bool isLoggedIn);

    void OnCreated() override;

private:
    void AwaitAnswer(Nembrio::UI::Button& pressed);

    engine::Subscription awaiting;
};

} // namespace Lotmark
