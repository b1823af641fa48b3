/*
 * Finds the services of the current manager and supplies their common behaviour. Many bodies stand
 * for a feature that the platform lacks: they ignore their arguments, usually write a log line,
 * and return a harmless value where one is needed, so game code can call them without asking about
 * the platform first. Others do real work with general means: mail, web and support pages are
 * opened as addresses through Apps, the clipboard goes through PMNativeUtils, and likes go through
 * FacebookProvider. Store and review calls fall back step by step to DisplayAppInStore with just
 * the app id. The rating calls go through PluginManager for their parameters and state.
 */
#include "pluginmanager/api/PlatformServices.h"

#include "engine/base/Log.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/PMNativeUtils.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/services/FacebookProvider.h"

namespace PM {

using namespace engine;

namespace {

// For the parts of a mail's address, with lower-case digits.
std::string EscapeURL(std::string_view text) {
    // These characters are printable but have a meaning in an address or are not allowed there, so
    // they are escaped too. The percent sign must be among them, or text such as "%20" would be
    // read back as a space.
    constexpr std::string_view special = " @&;:<>=?\"'/\\!#%+$,{}|^[]`", digits = "0123456789abcdef";
    std::string escaped;
    for (char letter : text) {
        // A plain char can be negative for bytes above 127, which would spoil the range test and
        // the two indexes into digits.
        auto byte = static_cast<unsigned char>(letter);
        // Works byte by byte, so a UTF-8 letter becomes several escapes: the bytes C3 A9 give
        // "%c3%a9". A line break is 10, below 32, and gives "%0a"; a space is in range but
        // special, and 32 / 16 = 2 with remainder 0 gives "%20". Letters, digits and marks such as
        // "-" or "~" stay as they are.
        if (byte >= 32 && byte <= 126 && special.find(letter) == special.npos)
            escaped += letter;
        else
            escaped += {'%', digits[byte / 16], digits[byte % 16]};
    }
    return escaped;
}

} // namespace

// Returns null without a manager, so callers test the result. The pointer doesn't own anything and
// keeps nothing alive; it is meant to be used at once and fetched again for the next call, not
// stored.
PlatformServices* PlatformServices::Running() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return platform ? &platform->Services() : nullptr;
}

// The share calls without a platform panel open nothing and report nothing back. Their parameters
// have no names because they are not used.
void PlatformServices::OpenSharePanel(const Texts&) {
    PMLogger::Warning("METHOD ShowSharePanel IS NOT IMPLEMENTED");
}

void PlatformServices::OpenSharePanel(const Texts&, const std::string&) {
    PMLogger::Warning("METHOD ShowSharePanel IS NOT IMPLEMENTED");
}

void PlatformServices::OpenSharePanel(const Texts&, Vector2) {
    PMLogger::Warning("METHOD ShowSharePanel IS NOT IMPLEMENTED");
}

void PlatformServices::OpenSharePanel(const Texts&, const std::string&, Vector2) {
    PMLogger::Warning("METHOD ShowSharePanel IS NOT IMPLEMENTED");
}

// The picture is ignored as well, so the player sees no panel.
void PlatformServices::OpenSharePanel(const std::string&, Picture, const std::string&) {
    PMLogger::Warning("METHOD ShowSharePanel IN NOT IMPLEMENTED");
}

void PlatformServices::OpenSharePanel(const Texts&, Picture, const std::string&) {
    PMLogger::Warning("METHOD ShowSharePanel IN NOT IMPLEMENTED");
}

// Does nothing but log; the GIF is not opened or checked.
void PlatformServices::OpenShareWithGif(const Texts&, const std::string&) {
    PMLogger::Warning("METHOD OpenShareWithGif IS NOT IMPLEMENTED");
}

void PlatformServices::OpenShareWithGif(const Texts&, const std::string&, Vector2) {
    PMLogger::Warning("METHOD OpenShareWithGif IS NOT IMPLEMENTED");
}

// Builds a mailto address and hands it to the system, so the player's own mail program writes and
// sends the message. There is no result: the game doesn't learn whether the mail was sent.
void PlatformServices::ShowMailComposer(const std::string& recipient, const std::string& subject,
                                        const std::string& message) {
    PMLogger::Info([&] { return "PlatformPluginManager : ShowMailComposer - send to: " + recipient; });
    // Subject and message are escaped because an "&" in them would start a new field: "A&B"
    // becomes "A%26B". The recipient goes in as given, so it must already be in a form that a
    // mailto address accepts.
    Device::Get<Apps>().OpenAddress("mailto:" + recipient + "?subject=" + EscapeURL(subject) +
                                    "&body=" + EscapeURL(message));
}

// False tells callers not to offer the message button, which fits SendWhatsAppMessage doing
// nothing below.
bool PlatformServices::IsWhatsAppAvailable() {
    PMLogger::Info("IsWhatsAppAvailable not implemented for this platform");
    return false;
}

void PlatformServices::SendWhatsAppMessage(const std::string&) {
    PMLogger::Info("SendWhatsAppMessage not implemented for this platform");
}

// No login starts and no event is sent from here, so a caller must not wait for one.
void PlatformServices::FacebookLogin() {
    PMLogger::Info("FacebookLogin not implemented for this platform");
}

void PlatformServices::FacebookLogin(const Texts&) {
    PMLogger::Info("FacebookLogin with permissions not implemented for this platform");
}

void PlatformServices::FacebookLogout() {
    PMLogger::Info("FacebookLogout not implemented for this platform");
}

// False here and in IsFacebookLoggedIn lets game code take its normal path for a player without
// Facebook.
bool PlatformServices::IsFacebookInitialized() {
    PMLogger::Info("FacebookGraphRequest not implemented for this platform");
    return false;
}

bool PlatformServices::IsFacebookLoggedIn() {
    PMLogger::Info("FacebookGraphRequest not implemented for this platform");
    return false;
}

// The empty string means that there is no user, in step with IsFacebookLoggedIn being false.
std::string PlatformServices::FacebookUserId() {
    PMLogger::Info("FacebookGraphRequest not implemented for this platform");
    return "";
}

// Empty for the same reason as the user id; test for that before using the token in a request.
std::string PlatformServices::FacebookAccessToken() {
    PMLogger::Info("FacebookAccessToken not implemented for this platform");
    return "";
}

// Returns void and sends nothing, so the name never arrives by this route.
void PlatformServices::GetFacebookUserName() {
    PMLogger::Info("FacebookGraphRequest not implemented for this platform");
}

// The invitation is not shown, and the caller gets no sign of it except the log line.
void PlatformServices::FacebookInvite(const std::string&, const std::string&, const std::string&) {
    PMLogger::Info("FacebookInvite not implemented for this platform");
}

void PlatformServices::FacebookInvite(const std::string&, const std::string&, const std::string&,
                                      const Texts&) {
    PMLogger::Info("FacebookInvite not implemented for this platform");
}

void PlatformServices::FacebookShare(const std::string&, const std::string&, const std::string&,
                                     const std::string&) {
    PMLogger::Info("FacebookShare not implemented for this platform");
}

// The picture is neither changed nor kept.
void PlatformServices::FacebookShareWithTexture(const std::string&, const std::string&, Picture,
                                                const std::string&) {
    PMLogger::Info("FacebookShareWithTexture not implemented for this platform");
}

void PlatformServices::FacebookShareForMacOS(const std::string&, const std::string&) {
    PMLogger::Info("FacebookShare not implemented for this platform");
}

void PlatformServices::FacebookShareForMacOS(const std::string&, const std::string&, const std::string&,
                                             const std::string&, const std::string&) {
    PMLogger::Info("FacebookShare not implemented for this platform");
}

// The handler is not called, not even with an error. Code that goes on only inside the handler
// would stop here, so check IsFacebookLoggedIn before the request.
void PlatformServices::FacebookGraphRequest(const std::string&, HttpMethod, const ValueMap&,
                                            CompletionHandler) {
    PMLogger::Info("FacebookGraphRequest not implemented for this platform");
}

// As with FacebookGraphRequest, the completion handler is dropped without being called.
void PlatformServices::FacebookAppRequest(const std::string&, const Texts&, const std::string&,
                                          const std::string&, const Texts&, int, CompletionHandler) {
    PMLogger::Info("FacebookGraphRequest not implemented for this platform");
}

// Likes are passed on to FacebookProvider in all three forms, and don't depend on the login calls
// above.
void PlatformServices::FacebookLike() {
    FacebookProvider::FacebookLike();
}

void PlatformServices::FacebookLike(const std::string& pageUrl) {
    FacebookProvider::FacebookLike(pageUrl);
}

void PlatformServices::FacebookLike(PMFBSite site) {
    FacebookProvider::FacebookLike(site);
}

// True means that the text was handed over; the result is fixed and doesn't depend on what
// PMNativeUtils did.
bool PlatformServices::CopyToClipboard(const std::string& text) {
    PMNativeUtils::CopyToClipboard(text);
    return true;
}

std::string PlatformServices::PasteFromClipboard() {
    return PMNativeUtils::PasteFromClipboard();
}

// Nothing starts here, and GameCenterIsSignedIn doesn't change because of it.
void PlatformServices::GameCenterLogIn() {
    PMLogger::Info("GameCenterLogIn Not implemented on current platform");
}

void PlatformServices::GameCenterLogOut() {
    PMLogger::Info("GameCenterLogOut Not implemented on current platform");
}

// Answers true although no login takes place, so code that waits for a sign-in can go on.
// GameServicesApi gives false when there is no manager at all, so the two cases look different to
// the game.
bool PlatformServices::GameCenterIsSignedIn() {
    PMLogger::Info("GameCenterIsSignedIn Not implemented on current platform");
    return true;
}

// No signature is fetched and no event follows.
void PlatformServices::FetchGameCenterVerificationSignature() {
    PMLogger::Info("FetchGameCenterVerificationSignature Not implemented on current platform");
}

// No score is sent back, so the caller has to manage with its own best score.
void PlatformServices::GetLeaderboardBestScore(const std::string&, LeaderboardTimeScope) {
    PMLogger::Info("GetLeaderboardBestScore is not implemented for thisplatform");
}

// The step is dropped and not turned into a percent for ReportAchievement.
void PlatformServices::ReportAchievementStep(const std::string&, int) {
    PMLogger::Warning("ReportAchievementStep is not implemented for this platform");
}

void PlatformServices::CheckCloudSaves() {
    PMLogger::Info("CheckCloudSaves not implemented for this platform");
}

void PlatformServices::ShowSelectUI() {
    PMLogger::Info("ShowSelectUI not implemented for this platform");
}

// Nothing is written, so the game must not treat the return from this call as proof of a save.
// Local progress has to be kept by other means.
void PlatformServices::SaveGame(const std::string&, const Bytes&) {
    PMLogger::Info("SaveGame not implemented for this platform");
}

void PlatformServices::SaveGame(const std::string&, const Bytes&, const Bytes&) {
    PMLogger::Info("SaveGame not implemented for this platform");
}

void PlatformServices::DeleteGame(const std::string&) {
    PMLogger::Info("DaleteGame not implemented for this platform");
}

// No data and no failure event come from here, so loading must not be the only way into the game.
void PlatformServices::LoadGameData(const std::string&) {
    PMLogger::Info("LoadGameData not implemented for this platform");
}

// The event and its parameters are dropped. The statistics calls that follow do the same, so a
// platform without them loses the data but keeps running.
void PlatformServices::LogEvent(const std::string&, const TextMap&) {
    PMLogger::Warning("METHOD LogEvent IS NOT IMPLEMENTED ON THIS PLATFORM");
}

void PlatformServices::LogGAEvent(const Texts&) {
    PMLogger::Warning("Method LogGAEvent IS NOT IMPLEMENTED ON THIS PLATFORM");
}

void PlatformServices::LogGAEvent(const Texts&, float) {
    PMLogger::Warning("Method LogGAEvent IS NOT IMPLEMENTED ON THIS PLATFORM");
}

void PlatformServices::LogGAProgressionEvent(ProgressionStatus, const std::string&, const std::string&,
                                             const std::string&) {
    PMLogger::Warning("Method LogGAProgressionEvent IS NOT IMPLEMENTED ON THIS PLATFORM");
}

// The score is ignored together with the names; this form doesn't fall back to the one without a
// score.
void PlatformServices::LogGAProgressionEvent(ProgressionStatus, const std::string&, const std::string&,
                                             const std::string&, int) {
    PMLogger::Warning("Method LogGAProgressionEvent IS NOT IMPLEMENTED ON THIS PLATFORM");
}

void PlatformServices::LogGAResourcessEvent(ResourceFlowType, const std::string&, int, const std::string&,
                                            const std::string&) {
    PMLogger::Warning("Method LogGAResourcessEvent IS NOT IMPLEMENTED ON THIS PLATFORM");
}

void PlatformServices::LogGABusinessEvent(const std::string&, int, const std::string&, const std::string&,
                                          const std::string&, const std::string&) {
    PMLogger::Warning("Method LogGABusinessEvent IS NOT IMPLEMENTED ON THIS PLATFORM");
}

// The receipt and the signature are neither checked nor stored.
void PlatformServices::LogGABusinessEventAndroid(const std::string&, int, const std::string&,
                                                 const std::string&, const std::string&, const std::string&,
                                                 const std::string&) {
    PMLogger::Warning("Method LogGABusinessEvent IS NOT IMPLEMENTED ON THIS PLATFORM");
}

// The dimension is not kept, so it can't be added to later events. The same holds for the other
// two.
void PlatformServices::SetGADimension1(GADimensionDef1) {
    PMLogger::Warning("Method SetGADimension1 IS NOT IMPLEMENTED ON THIS PLATFORM");
}

void PlatformServices::SetGADimension2(GADimensionDef2) {
    PMLogger::Warning("Method SetGADimension2 IS NOT IMPLEMENTED ON THIS PLATFORM");
}

void PlatformServices::SetGADimension3(GADimensionDef3) {
    PMLogger::Warning("Method SetGADimension3 IS NOT IMPLEMENTED ON THIS PLATFORM");
}

void PlatformServices::LogFiksuEvent(const std::string&) {
    PMLogger::Warning("Method LogFiksuEvent IS NOT IMPLEMENTED ON THIS PLATFORM");
}

// From here to CreateItem the calls for views, timings and purchases only write a log line and may
// be left in game code without effect.
void PlatformServices::SendView(const std::string&) {
    PMLogger::Info("SendView not implemented for this platform");
}

void PlatformServices::SendEvent(const std::string&, const std::string&, const std::string&) {
    PMLogger::Info("SendEvent not implemented for this platform");
}

void PlatformServices::SendEvent(const std::string&, const std::string&, const std::string&, std::int64_t,
                                 const std::string&, const std::string&) {
    PMLogger::Info("SendEvent not implemented for this platform");
}

void PlatformServices::SendTiming(const std::string&, std::int64_t) {
    PMLogger::Info("SendTiming not implemented for this platform");
}

void PlatformServices::SetKey(const std::string&, const std::string&) {
    PMLogger::Info("SetKey not implemented for this platform");
}

void PlatformServices::ClearKey(const std::string&) {
    PMLogger::Info("ClearKey not implemented for this platform");
}

void PlatformServices::EnableAdvertisingIdCollection() {
    PMLogger::Info("EnableAdvertisingIdCollection not implemented for this platform");
}

void PlatformServices::SetDryRun(bool) {
    PMLogger::Info("SetDryRun not implemented for this platform");
}

// No transaction is recorded, so an item created later with the same id has nothing to join.
void PlatformServices::CreateTransaction(const std::string&, const std::string&, float, float, float,
                                         const std::string&) {
    PMLogger::Info("CreateTransaction not implemented for this platform");
}

void PlatformServices::CreateItem(const std::string&, const std::string&, const std::string&,
                                  const std::string&, float, int, const std::string&) {
    PMLogger::Info("CreateItem not implemented for this platform");
}

// The banner is dropped after a log line, and the player still gets to the store.
void PlatformServices::DisplayAppInStore(const std::string& appId, const std::string&) {
    PMLogger::Info(
        "Displaying Store with banner is not implemented for this platformPluginManager will show Dtore "
        "without banner");
    // The call with one argument picks the other overload, so this doesn't call itself.
    DisplayAppInStore(appId);
}

// There is no separate page for reviews here: the player lands on the app's ordinary store page.
void PlatformServices::DisplayAppReviewPage(const std::string& appId) {
    PMLogger::Info("PlatformPluginManager : DisplayAppReviewPage");
    DisplayAppInStore(appId);
}

// Opens the address through Apps, the same way as mail and support, and not in a view inside the
// game. The address is passed on unchanged, so it must be complete and already escaped.
void PlatformServices::OpenWebView(const std::string& url) {
    Device::Get<Apps>().OpenAddress(url);
}

// The page is set by a parameter, so it can differ between games without a change in code.
void PlatformServices::OpenSupport() {
    std::string page = PluginManager::GetParameter("PM_SUPPORT_URL");
    // Leaves before OpenAddress, so an empty address is never passed to the system; the player
    // then sees nothing and just the log tells why.
    if (page.empty()) return LogInfo("There is no page for support: PM_SUPPORT_URL is empty");
    Device::Get<Apps>().OpenAddress(page);
}

void PlatformServices::RequestReview() {
    PMLogger::Info("RequestReview not implemented on that platform");
}

// Needs three things at once: a ready manager, no switch-off by the remote parameter, and no
// running review.
bool PlatformServices::CanShowRateThisApp() {
    // The comparison is exact, so "true" or "1" doesn't switch the question off, and neither does
    // an empty value. The parameter is read even when the manager is not ready yet.
    bool isDisabled = PluginManager::GetRemoteParameter("PM_RATE_ME_DISABLE") == "TRUE";
    // The tests run from left to right, so IsInReview is asked only of a ready manager whose
    // rating question is not disabled.
    return PluginManager::IsPluginManagerReady() && !isDisabled && !PluginManager::IsInReview();
}

// Doesn't ask CanShowRateThisApp itself, so the caller must do that first. It goes through
// PluginManager with the app id from the local parameters, where "appId" has to be set for the
// right page to open.
void PlatformServices::ShowRateThisApp() {
    PluginManager::DisplayAppReviewPage(PluginManager::GetLocalParameter("appId"));
}

// The list is not looked at and no event is sent from here.
void PlatformServices::CheckThatAppsAreInstalled(const Texts&) {
    PMLogger::Info("CheckThatAppsAreInstalled");
}

// False means "not known to be installed" here, since nothing is looked up.
bool PlatformServices::AppIsInstalled(const std::string&) {
    return false;
}

// Without registration no push will come from this call, and no event tells the game so.
void PlatformServices::RegisterPush() {
    PMLogger::Info("RegisterPush NOT IMPLEMENTED ON THIS PLATFORM");
}

void PlatformServices::SetPushNotificationAlert(bool) {
    PMLogger::Info("SetPushNotificationAlert not implemented for this platform");
}

// Silent on purpose of the call's small effect: the text is ignored without even a log line, as is
// the clearing of received notifications below.
void PlatformServices::ChangeNotificationText(const std::string&) {}

void PlatformServices::ClearReceivedLocalNotifications() {}

// Assumes that the graphics support is there, so callers keep their normal path; nothing is
// measured.
bool PlatformServices::IsOpenGL2Enabled() {
    PMLogger::Warning("METHOD IsOpenGL2Enabled IS NOT IMPLEMENTED");
    return true;
}

// Callers that switch on the type need a branch for Unknown.
PMDeviceType PlatformServices::GetDeviceType() {
    PMLogger::Warning("METHOD GetDeviceType IS NOT IMPLEMENTED");
    return PMDeviceType::Unknown;
}

// The text matches PMDeviceType::Unknown from GetDeviceType, so the two answers agree.
std::string PlatformServices::GetDeviceTypeString() {
    PMLogger::Warning("METHOD GetDeviceTypeString IS NOT IMPLEMENTED");
    return "Unknown";
}

} // namespace PM
