#include "pluginmanager/services/FacebookProvider.h"

namespace PM {

using namespace engine;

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

void FacebookProvider::FacebookLogin() {}

void FacebookProvider::FacebookLogin(const Texts&) {}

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

void FacebookProvider::FacebookLike() {}

void FacebookProvider::FacebookLike(const std::string&) {}

void FacebookProvider::FacebookLike(PMFBSite) {}

} // namespace PM
