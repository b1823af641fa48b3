#include "pluginmanager/api/PlatformServices.h"

#include "pluginmanager/platform/PlatformPluginManager.h"

namespace PM {

using namespace engine;

PlatformServices* PlatformServices::Running() {
    Handle<PlatformPluginManager> platform = PlatformPluginManager::Instance();
    return platform ? &platform->Services() : nullptr;
}

void PlatformServices::OpenSharePanel(const Texts&) {}

void PlatformServices::OpenSharePanel(const Texts&, const std::string&) {}

void PlatformServices::OpenSharePanel(const Texts&, Vector2) {}

void PlatformServices::OpenSharePanel(const Texts&, const std::string&, Vector2) {}

void PlatformServices::OpenSharePanel(const std::string&, Picture, const std::string&) {}

void PlatformServices::OpenSharePanel(const Texts&, Picture, const std::string&) {}

void PlatformServices::OpenShareWithGif(const Texts&, const std::string&) {}

void PlatformServices::OpenShareWithGif(const Texts&, const std::string&, Vector2) {}

void PlatformServices::ShowMailComposer(const std::string&, const std::string&, const std::string&) {}

bool PlatformServices::IsWhatsAppAvailable() {
    return false;
}

void PlatformServices::SendWhatsAppMessage(const std::string&) {}

void PlatformServices::FacebookLogin() {}

void PlatformServices::FacebookLogin(const Texts&) {}

void PlatformServices::FacebookLogout() {}

bool PlatformServices::IsFacebookInitialized() {
    return false;
}

bool PlatformServices::IsFacebookLoggedIn() {
    return false;
}

std::string PlatformServices::FacebookUserId() {
    return "";
}

std::string PlatformServices::FacebookAccessToken() {
    return "";
}

void PlatformServices::GetFacebookUserName() {}

void PlatformServices::FacebookInvite(const std::string&, const std::string&, const std::string&) {}

void PlatformServices::FacebookInvite(const std::string&, const std::string&, const std::string&,
                                      const Texts&) {}

void PlatformServices::FacebookShare(const std::string&, const std::string&, const std::string&,
                                     const std::string&) {}

void PlatformServices::FacebookShareWithTexture(const std::string&, const std::string&, Picture,
                                                const std::string&) {}

void PlatformServices::FacebookShareForMacOS(const std::string&, const std::string&) {}

void PlatformServices::FacebookShareForMacOS(const std::string&, const std::string&, const std::string&,
                                             const std::string&, const std::string&) {}

void PlatformServices::FacebookGraphRequest(const std::string&, HttpMethod, const ValueMap&,
                                            CompletionHandler) {}

void PlatformServices::FacebookGraphRequest(const std::string&, HttpMethod, CompletionHandler) {}

void PlatformServices::FacebookGraphRequest(const std::string&, CompletionHandler) {}

void PlatformServices::FacebookAppRequest(const std::string&, const Texts&, const std::string&,
                                          const std::string&, const Texts&, int, CompletionHandler) {}

void PlatformServices::FacebookLike() {}

void PlatformServices::FacebookLike(const std::string&) {}

void PlatformServices::FacebookLike(PMFBSite) {}

bool PlatformServices::CopyToClipboard(const std::string&) {
    return false;
}

std::string PlatformServices::PasteFromClipboard() {
    return "";
}

void PlatformServices::GameCenterLogIn() {}

void PlatformServices::GameCenterLogOut() {}

bool PlatformServices::GameCenterIsSignedIn() {
    return false;
}

std::string PlatformServices::GetGameCenterPlayerName() {
    return "";
}

void PlatformServices::FetchGameCenterVerificationSignature() {}

void PlatformServices::ShowLeaderboard(const std::string&, LeaderboardTimeScope) {}

void PlatformServices::ShowLeaderboards(LeaderboardTimeScope) {}

void PlatformServices::ReportScore(int, const std::string&) {}

void PlatformServices::GetWorldRank(const std::string&) {}

void PlatformServices::GetLeaderboardBestScore(const std::string&, LeaderboardTimeScope) {}

void PlatformServices::ShowAchievements() {}

bool PlatformServices::IsAchievementReached(const std::string&) {
    return false;
}

void PlatformServices::ReportAchievement(const std::string&, float) {}

void PlatformServices::ReportAchievementStep(const std::string&, int) {}

void PlatformServices::ResetAchievements() {}

void PlatformServices::CheckCloudSaves() {}

void PlatformServices::ShowSelectUI() {}

void PlatformServices::SaveGame(const std::string&, const Bytes&) {}

void PlatformServices::SaveGame(const std::string&, const Bytes&, const Bytes&) {}

void PlatformServices::DeleteGame(const std::string&) {}

void PlatformServices::LoadGameData(const std::string&) {}

void PlatformServices::LogEvent(const std::string&, const TextMap&) {}

void PlatformServices::LogGAEvent(const Texts&) {}

void PlatformServices::LogGAEvent(const Texts&, float) {}

void PlatformServices::LogGAProgressionEvent(ProgressionStatus, const std::string&, const std::string&,
                                             const std::string&) {}

void PlatformServices::LogGAProgressionEvent(ProgressionStatus, const std::string&, const std::string&,
                                             const std::string&, int) {}

void PlatformServices::LogGAResourcessEvent(ResourceFlowType, const std::string&, int, const std::string&,
                                            const std::string&) {}

void PlatformServices::LogGABusinessEvent(const std::string&, int, const std::string&, const std::string&,
                                          const std::string&, const std::string&) {}

void PlatformServices::LogGABusinessEventAndroid(const std::string&, int, const std::string&,
                                                 const std::string&, const std::string&, const std::string&,
                                                 const std::string&) {}

void PlatformServices::SetGADimension1(GADimensionDef1) {}

void PlatformServices::SetGADimension2(GADimensionDef2) {}

void PlatformServices::SetGADimension3(GADimensionDef3) {}

void PlatformServices::LogFiksuEvent(const std::string&) {}

void PlatformServices::SendView(const std::string&) {}

void PlatformServices::SendEvent(const std::string&, const std::string&, const std::string&) {}

void PlatformServices::SendEvent(const std::string&, const std::string&, const std::string&, std::int64_t,
                                 const std::string&, const std::string&) {}

void PlatformServices::SendTiming(const std::string&, std::int64_t) {}

void PlatformServices::SetKey(const std::string&, const std::string&) {}

void PlatformServices::ClearKey(const std::string&) {}

void PlatformServices::EnableAdvertisingIdCollection() {}

void PlatformServices::SetDryRun(bool) {}

void PlatformServices::CreateTransaction(const std::string&, const std::string&, float, float, float,
                                         const std::string&) {}

void PlatformServices::CreateItem(const std::string&, const std::string&, const std::string&,
                                  const std::string&, float, int, const std::string&) {}

void PlatformServices::DisplayAppInStore(const std::string&) {}

void PlatformServices::DisplayAppInStore(const std::string&, const std::string&, const std::string&) {}

void PlatformServices::DisplayAppInStore(const std::string&, const std::string&) {}

void PlatformServices::DisplayAppReviewPage(const std::string&) {}

std::string PlatformServices::GetAppLink() {
    return "";
}

void PlatformServices::OpenWebView(const std::string&) {}

void PlatformServices::OpenSupport() {}

void PlatformServices::RequestReview() {}

bool PlatformServices::CanShowRateThisApp() {
    return false;
}

void PlatformServices::ShowRateThisApp() {}

void PlatformServices::CheckThatAppsAreInstalled(const Texts&) {}

bool PlatformServices::AppIsInstalled(const std::string&) {
    return false;
}

void PlatformServices::RegisterPush() {}

void PlatformServices::SetPushNotificationAlert(bool) {}

void PlatformServices::ChangeNotificationText(const std::string&) {}

void PlatformServices::ClearReceivedLocalNotifications() {}

bool PlatformServices::IsOpenGL2Enabled() {
    return false;
}

PMDeviceType PlatformServices::GetDeviceType() {
    return PMDeviceType::Unknown;
}

std::string PlatformServices::GetDeviceTypeString() {
    return "";
}

} // namespace PM
