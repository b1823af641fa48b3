/*
 * Declares the interface through which the static API classes reach the device the program runs
 * on. A caller such as SocialApi asks Running() for the current object, tests the pointer and
 * makes a virtual call on it. An operation marked = 0 has to be written for each concrete
 * platform; the others fall back to a base version where a device leaves them alone. Short
 * questions are answered by the return value, while requests that finish later return void and
 * have their outcomes among the events of PluginManagerEvents.
 */
#pragma once

#include "engine/base/Vector2.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// What the platform does for the operations of the same names of PluginManager. The platform manager owns
// one; that of a device overrides what the device can do. The others write that there is no such service.
class PlatformServices {
public:
    using CompletionHandler = Nembrio::Plugins::IFacebook::CompletionHandler;
    using Picture = engine::Handle<engine::Texture>;

    // Needed because the deleted copy constructor counts as a declared one, which stops the
    // compiler from supplying a default constructor for derived classes to call.
    PlatformServices() = default;
    // Derived classes lose their implicit copy constructor through this too, so a device's
    // services cannot be duplicated by passing them by value.
    PlatformServices(const PlatformServices&) = delete;
    // Virtual so that deleting a device's object through a PlatformServices pointer runs the
    // derived destructor; otherwise that deletion would be undefined behaviour.
    virtual ~PlatformServices() = default;

    // Those in use, or none. This starts the plug-in manager where that is permitted.
    static PlatformServices* Running();

    // Sharing and the social network
    virtual void OpenSharePanel(const Texts& items);
    // A device that overrides one of these overloads hides the others of that name from calls made
    // on the derived type. Calls through a PlatformServices pointer still see them all, and an
    // overload left alone keeps its base version even if its neighbours are overridden.
    virtual void OpenSharePanel(const Texts& items, const std::string& mailTitle);
    virtual void OpenSharePanel(const Texts& items, engine::Vector2 position);
    virtual void OpenSharePanel(const Texts& items, const std::string& mailTitle, engine::Vector2 position);
    virtual void OpenSharePanel(const std::string& message, Picture picture, const std::string& mailTitle);
    virtual void OpenSharePanel(const Texts& items, Picture picture, const std::string& mailTitle);
    virtual void OpenShareWithGif(const Texts& items, const std::string& gifPath);
    virtual void OpenShareWithGif(const Texts& items, const std::string& gifPath, engine::Vector2 position);
    virtual void ShowMailComposer(const std::string& recipient, const std::string& subject,
                                  const std::string& message);
    virtual bool IsWhatsAppAvailable();
    virtual void SendWhatsAppMessage(const std::string& message);
    virtual void FacebookLogin();
    virtual void FacebookLogin(const Texts& permissions);
    virtual void FacebookLogout();
    virtual bool IsFacebookInitialized();
    virtual bool IsFacebookLoggedIn();
    virtual std::string FacebookUserId();
    virtual std::string FacebookAccessToken();
    // Returns nothing, unlike FacebookUserId and FacebookAccessToken: the name is a later answer,
    // for which PluginManagerEvents has FacebookUserNameDownloaded.
    virtual void GetFacebookUserName();
    virtual void FacebookInvite(const std::string& subject, const std::string& message,
                                const std::string& link);
    virtual void FacebookInvite(const std::string& subject, const std::string& message,
                                const std::string& link, const Texts& toUsers);
    // Mind the order of arguments: here the link comes second and the message last, whereas
    // FacebookInvite takes the message second and the link third. All are strings, so the compiler
    // accepts a swap.
    virtual void FacebookShare(const std::string& subject, const std::string& link,
                               const std::string& picture, const std::string& message);
    virtual void FacebookShareWithTexture(const std::string& subject, const std::string& link,
                                          Picture picture, const std::string& message);
    virtual void FacebookShareForMacOS(const std::string& message, const std::string& link);
    virtual void FacebookShareForMacOS(const std::string& subject, const std::string& link,
                                       const std::string& picture, const std::string& message,
                                       const std::string& redirectLink);
    // The handler is taken by value, so a caller can move it in and an override can keep it until
    // the network answers. The path and parameters are references: an override that needs them
    // after returning has to copy them.
    virtual void FacebookGraphRequest(const std::string& path, HttpMethod method, const ValueMap& parameters,
                                      CompletionHandler completed);
    virtual void FacebookAppRequest(const std::string& message, const Texts& to, const std::string& data,
                                    const std::string& title, const Texts& excludeIds, int maxRecipients,
                                    CompletionHandler completed);
    virtual void FacebookLike();
    virtual void FacebookLike(const std::string& pageUrl);
    virtual void FacebookLike(PMFBSite site);
    virtual bool CopyToClipboard(const std::string& text);
    virtual std::string PasteFromClipboard();

    // Game services, saved games and statistics
    virtual void GameCenterLogIn();
    virtual void GameCenterLogOut();
    virtual bool GameCenterIsSignedIn();
    virtual bool IsSocialGamingSignedIn() = 0;
    virtual std::string GetGameCenterPlayerName() = 0;
    virtual void FetchGameCenterVerificationSignature();
    virtual void ShowLeaderboard(const std::string& leaderboardId, LeaderboardTimeScope timeScope) = 0;
    virtual void ShowLeaderboards(LeaderboardTimeScope timeScope) = 0;
    virtual void ReportScore(int score, const std::string& leaderboardId) = 0;
    virtual void GetWorldRank(const std::string& leaderboardId) = 0;
    // The events for this answer are named after a best rank, GetBestRankSuccessEvent and
    // GetBestRankFailEvent, though the first carries a score; GetWorldRank has events of its own.
    virtual void GetLeaderboardBestScore(const std::string& leaderboardId, LeaderboardTimeScope timeScope);
    virtual void ShowAchievements() = 0;
    virtual bool IsAchievementReached(const std::string& achievementId) = 0;
    virtual void ReportAchievement(const std::string& achievementId, float percent) = 0;
    virtual void ReportAchievementStep(const std::string& achievementId, int step);
    virtual void ResetAchievements() = 0;
    virtual void CheckCloudSaves();
    virtual void ShowSelectUI();
    virtual void SaveGame(const std::string& fileName, const engine::Bytes& data);
    virtual void SaveGame(const std::string& fileName, const engine::Bytes& data,
                          const engine::Bytes& picture);
    virtual void DeleteGame(const std::string& fileName);
    // The bytes are not returned here; LoadCloudSuccessEvent is the event that carries them. It
    // hands them over by reference, so a handler that needs them later has to copy them.
    virtual void LoadGameData(const std::string& fileName);
    virtual void LogEvent(const std::string& eventName, const TextMap& parameters);
    virtual void LogGAEvent(const Texts& parameters);
    virtual void LogGAEvent(const Texts& parameters, float value);
    virtual void LogGAProgressionEvent(ProgressionStatus status, const std::string& progression1,
                                       const std::string& progression2, const std::string& progression3);
    // A separate overload instead of a default score, so that a progression without a score stays
    // distinct from one whose score is 0.
    virtual void LogGAProgressionEvent(ProgressionStatus status, const std::string& progression1,
                                       const std::string& progression2, const std::string& progression3,
                                       int score);
    virtual void LogGAResourcessEvent(ResourceFlowType flowType, const std::string& currency, int amount,
                                      const std::string& itemType, const std::string& itemId);
    virtual void LogGABusinessEvent(const std::string& currency, int amount, const std::string& itemType,
                                    const std::string& itemId, const std::string& cartType,
                                    const std::string& receipt);
    virtual void LogGABusinessEventAndroid(const std::string& currency, int amount,
                                           const std::string& itemType, const std::string& itemId,
                                           const std::string& cartType, const std::string& receipt,
                                           const std::string& signature);
    virtual void SetGADimension1(GADimensionDef1 value);
    virtual void SetGADimension2(GADimensionDef2 value);
    virtual void SetGADimension3(GADimensionDef3 value);
    virtual void LogFiksuEvent(const std::string& eventName);
    virtual void SendView(const std::string& appScreen);
    virtual void SendEvent(const std::string& category, const std::string& action, const std::string& label);
    virtual void SendEvent(const std::string& category, const std::string& action, const std::string& label,
                           std::int64_t value, const std::string& key, const std::string& text);
    // Milliseconds in 64 bits: 1.5 seconds is passed as 1500, and an interval beyond about 24.8
    // days would no longer fit a signed 32-bit number.
    virtual void SendTiming(const std::string& category, std::int64_t intervalInMilliseconds);
    virtual void SetKey(const std::string& key, const std::string& value);
    virtual void ClearKey(const std::string& key);
    virtual void EnableAdvertisingIdCollection();
    virtual void SetDryRun(bool mode);
    virtual void CreateTransaction(const std::string& transactionId, const std::string& affiliation,
                                   float revenue, float tax, float shipping, const std::string& currencyCode);
    virtual void CreateItem(const std::string& transactionId, const std::string& name, const std::string& sku,
                            const std::string& category, float price, int quantity,
                            const std::string& currencyCode);

    // Store pages, notifications and the machine
    virtual void DisplayAppInStore(const std::string& appId) = 0;
    virtual void DisplayAppInStore(const std::string& appId, const std::string& campaignId,
                                   const std::string& affiliateId) = 0;
    // Two strings select this overload, so the second is read as a banner. A campaign has to be
    // given together with an affiliate id, in the three-string form.
    virtual void DisplayAppInStore(const std::string& appId, const std::string& banner);
    virtual void DisplayAppReviewPage(const std::string& appId);
    virtual std::string GetAppLink() = 0;
    virtual void OpenWebView(const std::string& url);
    virtual void OpenSupport();
    virtual void RequestReview();
    virtual bool CanShowRateThisApp();
    virtual void ShowRateThisApp();
    virtual void CheckThatAppsAreInstalled(const Texts& appIds);
    // Answers for one app directly; CheckThatAppsAreInstalled takes a list and returns nothing,
    // its result being the list in CheckAppsInstalledEvent.
    virtual bool AppIsInstalled(const std::string& appId);
    virtual void RegisterPush();
    virtual void SetPushNotificationAlert(bool enable);
    virtual void ChangeNotificationText(const std::string& text);
    virtual void ClearReceivedLocalNotifications();
    virtual bool IsOpenGL2Enabled();
    virtual PMDeviceType GetDeviceType();
    virtual std::string GetDeviceTypeString();
};

} // namespace PM
