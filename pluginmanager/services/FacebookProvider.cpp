#include "pluginmanager/services/FacebookProvider.h"

#include "engine/base/Log.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "pluginmanager/api/PluginManager.h"

namespace PM {

using namespace engine;

namespace {

void OpenPageToLike(const std::string& page) {
    if (page.empty()) return LogInfo("FacebookProvider::FacebookLike NEED TO SET FB PAGE LIKE");
    bool isPlain = PluginManager::GetRemoteParameter("PM_FB_LIKE_SAFARI") == "FALSE";
    Device::Get<Apps>().OpenAddress(isPlain ? page : page + "?ref=0");
}

} // namespace

DESCRIBE(FacebookProvider) {
    c.Base<IProvider>();
}

void FacebookProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    PlaceBelow(parent);
}

bool FacebookProvider::IsInitialized() {
    return false;
}

bool FacebookProvider::IsFacebookLoggedIn() const {
    return false;
}

std::string FacebookProvider::FacebookUserId() const {
    return "";
}

std::string FacebookProvider::FacebookAccessToken() const {
    return "";
}

void FacebookProvider::FacebookLogin() {
    Post([self = Handle<FacebookProvider>(this)] {
        if (self) self->FacebookLoginFailEvent.Raise();
    });
}

void FacebookProvider::FacebookLogin(const Texts&) {
    FacebookLogin();
}

void FacebookProvider::FacebookLogout() {}

void FacebookProvider::GetFBUserName() {}

void FacebookProvider::FacebookGraphRequest(const std::string&, HttpMethod, CompletionHandler,
                                            const ValueMap&) {}

void FacebookProvider::FacebookShare(const std::string&, const std::string&, const std::string&,
                                     const std::string&) {}

void FacebookProvider::FacebookInvite(const std::string&, const std::string&, const std::string&,
                                      const Texts&) {}

void FacebookProvider::FacebookAppRequest(const std::string&, const Texts&, const std::string&,
                                          const std::string&, const Texts&, int, CompletionHandler) {}

void FacebookProvider::FacebookLogEvent(const std::string&, const TextMap&) {}

void FacebookProvider::FacebookLike() {
    FacebookLike("");
}

void FacebookProvider::FacebookLike(const std::string& pageUrl) {
    std::string page = PluginManager::GetRemoteParameter("PM_FB_SITE_TO_LIKE");
    OpenPageToLike(page.empty() ? pageUrl : page);
}

void FacebookProvider::FacebookLike(PMFBSite site) {
    if (site == PMFBSite::Halvern) OpenPageToLike(PluginManager::GetParameter("PM_FB_SITE_halvern"));
}

} // namespace PM
