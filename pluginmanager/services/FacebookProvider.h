/*
 * Declares what the game may ask of the account and the events by which it hears the outcome. The
 * requests return nothing: a share, invitation, app request or sign-in ends in a completed or a
 * failed event, which may be raised before the call returns. The private part holds the state of
 * the one running action and the steps that lead it to its end.
 */
#pragma once

#include "engine/render/Texture.h"
#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/partners/SocialNetwork.h"

namespace PM {

// Named here without their headers, because this header uses them just in handles and references.
class GraphRequests;
class NetworkAnswer;

// The player's account in the social network: sign-in, requests, invitations, posts and events. One action is
// under way at a time, and another one that is asked for meanwhile fails. Each waits for the network's
// library and for a sign-in where it needs them.
class FacebookProvider : public IProvider {
    DESCRIBED(FacebookProvider)

public:
    using CompletionHandler = Nembrio::Plugins::IFacebook::CompletionHandler;
    using LoginResult = Nembrio::Plugins::FacebookLoginResult;

    // Shared by all providers, while the other events belong to one object. Raised right after
    // FacebookIsInitializedEvent, at the end of the frame.
    inline static engine::Event<> FacebookIsReady; // the network's library runs
    engine::Event<> FacebookIsInitializedEvent;
    // Ends a sign-in, or answers at once from the stored result of an earlier one.
    engine::Event<const LoginResult&> FacebookLoginCompletedWithResultEvent;
    // Comes from a separate request for id and name after a new sign-in, and stays out if that
    // request fails. Don't wait for it to learn that the sign-in worked.
    engine::Event<const PMFacebookInfo&> FacebookLoginCompletedEvent;
    engine::Event<> FacebookLoginFailEvent;
    engine::Event<> FacebookLogoutEvent;
    // The answer to GetFBUserName. There is no event for its failure.
    engine::Event<const std::string&> FacebookUserNameDownloadedEvent;
    engine::Event<> FacebookShareCompletedEvent;
    // Serves both kinds of share, with a picture's address and with a texture. Cancelling raises
    // it too.
    engine::Event<> FacebookShareFailEvent;
    // Raised once for the whole list, after the last group of people has been sent.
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
    // Empty until the first answer about the player, and not cleared by signing out.
    const PMFacebookInfo& FBInfo() const { return info; }

    void FacebookLogin();
    void FacebookLogin(const Texts& permissions);
    void FacebookLogout();
    void GetFBUserName();
    void FacebookGraphRequest(const std::string& path, HttpMethod method, CompletionHandler completed,
                              const ValueMap& parameters = {});

    void FacebookShare(const std::string& subject, const std::string& link, const std::string& picture,
                       const std::string& message);
    void FacebookShareWithTexture(const std::string& subject, const std::string& link,
                                  const engine::Handle<engine::Texture>& picture, const std::string& message);
    // A long list is split into several requests, one after the other.
    void FacebookInvite(const std::string& subject, const std::string& message, const std::string& link,
                        const Texts& toUsers = {});
    // The handler gets the error and the result before the completed or failed event is raised. If
    // the action ends before the network was asked, just the failed event tells of it.
    void FacebookAppRequest(const std::string& message, const Texts& to, const std::string& data,
                            const std::string& title, const Texts& excludeIds, int maxRecipients,
                            CompletionHandler completed);

    void FacebookLogEvent(const std::string& eventName, const TextMap& parameters,
                          std::optional<float> valueToSum = {});
    // Static, like the other event calls below, since they need the running library and no state
    // of this object.
    static void LogLevelEvent(int level);
    static void LogCompletedTutorialEvent(const std::string& contentId, bool success);
    static void LogSpentCreditsEvent(const std::string& contentId, const std::string& contentType,
                                     float totalValue);
    static void FacebookLogPurchase(float price, const std::string& currency, const std::string& purchaseId);

    // Opens a page of the network for the player to like.
    static void FacebookLike();
    static void FacebookLike(const std::string& pageUrl);
    static void FacebookLike(PMFBSite site);

    void OnPaused(bool isPaused) override;

private:
    // The order counts: OnPaused takes everything after Start for an action of the player. Waiting
    // means free for the next one, and Start lasts from Initialize until the library has answered.
    enum class FacebookAction { Waiting, Start, Share, ShareWithTexture, Login, Invite, AppRequest };
    using Reply = engine::Answer<partners::NetworkReply>;
    using Step = std::function<void()>;

    void InitializeLibrary();
    void OnInitComplete();
    engine::Routine TellReady();
    void FollowConsent();
    static void TellConsent();
    static bool CountsEvents();

    void Begin(FacebookAction action, Step step);
    void GoOn();
    void LogInToLibrary();
    void OnLoggedIn(const engine::Answer<partners::LoginResult>& answer);
    void AskForInfo();
    void Complete(const engine::Event<>& event);
    void Fail();
    void TellFailure(FacebookAction action);

    void UploadPicture(const engine::Ref<engine::Texture>& picture, partners::FeedPost post);
    void Post(partners::FeedPost post);
    void Invite(partners::PeopleRequest request, Texts toUsers);
    void OnInvited(const NetworkAnswer& answer, partners::PeopleRequest request, Texts stillToInvite);
    void OnRequested(const NetworkAnswer& answer);

    std::string appId;
    // Begin accepts an action only while this is Waiting, so each way out of an action must set it
    // back, or later ones fail.
    FacebookAction actualAction = FacebookAction::Waiting;
    Step nextStep; // of this action, once the library runs and somebody is signed in
    Texts userPermissions;
    // Not restored after a restart, even if the library still has somebody signed in. A Login then
    // asks the library again.
    std::optional<LoginResult> loginResult; // of the last sign-in since the game started
    PMFacebookInfo info;
    engine::Handle<GraphRequests> graphRequests;
    engine::Subscription consentChanges;
};

} // namespace PM
