/*
 * Carries the game's Facebook calls over to PluginManager and brings the answers back as events of
 * this bridge. Initialize has to run first, because it connects those events and reads the
 * configured login permissions. Logins, invitations and the user name are answered by events,
 * graph requests by the handler passed along, and app requests have both. If there is no manager,
 * a login is answered here with a failure.
 */
#include "pluginmanager/bridges/Facebook.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

void Facebook::Initialize() {
    using Node = PluginsForPluginManagerConfigNode;
    // Kept for Login, which takes its permissions from this node.
    configNode = Core::Config()->GetDeserializedPropertyTree<Node>(Node::ConfigKey);
    Relay(PluginManager::FacebookIsInitializedEvent, Initialized);
    Relay(PluginManager::FacebookAppRequestCompletedEvent, AppRequestSuccess);
    Relay(PluginManager::FacebookAppRequestFailEvent, AppRequestFail);
    Relay(PluginManager::FacebookInviteCompletedEvent, InviteSuccess);
    Relay(PluginManager::FacebookInviteFailEvent, InviteFail);
    // Login success goes through a handler of its own that passes on the whole result, so
    // listeners get more than the bare fact.
    Follow(PluginManager::FacebookLoginCompletedWithResultEvent,
           [this](const Nembrio::Plugins::FacebookLoginResult& result) { LoginSuccess.Raise(result); });
    Relay(PluginManager::FacebookLoginFailEvent, LoginFail);
    Relay(PluginManager::FacebookUserNameDownloaded, FacebookUserNameDownloaded);
}

bool Facebook::IsInitialized() const {
    return PluginManager::IsFacebookInitialized();
}

bool Facebook::IsLoggedIn() const {
    return PluginManager::IsFacebookLoggedIn();
}

std::string Facebook::GetUserId() const {
    return PluginManager::FacebookUserId();
}

// The name arrives by FacebookUserNameDownloaded, which Initialize relays.
void Facebook::GetUserName() {
    PluginManager::GetFacebookUserName();
}

// Uses the configured permissions if there are some. With no node or an empty list, PluginManager
// logs in with those of the last time.
void Facebook::Login() {
    bool namesPermissions = configNode && !configNode->facebookConfiguration.loginPermissions.empty();
    // Returning matters: the other overload already calls FailWithoutManager, and going on would
    // start a second login.
    if (namesPermissions) return Login(configNode->facebookConfiguration.loginPermissions);
    PluginManager::FacebookLogin();
    FailWithoutManager();
}

void Facebook::Login(const Texts& permissions) {
    PluginManager::FacebookLogin(permissions);
    FailWithoutManager();
}

void Facebook::FailWithoutManager() {
    // With no manager nobody would ever answer the login. The failure waits for the next frame, so
    // the caller's own code after Login runs before its fail handler does.
    if (!PluginManager::Instance()) InNextFrame([this] { LoginFail.Raise(); });
}

void Facebook::Logout() {
    PluginManager::FacebookLogout();
    // Raised right after the request, without waiting for an answer. It means that logout was
    // asked for.
    LogoutSuccess.Raise();
}

// The outcome comes by InviteSuccess or InviteFail.
void Facebook::Invite(Text subject, Text message, Text link) {
    PluginManager::FacebookInvite(subject, message, link);
}

void Facebook::Invite(Text subject, Text message, Text link, const Texts& toFacebookUsers) {
    PluginManager::FacebookInvite(subject, message, link, toFacebookUsers);
}

void Facebook::AppRequest(Text message, const Texts& to, Text data, Text title, const Texts& excludeIds,
                          int maxRecipients, CompletionHandler completionHandler) {
    // The handler is moved on and is empty or unspecified afterwards, so nothing below may use it.
    PluginManager::FacebookAppRequest(message, to, data, title, excludeIds, maxRecipients,
                                      std::move(completionHandler));
}

void Facebook::GraphRequest(Text path, Nembrio::Plugins::HttpMethod method,
                            const Nembrio::Plugins::ValueMap& parameters,
                            CompletionHandler completionHandler) {
    PluginManager::FacebookGraphRequest(path, method, parameters, std::move(completionHandler));
}

void Facebook::GraphRequest(Text path, Nembrio::Plugins::HttpMethod method,
                            CompletionHandler completionHandler) {
    PluginManager::FacebookGraphRequest(path, method, std::move(completionHandler));
}

void Facebook::GraphRequest(Text path, CompletionHandler completionHandler) {
    PluginManager::FacebookGraphRequest(path, std::move(completionHandler));
}

// Nothing comes back from sharing through this bridge: the call has no handler, and Initialize
// connects no event for it.
void Facebook::Share(Text subject, Text link, Text pictureUrl, Text message) {
    PluginManager::FacebookShare(subject, link, pictureUrl, message);
}

void Facebook::ShareWithTexture(Text subject, Text link, engine::Handle<engine::Texture> picture,
                                Text message) {
    PluginManager::FacebookShareWithTexture(subject, link, picture, message);
}

void Facebook::Like() {
    // Of the three forms this is the one that names no page, so the choice is left to
    // PluginManager.
    PluginManager::FacebookLike();
}

} // namespace PM::CoreModule
