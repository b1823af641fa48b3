/*
 * Carries out the game's requests for sharing, Facebook, game services, analytics and the store by
 * handing them to the provider or native helper in charge. The providers belong to the platform
 * manager and are read from it at each call, so most of the code here is a choice of target and a
 * decision about what happens without one. Screens of the game services first pass a check that
 * nothing else is showing. Many results come back later as events of PluginManager and not as
 * return values.
 */
#include "pluginmanager/platform/AndroidServices.h"

#include "engine/device/OutsideScreen.h"
#include "pluginmanager/ads/PMBannersMechanism.h"
#include "pluginmanager/ads/PMFreePointsEarning.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/OlvexAndroidNative.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMNativeUtils.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/config/PlistLocalConfig.h"
#include "pluginmanager/platform/AndroidPluginManager.h"
#include "pluginmanager/platform/InterstitialAdverts.h"
#include "pluginmanager/services/AndroidGameCenterProvider.h"
#include "pluginmanager/services/AndroidSharingProvider.h"
#include "pluginmanager/services/FacebookProvider.h"
#include "pluginmanager/services/GameAnalyticsProvider.h"

namespace PM {

using namespace engine;

namespace {

// Waits for the end of two frames, so the event comes after the request has returned, as listeners
// would expect of an answer that takes time. The list is taken by value because the routine
// outlives the call that started it; a reference to the caller's local list would dangle after the
// first wait.
Routine TellLater(Texts installed) {
    co_await EndOfFrame();
    co_await EndOfFrame();
    PluginManager::CheckAppsInstalledEvent.Raise(installed);
}

} // namespace

// Asks in a fixed order and stops at the first answer. Videos, offer walls and visible adverts
// refuse the leaderboard, and so does an open native dialog.
bool AndroidServices::IsShowingLeaderboardPossible() const {
    if (platform.freePoints->IsDisplayed()) {
        PMLogger::Info(
            "{PM} Now VIDEO AD or OFFER WALL is displayed must wait some time before this will hide");
        return false;
    }
    if (platform.interstitials->IsAdVisible()) {
        PMLogger::Info("{PM} Now Ad is displayed must wait some time before ad will hide");
        return false;
    }
    // Blocked adverts don't refuse a leaderboard. The answer is given at once, so OutsideScreen is
    // not asked in this case.
    if (platform.interstitials->AreAllAdsBlocked()) {
        PMLogger::Info("{PM} Now all ads are blocked, we must wait for unlock of ads");
        return true;
    }
    if (OutsideScreen::IsAnyOpen()) {
        PMLogger::Info(
            "{PM} Now a native dialog is displayedmust wait some time before game center will hide");
        return false;
    }
    return true;
}

// Not a mere question: on yes it also hides the banner, so call it right before opening a screen.
// On no the banner stays as it is.
bool AndroidServices::MakeRoomForLeaderboard() const {
    bool isPossible = IsShowingLeaderboardPossible();
    if (isPossible) platform.bannersMechanism->HideBannerIfShowed();
    return isPossible;
}

// Without a sharing provider, as before InitUtilityProviders has run, the request is dropped
// silently. The other overloads do the same.
void AndroidServices::OpenSharePanel(const Texts& items) {
    if (platform.sharing) platform.sharing->OpenSharePanel(items);
}

void AndroidServices::OpenSharePanel(const Texts& items, const std::string& mailTitle) {
    if (platform.sharing) platform.sharing->OpenSharePanel(items, mailTitle);
}

// The position is accepted so that callers can use the same call on each platform, but it is not
// used here, and the panel opens as without it.
void AndroidServices::OpenSharePanel(const Texts& items, Vector2) {
    if (platform.sharing) platform.sharing->OpenSharePanel(items);
}

void AndroidServices::OpenSharePanel(const Texts& items, const std::string& mailTitle, Vector2) {
    if (platform.sharing) platform.sharing->OpenSharePanel(items, mailTitle);
}

void AndroidServices::OpenSharePanel(const std::string& message, Picture picture,
                                     const std::string& mailTitle) {
    if (platform.sharing) platform.sharing->OpenSharePanel(message, picture, mailTitle);
}

// Looks for the package name on the device at each call, so an app installed in the meantime is
// found the next time.
bool AndroidServices::IsWhatsAppAvailable() {
    bool isFound = AppIsInstalled("com.whatsapp");
    PMLogger::Info(isFound ? "Application Whatsapp found on device"
                           : "Application Whatsapp NOT found on device");
    return isFound;
}

void AndroidServices::SendWhatsAppMessage(const std::string& message) {
    OlvexAndroidNative::Instance()->ShareWithWhatsApp(message);
}

// Without a Facebook provider nothing happens and no fail event is raised from here. A caller who
// waits for an event should ask IsFacebookInitialized first.
void AndroidServices::FacebookLogin() {
    if (platform.facebook) platform.facebook->FacebookLogin();
}

void AndroidServices::FacebookLogin(const Texts& permissions) {
    if (platform.facebook) platform.facebook->FacebookLogin(permissions);
}

void AndroidServices::FacebookLogout() {
    if (platform.facebook) platform.facebook->FacebookLogout();
}

// False covers two cases, no provider at all and a provider that is not initialized yet. The null
// test comes first and guards the call after it.
bool AndroidServices::IsFacebookInitialized() {
    return platform.facebook && platform.facebook->IsFacebookInitialized();
}

bool AndroidServices::IsFacebookLoggedIn() {
    return platform.facebook && platform.facebook->IsFacebookLoggedIn();
}

// An empty text is returned when there is no provider, so callers must treat it as no user and not
// as an id. FacebookAccessToken follows the same rule.
std::string AndroidServices::FacebookUserId() {
    return platform.facebook ? platform.facebook->FacebookUserId() : "";
}

std::string AndroidServices::FacebookAccessToken() {
    return platform.facebook ? platform.facebook->FacebookAccessToken() : "";
}

// Returns nothing; the name arrives later through the event that FollowSocialNetwork passes on.
void AndroidServices::GetFacebookUserName() {
    if (platform.facebook) platform.facebook->GetFBUserName();
}

void AndroidServices::FacebookInvite(const std::string& subject, const std::string& message,
                                     const std::string& link) {
    if (platform.facebook) platform.facebook->FacebookInvite(subject, message, link);
}

void AndroidServices::FacebookInvite(const std::string& subject, const std::string& message,
                                     const std::string& link, const Texts& toUsers) {
    if (platform.facebook) platform.facebook->FacebookInvite(subject, message, link, toUsers);
}

void AndroidServices::FacebookShare(const std::string& subject, const std::string& link,
                                    const std::string& picture, const std::string& message) {
    if (platform.facebook) platform.facebook->FacebookShare(subject, link, picture, message);
}

// The handler is moved into the provider, which takes it before the parameters, the other way
// round than here. Without a provider it is dropped uncalled, so the caller gets no answer.
void AndroidServices::FacebookGraphRequest(const std::string& path, HttpMethod method,
                                           const ValueMap& parameters, CompletionHandler completed) {
    if (platform.facebook)
        platform.facebook->FacebookGraphRequest(path, method, std::move(completed), parameters);
}

// The handler follows the rule of FacebookGraphRequest: it is handed over to the provider, or
// dropped uncalled if there is none.
void AndroidServices::FacebookAppRequest(const std::string& message, const Texts& to, const std::string& data,
                                         const std::string& title, const Texts& excludeIds, int maxRecipients,
                                         CompletionHandler completed) {
    if (platform.facebook)
        platform.facebook->FacebookAppRequest(message, to, data, title, excludeIds, maxRecipients,
                                              std::move(completed));
}

// Signing in, signing out and asking for the state are allowed before the provider exists; then
// the first two do nothing and the state is false.
void AndroidServices::GameCenterLogIn() {
    if (platform.gameCenter) platform.gameCenter->LogIn();
}

void AndroidServices::GameCenterLogOut() {
    if (platform.gameCenter) platform.gameCenter->LogOut();
}

bool AndroidServices::GameCenterIsSignedIn() {
    return platform.gameCenter && platform.gameCenter->IsSignedIn();
}

bool AndroidServices::IsSocialGamingSignedIn() {
    PMLogger::Info("Not implemented on Android");
    return true;
}

// From here down to LoadGameData the game services are used without a null test, so these calls
// need InitUtilityProviders to have run.
std::string AndroidServices::GetGameCenterPlayerName() {
    return platform.gameCenter->GetGameCenterPlayerName();
}

// When something else is on the screen the request is dropped, not put off, and the caller isn't
// told. The reason is in the log.
void AndroidServices::ShowLeaderboard(const std::string& leaderboardId, LeaderboardTimeScope timeScope) {
    if (MakeRoomForLeaderboard()) platform.gameCenter->ShowLeaderboard(leaderboardId, timeScope);
}

void AndroidServices::ShowLeaderboards(LeaderboardTimeScope timeScope) {
    if (MakeRoomForLeaderboard()) platform.gameCenter->ShowLeaderboards(timeScope);
}

void AndroidServices::ReportScore(int score, const std::string& leaderboardId) {
    platform.gameCenter->ReportScore(score, leaderboardId);
}

// The rank is not returned. It comes through the rank events that FollowGameServices passes on, as
// a success or a fail.
void AndroidServices::GetWorldRank(const std::string& leaderboardId) {
    platform.gameCenter->GetWorldRank(leaderboardId);
}

void AndroidServices::GetLeaderboardBestScore(const std::string& leaderboardId,
                                              LeaderboardTimeScope timeScope) {
    platform.gameCenter->GetLeaderboardBestScore(leaderboardId, timeScope);
}

// Achievements open as a screen of the game services too, so they need the same room as a
// leaderboard.
void AndroidServices::ShowAchievements() {
    if (MakeRoomForLeaderboard()) platform.gameCenter->ShowAchievements();
}

bool AndroidServices::IsAchievementReached(const std::string& achievementId) {
    platform.gameCenter->IsAchievementReached(achievementId);
    return false;
}

void AndroidServices::ReportAchievement(const std::string& achievementId, float percent) {
    platform.gameCenter->ReportAchievement(achievementId, percent);
}

void AndroidServices::ReportAchievementStep(const std::string& achievementId, int step) {
    platform.gameCenter->ReportAchievementStep(achievementId, step);
}

void AndroidServices::ResetAchievements() {
    platform.gameCenter->ResetAchievements();
}

// The answer comes as CheckCloudSuccessEvent or CheckCloudFailEvent of PluginManager; loading,
// saving, deleting and selecting have pairs of their own.
void AndroidServices::CheckCloudSaves() {
    platform.gameCenter->CheckCloudSaves();
}

void AndroidServices::ShowSelectUI() {
    platform.gameCenter->ShowSelectUI();
}

void AndroidServices::SaveGame(const std::string& fileName, const Bytes& data) {
    platform.gameCenter->SaveGame(fileName, data);
}

void AndroidServices::SaveGame(const std::string& fileName, const Bytes& data, const Bytes& picture) {
    platform.gameCenter->SaveGame(fileName, data, picture);
}

void AndroidServices::DeleteGame(const std::string& fileName) {
    platform.gameCenter->DeleteSaveGame(fileName);
}

void AndroidServices::LoadGameData(const std::string& fileName) {
    platform.gameCenter->LoadGameData(fileName);
}

// Goes to Facebook alone and is lost without a provider. The methods with GA in their names go to
// GameAnalyticsProvider and don't depend on the platform's handles.
void AndroidServices::LogEvent(const std::string& eventName, const TextMap& parameters) {
    if (platform.facebook) platform.facebook->FacebookLogEvent(eventName, parameters);
}

void AndroidServices::LogGAEvent(const Texts& parameters) {
    GameAnalyticsProvider::LogEvent(parameters);
}

void AndroidServices::LogGAEvent(const Texts& parameters, float value) {
    GameAnalyticsProvider::LogEventWithValue(parameters, value);
}

void AndroidServices::LogGAProgressionEvent(ProgressionStatus status, const std::string& progression1,
                                            const std::string& progression2,
                                            const std::string& progression3) {
    GameAnalyticsProvider::LogProgressionEvent(status, progression1, progression2, progression3);
}

// A separate overload, so that progress without a score is reported as having none and not as a
// score of 0.
void AndroidServices::LogGAProgressionEvent(ProgressionStatus status, const std::string& progression1,
                                            const std::string& progression2, const std::string& progression3,
                                            int score) {
    GameAnalyticsProvider::LogProgressionEvent(status, progression1, progression2, progression3, score);
}

void AndroidServices::LogGAResourcessEvent(ResourceFlowType flowType, const std::string& currency, int amount,
                                           const std::string& itemType, const std::string& itemId) {
    GameAnalyticsProvider::LogResourcessEvent(flowType, currency, amount, itemType, itemId);
}

// The receipt and its signature are passed on unchanged, as a signature fits just the exact text
// it was made for.
void AndroidServices::LogGABusinessEventAndroid(const std::string& currency, int amount,
                                                const std::string& itemType, const std::string& itemId,
                                                const std::string& cartType, const std::string& receipt,
                                                const std::string& signature) {
    GameAnalyticsProvider::LogBusinessEventAndroid(currency, amount, itemType, itemId, cartType, receipt,
                                                   signature);
}

void AndroidServices::SetGADimension1(GADimensionDef1 value) {
    GameAnalyticsProvider::SetDimension1(value);
}

void AndroidServices::SetGADimension2(GADimensionDef2 value) {
    GameAnalyticsProvider::SetDimension2(value);
}

void AndroidServices::SetGADimension3(GADimensionDef3 value) {
    GameAnalyticsProvider::SetDimension3(value);
}

void AndroidServices::DisplayAppInStore(const std::string& appId) {
    PMNativeUtils::DisplayAppInStore(appId);
}

// The two extra texts are ignored here, and the same store page opens as with the id alone.
void AndroidServices::DisplayAppInStore(const std::string& appId, const std::string&, const std::string&) {
    PMNativeUtils::DisplayAppInStore(appId);
}

void AndroidServices::DisplayAppInStore(const std::string& appId, const std::string&) {
    PMNativeUtils::DisplayAppInStore(appId);
    // Marks the trip to the store as the game's own doing, so OnPaused doesn't report the return
    // as coming back from the background.
    platform.BlockBackFromBackground();
}

// Uses the overload with the id alone, so it opens the same page as DisplayAppInStore.
void AndroidServices::DisplayAppReviewPage(const std::string& appId) {
    DisplayAppInStore(appId);
}

// A link with the market scheme is opened by the store app on Android and not as a web page. The
// id comes from the local config, which must have been parsed before.
std::string AndroidServices::GetAppLink() {
    return "market://details?id=" + PlistLocalConfig::Instance().AppId();
}

void AndroidServices::OpenWebView(const std::string& url) {
    PMLogger::Info("WebVewPlugin OPEN WebVew");
    OlvexAndroidNative::Instance()->LoadURL(url);
}

// Answers through CheckAppsInstalledEvent in either case, but at different times, so listeners
// must be added before the call.
void AndroidServices::CheckThatAppsAreInstalled(const Texts& appIds) {
    PMLogger::Info("{PM}  CheckThatAppsAreInstalled for ANDROID");
    // Offline the event is raised at once, inside this call, with an empty list. A listener can't
    // tell this from a device with none of the apps.
    if (!Surroundings::IsOnline()) return PluginManager::CheckAppsInstalledEvent.Raise({});
    Texts installed;
    // The result keeps the order of the request, and an id asked for twice appears twice.
    std::ranges::copy_if(appIds, std::back_inserter(installed),
                         [this](const std::string& id) { return AppIsInstalled(id); });
    platform.Start(TellLater(installed));
}

// The one place where this class looks for an app, shared by IsWhatsAppAvailable and
// CheckThatAppsAreInstalled.
bool AndroidServices::AppIsInstalled(const std::string& appId) {
    return PMNativeUtils::HasAppInstalledById(appId);
}

void AndroidServices::SetPushNotificationAlert(bool) {
    PMLogger::Info("SetPushNotificationAlert - Not implemented on android");
}

// Asked of the native helper at each call, like the device type below; nothing is cached here.
bool AndroidServices::IsOpenGL2Enabled() {
    return PMNativeUtils::IsOpenGL2Enabled();
}

PMDeviceType AndroidServices::GetDeviceType() {
    return PMNativeUtils::GetDeviceType();
}

std::string AndroidServices::GetDeviceTypeString() {
    return PMNativeUtils::GetDeviceTypeString();
}

} // namespace PM
