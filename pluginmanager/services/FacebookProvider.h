#pragma once

#include "pluginmanager/common/IProvider.h"

namespace PM {

// The player's account in the social network: sign-in, requests, invitations, posts and events.
class FacebookProvider : public IProvider {
    DESCRIBED(FacebookProvider)

public:
    using CompletionHandler = Nembrio::Plugins::IFacebook::CompletionHandler;
    using LoginResult = Nembrio::Plugins::FacebookLoginResult;

    inline static engine::Event<> FacebookIsReady; // the network's library runs
    engine::Event<> FacebookIsInitializedEvent;
    engine::Event<const LoginResult&> FacebookLoginCompletedWithResultEvent;
    engine::Event<const PMFacebookInfo&> FacebookLoginCompletedEvent;
    engine::Event<> FacebookLoginFailEvent;
    engine::Event<> FacebookLogoutEvent;
    engine::Event<const std::string&> FacebookUserNameDownloadedEvent;
    engine::Event<> FacebookShareCompletedEvent;
    engine::Event<> FacebookShareFailEvent;
    engine::Event<> FacebookInviteCompletedEvent;
    engine::Event<> FacebookInviteFailEvent;
    engine::Event<> FacebookAppRequestCompletedEvent;
    engine::Event<> FacebookAppRequestFailEvent;

    void Initialize(engine::Handle<engine::SceneObject> parent, const Texts& ids) override;

    static bool IsInitialized();
    bool IsFacebookInitialized() const { return IsInitialized(); }
    bool IsFacebookLoggedIn() const;
    std::string FacebookUserId() const;
    std::string FacebookAccessToken() const;
    const PMFacebookInfo& FBInfo() const { return info; }

    void FacebookLogin();
    void FacebookLogin(const Texts& permissions);
    void FacebookLogout();
    void GetFBUserName();
    void FacebookGraphRequest(const std::string& path, HttpMethod method, CompletionHandler completed,
                              const ValueMap& parameters = {});

    void FacebookShare(const std::string& subject, const std::string& link, const std::string& picture,
                       const std::string& message);
    void FacebookInvite(const std::string& subject, const std::string& message, const std::string& link,
                        const Texts& toUsers = {});
    void FacebookAppRequest(const std::string& message, const Texts& to, const std::string& data,
                            const std::string& title, const Texts& excludeIds, int maxRecipients,
                            CompletionHandler completed);
    void FacebookLogEvent(const std::string& eventName, const TextMap& parameters);

    // Opens a page of the network for the player to like.
    static void FacebookLike();
    static void FacebookLike(const std::string& pageUrl);
    static void FacebookLike(PMFBSite site);

private:
    PMFacebookInfo info;
};

} // namespace PM
