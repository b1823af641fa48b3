/*
 * Runs the player's actions through one small state machine. Begin stores the action and its step,
 * and GoOn brings up the library, then the sign-in, and then runs the step. The answers come back
 * through OnInitComplete, OnLoggedIn or the step's own handler, which end in Complete or Fail and
 * set actualAction back to Waiting. Logged events, graph requests and page openings go past this
 * machine. Initialize has to come first, since it makes the graph request queue and stores the
 * app's id that the library needs.
 */
#include "pluginmanager/services/FacebookProvider.h"

#include "engine/base/Guarded.h"
#include "engine/base/Hash.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/net/Web.h"
#include "engine/render/PictureFile.h"
#include "framework/core/Core.h"
#include "framework/plugins/consent/IConsentService.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Consents.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Patience.h"
#include "pluginmanager/services/GraphRequests.h"
#include "pluginmanager/services/NetworkAnswer.h"

namespace PM {

using namespace engine;
using namespace Nembrio::Privacy;
using partners::FeedPost;
using partners::PeopleRequest;

namespace {

const std::string limitedUse = "LDU"; // how the network calls it

partners::SocialNetwork& Network() {
    return Device::Get<partners::SocialNetwork>();
}

JsonValue ToObject(const TextMap& texts) {
    JsonValue object = JsonValue::Object();
    for (const auto& [name, text] : texts) object.Set(name, text);
    return object;
}

void OpenPageToLike(const std::string& page) {
    if (page.empty()) return LogInfo("FacebookProvider::FacebookLike NEED TO SET FB PAGE LIKE");
    // Just the exact text "FALSE" opens the page as it is; a missing parameter adds the ending
    // too.
    bool isPlain = PluginManager::GetRemoteParameter("PM_FB_LIKE_SAFARI") == "FALSE";
    Device::Get<Apps>().OpenAddress(isPlain ? page : page + "?ref=0");
}

FeedPost PostOf(const std::string& subject, const std::string& link, const std::string& message) {
    FeedPost post;
    post.link = link;
    post.linkName = subject;
    post.description = message;
    return post;
}

HttpRequest UploadOf(const Texture& picture) {
    const std::string nonce = "0";
    HttpRequest request = Web::Request(PluginManager::GetParameter("PM_SHARE_IMG_URL"));
    request.Field("r", nonce);
    request.Field("auth", Md5(PluginManager::GetLocalParameter("PM_SHARE_IMG_KEY") + nonce));
    request.File("image", "screenShot.jpg", "image/jpg", WriteJpeg(picture, 88));
    return request;
}

} // namespace

DESCRIBE(FacebookProvider) {
    c.Base<IProvider>();
}

void FacebookProvider::Initialize(Handle<SceneObject> parent, const Texts& ids) {
    PlaceBelow(parent);
    appId = ids.empty() ? "" : ids.front();
    graphRequests = Object().Add<GraphRequests>();
    // Set before the library is asked, because a library that already runs leads straight into
    // OnInitComplete, which looks at this value.
    actualAction = FacebookAction::Start;
    // With the library not yet running this merely subscribes; OnInitComplete tells the consent
    // later.
    FollowConsent();
    Core::InitializationSucceeded.Add(this, &FacebookProvider::FollowConsent);
    InitializeLibrary();
    if (!EqualsIgnoringCase(PluginManager::GetRemoteParameter("PM_DEBUG_ON"), "TRUE")) return;
    pluginVersion = Network().Version();
    LogInfo("FacebookProvider::PluginVersion " + pluginVersion);
}

void FacebookProvider::InitializeLibrary() {
    if (IsInitialized()) return OnInitComplete();
    partners::NetworkSettings settings;
    settings.appId = appId;
    // The answer itself is not looked at. OnInitComplete asks the library whether it runs, so
    // success and failure take the same way.
    InTime(*this, Network().Initialize(std::move(settings))).Then(this, [this](const Answer<>&) {
        OnInitComplete();
    });
}

void FacebookProvider::OnInitComplete() {
    PMLogger::Info("FacebookProvider::OnInitComplete");
    if (IsInitialized()) {
        Start(TellReady());
        TellConsent();
    }
    // The first start ends in Waiting even if the library failed. The next action then finds it
    // not running and GoOn tries again. When an action was what asked for the library, it goes on
    // or fails here, so a failure can't lead to endless attempts.
    if (actualAction == FacebookAction::Start)
        actualAction = FacebookAction::Waiting;
    else if (IsInitialized())
        GoOn();
    else
        Fail();
}

Routine FacebookProvider::TellReady() {
    // Listeners that subscribe later in the same frame still hear the events, even if the library
    // was running before Initialize.
    co_await EndOfFrame();
    FacebookIsInitializedEvent.Raise();
    FacebookIsReady.Raise();
}

// Each start of the game's services has its own consents.
void FacebookProvider::FollowConsent() {
    TellConsent();
    // Without a consent service the earlier subscription stays; with one, the new subscription
    // takes its place.
    if (Ref<IConsentService> consents = Core::GetService<IConsentService>())
        consentChanges = consents->ConsentStatusChanged.Add([this](ConsentType type, ConsentStatus) {
            if (type == ConsentType::Analytics) TellConsent();
        });
}

// The network may use all that it learns once the player has agreed to statistics, and only what its service
// needs once he has refused them.
void FacebookProvider::TellConsent() {
    if (!IsInitialized()) return;
    // An empty list lifts the limit. If neither condition holds, no call is made and the library
    // keeps the options it has.
    if (Consents::Has(ConsentType::Analytics)) Network().SetDataProcessingOptions({});
    if (Consents::AreStatisticsRefused()) Network().SetDataProcessingOptions({limitedUse});
}

bool FacebookProvider::IsInitialized() {
    return Network().IsInitialized();
}

bool FacebookProvider::CountsEvents() {
    // Without a refusal events count, even if the player has not yet agreed. An event that doesn't
    // count is dropped, not kept for later.
    return IsInitialized() && !Consents::AreStatisticsRefused();
}

bool FacebookProvider::IsFacebookLoggedIn() const {
    return IsInitialized() && Network().IsLoggedIn();
}

std::string FacebookProvider::FacebookUserId() const {
    // The library is asked for its token only once it runs; before that the id is an empty text.
    return IsInitialized() ? Network().AccessToken().userId : "";
}

std::string FacebookProvider::FacebookAccessToken() const {
    return IsInitialized() ? Network().AccessToken().tokenString : "";
}

void FacebookProvider::Begin(FacebookAction action, Step step) {
    // Raises the failure event of the new action and leaves the running one and its step alone.
    // During the first start this holds too, as Start is not Waiting.
    if (actualAction != FacebookAction::Waiting) return TellFailure(action);
    actualAction = action;
    // Stored before GoOn, which may run it at once, or leave it until the library or the sign-in
    // has answered.
    nextStep = std::move(step);
    GoOn();
}

// After a restart somebody may be signed in without a result. Only a sign-in needs one.
void FacebookProvider::GoOn() {
    if (!IsInitialized()) return InitializeLibrary();
    // With somebody signed in but no result, a Share goes on at once, while a Login signs in again
    // to get the result that its event carries.
    bool hasAll = Network().IsLoggedIn() && (loginResult || actualAction != FacebookAction::Login);
    if (!hasAll) return LogInToLibrary();
    nextStep();
}

void FacebookProvider::Complete(const Event<>& event) {
    // Free again before the event is raised, so that a listener can begin the next action from its
    // handler.
    actualAction = FacebookAction::Waiting;
    event.Raise();
}

void FacebookProvider::Fail() {
    // The exchange frees the provider first and still keeps the old action, which decides the
    // failure event.
    TellFailure(std::exchange(actualAction, FacebookAction::Waiting));
}

void FacebookProvider::TellFailure(FacebookAction action) {
    switch (action) {
    case FacebookAction::Share:
    case FacebookAction::ShareWithTexture: return FacebookShareFailEvent.Raise();
    case FacebookAction::Login: return FacebookLoginFailEvent.Raise();
    case FacebookAction::Invite: return FacebookInviteFailEvent.Raise();
    case FacebookAction::AppRequest: return FacebookAppRequestFailEvent.Raise();
    case FacebookAction::Waiting:
    // Nobody asked for these two, so there is no event to raise.
    case FacebookAction::Start: return;
    }
}

void FacebookProvider::FacebookLogin() {
    // Answers from the stored result without Begin, so this works even while another action is
    // under way.
    if (IsFacebookLoggedIn() && loginResult) return FacebookLoginCompletedWithResultEvent.Raise(*loginResult);
    Begin(FacebookAction::Login, [this] {
        // Does by hand what Complete does, because Complete takes events without a value. The
        // result is there by now: GoOn demands it for a Login, and OnLoggedIn sets it before the
        // step.
        actualAction = FacebookAction::Waiting;
        FacebookLoginCompletedWithResultEvent.Raise(*loginResult);
    });
}

void FacebookProvider::FacebookLogin(const Texts& permissions) {
    // Kept for each later sign-in, also one that a share or an invitation sets off. If the stored
    // result answers the call, no new sign-in asks for these permissions now.
    userPermissions = permissions;
    FacebookLogin();
}

void FacebookProvider::LogInToLibrary() {
    for (const std::string& permission : userPermissions)
        PMLogger::Info([&] { return "FacebookProvider :: FBLogin :: permission :: " + permission; });
    InTime(*this, Network().LogIn(userPermissions)).Then(this, &FacebookProvider::OnLoggedIn);
}

void FacebookProvider::OnLoggedIn(const Answer<partners::LoginResult>& answer) {
    // The order matters, as the value is read only after a success. The last question catches a
    // sign-in that ends without an error and yet with nobody signed in.
    if (!answer.Succeeded() || !answer.Value().error.empty() || !IsFacebookLoggedIn()) return Fail();
    loginResult = LoginResult{answer.Value().accessToken};
    // Not waited for: the action goes on while the name and id are fetched.
    AskForInfo();
    nextStep();
}

void FacebookProvider::AskForInfo() {
    Network().Graph("me?fields=id,name", HttpMethod::Get).Then(this, [this](const Reply& reply) {
        NetworkAnswer answer(reply);
        // An error leaves the earlier info as it was and raises nothing. The sign-in itself does
        // not fail by it.
        if (!answer.Error().empty()) return;
        info = {answer.Text("id"), answer.Text("name")};
        FacebookLoginCompletedEvent.Raise(info);
    });
}

void FacebookProvider::FacebookLogout() {
    Network().LogOut();
    FacebookLogoutEvent.Raise();
}

void FacebookProvider::GetFBUserName() {
    Network().Graph("me?fields=name", HttpMethod::Get).Then(this, [this](const Reply& reply) {
        NetworkAnswer answer(reply);
        // The player may have signed out while the request was on its way, and then the name is
        // not told.
        if (answer.Error().empty() && IsFacebookLoggedIn())
            FacebookUserNameDownloadedEvent.Raise(answer.Text("name"));
    });
}

void FacebookProvider::FacebookGraphRequest(const std::string& path, HttpMethod method,
                                            CompletionHandler completed, const ValueMap& parameters) {
    // Takes no part in the one-action rule, so requests may run beside a share or a sign-in.
    graphRequests->Add(path, method, parameters, std::move(completed));
}

void FacebookProvider::FacebookShare(const std::string& subject, const std::string& link,
                                     const std::string& picture, const std::string& message) {
    FeedPost post = PostOf(subject, link, message);
    post.picture = picture;
    // The step holds its own copy of the post, because a sign-in may come first and the caller's
    // texts may be gone by then. Post adds the user's id, which may not be known before.
    Begin(FacebookAction::Share, [this, post] { Post(post); });
}

void FacebookProvider::FacebookShareWithTexture(const std::string& subject, const std::string& link,
                                                const Handle<Texture>& picture, const std::string& message) {
    Begin(FacebookAction::ShareWithTexture,
          [this, post = PostOf(subject, link, message), shared = Ref<Texture>(picture.Get())] {
              UploadPicture(shared, post);
          });
}

// The network takes pictures only by their address.
void FacebookProvider::UploadPicture(const Ref<Texture>& picture, FeedPost post) {
    if (!picture) return Fail();
    Web::Send(UploadOf(*picture)).Then(this, [=, this](const Answer<HttpAnswer>& upload) mutable {
        std::string reply(Trim(upload.Value().Text()));
        // The server can refuse with a good status and the word NOPE. Other text in a good reply
        // is taken, trimmed, as the picture's address.
        if (!upload.Value().Ok() || reply == "NOPE") {
            LogInfo("FacebookProvider::SendImageToServer Error uploading jpg " + upload.Value().error);
            return Fail();
        }
        PMLogger::Info(
            [&] { return "FacebookProvider::SendImageToServer Finished Uploading Screenshot: " + reply; });
        post.picture = reply;
        Post(post);
    });
}

void FacebookProvider::Post(FeedPost post) {
    // Read at this late point because the action has passed the sign-in by now.
    post.userId = FacebookUserId();
    InTime(*this, Network().Share(std::move(post))).Then(this, [this](const Reply& reply) {
        NetworkAnswer answer(reply);
        bool isCancelled = answer.Has("cancelled");
        if (isCancelled) PMLogger::Info("FacebookProvider::FBFeedCallback Share cancelled");
        // A player who closes the share screen counts as a failure too, and gets the same event as
        // an error.
        if (isCancelled || !answer.Error().empty()) return Fail();
        Complete(FacebookShareCompletedEvent);
    });
}

void FacebookProvider::FacebookInvite(const std::string& subject, const std::string& message,
                                      const std::string& link, const Texts& toUsers) {
    constexpr int longestTitle = 50;
    PeopleRequest request;
    request.message = message + link;
    // The limit counts UTF-16 units, not bytes: a subject of 60 units keeps its first 50.
    request.title = Utf16Slice(subject, 0, longestTitle);
    Begin(FacebookAction::Invite, [=, this] { Invite(request, toUsers); });
}

// The network takes only so many people at once.
void FacebookProvider::Invite(PeopleRequest request, Texts toUsers) {
    constexpr std::size_t mostPeople = 50;
    // Limited by the size of the list, so it never passes the end. 120 people go out as 50, 50 and
    // 20. An empty list still sends one request, with nobody named.
    auto rest = toUsers.begin() + static_cast<std::ptrdiff_t>(std::min(toUsers.size(), mostPeople));
    // Replaces the people of the group before, while message and title stay the same for each
    // group.
    request.to.assign(toUsers.begin(), rest);
    Texts stillToInvite(rest, toUsers.end());
    InTime(*this, Network().Request(request)).Then(this, [=, this](const Reply& reply) {
        OnInvited(NetworkAnswer(reply), request, stillToInvite);
    });
}

void FacebookProvider::OnInvited(const NetworkAnswer& answer, PeopleRequest request, Texts stillToInvite) {
    if (answer.Has("cancelled")) {
        PMLogger::Info("FacebookProvider::FBInviteRequestCallback Request cancelled");
        return Fail();
    }
    if (!answer.Has("request")) {
        PMLogger::Info("FacebookProvider::FBInviteRequestCallback Invite not work");
        // A failure in a later group fails the whole invitation, though the groups before it have
        // been sent.
        return Fail();
    }
    PMLogger::Info("FacebookProvider::FBInviteRequestCallback Request sent");
    if (stillToInvite.empty()) return Complete(FacebookInviteCompletedEvent);
    // The step now holds just the people who are left. Going through GoOn instead of straight to
    // Invite checks library and sign-in again, so a player who signed out in between is asked to
    // sign in and the rest follows.
    nextStep = [=, this] { Invite(request, stillToInvite); };
    GoOn();
}

void FacebookProvider::FacebookAppRequest(const std::string& message, const Texts& to,
                                          const std::string& data, const std::string& title,
                                          const Texts& excludeIds, int maxRecipients,
                                          CompletionHandler completed) {
    PeopleRequest request;
    request.message = message;
    request.to = to;
    request.excludeIds = excludeIds;
    request.maxRecipients = maxRecipients;
    request.data = data;
    request.title = title;
    Begin(FacebookAction::AppRequest, [=, this] {
        InTime(*this, Network().Request(request)).Then(this, [=, this](const Reply& reply) {
            NetworkAnswer answer(reply);
            Guarded("The game's handler of a request", [&] {
                // Runs while the action is still AppRequest, so an action that the handler passes
                // to Begin fails. The handler hears of errors and cancellations as well.
                if (completed) completed(answer.Error(), answer.Result());
            });
            OnRequested(answer);
        });
    });
}

void FacebookProvider::OnRequested(const NetworkAnswer& answer) {
    // Asked first, so a reply that has both marks counts as cancelled. It falls through to Fail,
    // like a reply with neither mark.
    if (answer.Has("cancelled")) {
        PMLogger::Info("FacebookProvider::FBAppRequestCallback Request cancelled");
    } else if (answer.Has("request")) {
        PMLogger::Info("FacebookProvider::FBAppRequestCallback Request sent");
        return Complete(FacebookAppRequestCompletedEvent);
    } else {
        PMLogger::Info("FacebookProvider::FBAppRequestCallback AppRequest not work");
    }
    Fail();
}

// Where the network's own screens lead is no new visit.
void FacebookProvider::OnPaused(bool isPaused) {
    // The comparison relies on the order of FacebookAction: what stands after Start is an action
    // that the player can see.
    if (isPaused && actualAction > FacebookAction::Start) FalseBackFromBackgroundEvent.Raise();
}

void FacebookProvider::FacebookLogEvent(const std::string& eventName, const TextMap& parameters,
                                        std::optional<float> valueToSum) {
    if (CountsEvents()) Network().LogEvent(eventName, valueToSum, ToObject(parameters));
}

void FacebookProvider::LogLevelEvent(int level) {
    if (CountsEvents())
        Network().LogEvent("fb_mobile_level_achieved", {}, JsonValue::Object({{"fb_level", level}}));
}

void FacebookProvider::LogCompletedTutorialEvent(const std::string& contentId, bool success) {
    if (CountsEvents())
        Network().LogEvent(
            "fb_mobile_tutorial_completion", {},
            JsonValue::Object({{"fb_content_id", contentId}, {"fb_success", success ? 1 : 0}}));
}

void FacebookProvider::LogSpentCreditsEvent(const std::string& contentId, const std::string& contentType,
                                            float totalValue) {
    if (CountsEvents())
        Network().LogEvent(
            "fb_mobile_spent_credits", totalValue,
            JsonValue::Object({{"fb_content_id", contentId}, {"fb_content_type", contentType}}));
}

void FacebookProvider::FacebookLogPurchase(float price, const std::string& currency,
                                           const std::string& purchaseId) {
    // Needs the exact text "TRUE", so purchases are not logged while the parameter is missing.
    bool isCounted = PluginManager::GetRemoteParameter("PM_FB_PAYMENT_EVENT_ON") == "TRUE";
    if (isCounted && CountsEvents())
        Network().LogPurchase(price, currency, JsonValue::Object({{"purchaseId", purchaseId}}));
}

void FacebookProvider::FacebookLike() {
    FacebookLike("");
}

void FacebookProvider::FacebookLike(const std::string& pageUrl) {
    std::string page = PluginManager::GetRemoteParameter("PM_FB_SITE_TO_LIKE");
    // The remote page goes before the one of the caller. The call without a page passes an empty
    // text and so depends on the remote one.
    OpenPageToLike(page.empty() ? pageUrl : page);
}

void FacebookProvider::FacebookLike(PMFBSite site) {
    if (site == PMFBSite::Halvern) OpenPageToLike(PluginManager::GetParameter("PM_FB_SITE_halvern"));
}

} // namespace PM
