#pragma once

#include "engine/ui/Image.h"
#include "framework/core/properties/SmartProperty.h"
#include "framework/core/services/CoreService.h"
#include "framework/ui/localization/Label.h"

namespace Lotmark::Social {

// The player's sign-in with the social network, whose name and picture then stand for him.
class LotmarkFacebook final : public Nembrio::CoreService {
    DESCRIBED(LotmarkFacebook)

public:
    using NameCallback = engine::Delegate<void(const std::string& name)>;

    static constexpr const char* FBIDKey = "FacebookID";  // the player's property with his id there
    inline static engine::Event<bool> LoginStatusChanged; // false also after a failed sign-in

    static bool IsAvailable();
    static engine::Handle<LotmarkFacebook> Instance(); // none unless it is
    static void Login();
    static void Logout();

    bool IsLoggedIn() const;
    // Signed out, he has his generated name and no picture. However many ask, each is fetched once.
    void GetMyProfileName(NameCallback callback);
    void SetMyProfileName(engine::Handle<Nembrio::UI::Label> nameLabel);
    void SetMyProfileImage(engine::Handle<engine::Image> image);

protected:
    void Initialize() override {}
    void Deinitialize() override { Forget(); }

private:
    void OnIsLoggedIn();
    void OnLoginFail();
    void OnLogout();
    void OnName(const std::string& name);
    void OnPicture(engine::Ref<engine::Texture> picture);
    void Forget();

    std::string myName;
    engine::Ref<engine::Sprite> myAvatar;
    std::vector<NameCallback> waitingForName;
    std::vector<engine::Handle<engine::Image>> waitingForPicture;
    int signOuts = 0; // an answer for an account that has left is dropped
    engine::Subscription loginSuccess, loginFail, logoutSuccess, naming;
    engine::RunningRoutine logoutTimeout;
};

} // namespace Lotmark::Social
