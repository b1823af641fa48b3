/*
 * Imitates the network's answers from the configuration node. Requests with two outcomes go
 * through EndLater, which picks the success or fail action after a wait; the sharing calls and
 * Like only log. A successful login is written back to the configuration, where IsLoggedIn reads
 * it.
 */
#include "framework/plugins/testplugins/Facebook.h"

#include "framework/core/logging/Log.h"
#include "framework/plugins/testplugins/Utils.h"

namespace Nembrio::TestPlugins {

void Facebook::Initialize() {
    TestPart::Initialize();
    loginResultData = Settings().loginResultData;
    if (IsInitialized()) Initialized.Raise();
}

void Facebook::EndLater(TestEvent event, ActionResult FacebookConfig::*result) {
    // With no configuration each such request fails, so the success action of Login, which needs
    // the node, is not run.
    if (!node) return Utils::InvokeAfterRealtimeRandom(event.FailAction);
    // The result is looked up after the wait, whereas the login data was copied in Initialize.
    Utils::InvokeAfterRealtimeRandom([=, this] { event.PerformAction(Settings().*result); });
}

void Facebook::GetUserName() {
    // Without a node no event follows at all, so a caller must not wait for one.
    if (!node) return;
    Utils::InvokeAfterRealtimeRandom([this] { FacebookUserNameDownloaded.Raise(Settings().userName); }, 0.1f,
                                     0.2f);
}

void Facebook::Login() {
    auto succeed = [this] {
        Settings().isLoggedIn = true;
        LoginSuccess.Raise(loginResultData);
    };
    EndLater({succeed, [this] { LoginFail.Raise(); }}, &FacebookConfig::loginResult);
}

void Facebook::Login(const Texts& permissions) {
    std::string line = "Facebook login with permissions:";
    for (const std::string& permission : permissions) line += "\n" + permission;
    Log::Info(line);
    Login();
}

void Facebook::Logout() {
    if (node) Settings().isLoggedIn = false;
    Log::Info("Facebook logout");
    // Raised at once and even if nobody was signed in, unlike the login events.
    LogoutSuccess.Raise();
}

void Facebook::Invite(Text, Text, Text) {
    EndLater({[this] { InviteSuccess.Raise(); }, [this] { InviteFail.Raise(); }},
             &FacebookConfig::inviteResult);
}

void Facebook::AppRequest(Text, const Texts&, Text, Text, const Texts&, int, CompletionHandler) {
    EndLater({[this] { AppRequestSuccess.Raise(); }, [this] { AppRequestFail.Raise(); }},
             &FacebookConfig::appRequestResult);
}

void Facebook::GraphRequest(Text, CompletionHandler handler) {
    // The handler is copied into the action because this call returns before it runs.
    Utils::InvokeAfterRealtimeRandom([handler] {
        if (handler) handler("", engine::Value());
    });
}

void Facebook::Share(Text, Text, Text, Text) {
    Log::Info("Facebook share");
}

void Facebook::ShareWithTexture(Text, Text, engine::Handle<engine::Texture>, Text) {
    Log::Info("Facebook share with texture");
}

void Facebook::Like() {
    Log::Info("Facebook like");
}

} // namespace Nembrio::TestPlugins
