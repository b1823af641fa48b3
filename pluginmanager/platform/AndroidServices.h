/*
 * Declares the device side of PlatformServices: game code holds the base interface, and virtual
 * dispatch brings each call here. The one data member is a reference to the platform manager, so
 * this class holds no service state of its own. Queries such as IsFacebookLoggedIn answer at once
 * through their return value. Many requests return void, so a caller cannot learn their outcome
 * from the call itself. The two private checks are const and concern leaderboards.
 */
#pragma once

#include "engine/scene/Routine.h"
#include "pluginmanager/api/PlatformServices.h"

namespace PM {

// A forward declaration is enough because this header only stores a reference. Code that uses
// members of the manager through it needs the full header.
class AndroidPluginManager;

// The services of a device, through the partners that the platform manager has started.
class AndroidServices : public PlatformServices {
public:
    // The reference cannot be null or be pointed at another manager later, so the manager must
    // outlive this object.
    explicit AndroidServices(AndroidPluginManager& platform) : platform(platform) {}

    // Sharing and the social network
    using PlatformServices::OpenSharePanel;
    // The using line above keeps base overloads that are not overridden here callable. Without it,
    // the overrides below would hide them by name.
    void OpenSharePanel(const Texts& items) override;
    void OpenSharePanel(const Texts& items, const std::string& mailTitle) override;
    // The type of the second argument selects the overload: a string is the mail title, a Vector2
    // is the position.
    void OpenSharePanel(const Texts& items, engine::Vector2 position) override;
    void OpenSharePanel(const Texts& items, const std::string& mailTitle, engine::Vector2 position) override;
    void OpenSharePanel(const std::string& message, Picture picture, const std::string& mailTitle) override;
    bool IsWhatsAppAvailable() override;
    void SendWhatsAppMessage(const std::string& message) override;
    void FacebookLogin() override;
    void FacebookLogin(const Texts& permissions) override;
    void FacebookLogout() override;
    bool IsFacebookInitialized() override;
    bool IsFacebookLoggedIn() override;
    std::string FacebookUserId() override;
    std::string FacebookAccessToken() override;
    // Returns void, so unlike FacebookUserId the name cannot be read from the call.
    void GetFacebookUserName() override;
    void FacebookInvite(const std::string& subject, const std::string& message,
                        const std::string& link) override;
    void FacebookInvite(const std::string& subject, const std::string& message, const std::string& link,
                        const Texts& toUsers) override;
    void FacebookShare(const std::string& subject, const std::string& link, const std::string& picture,
                       const std::string& message) override;
    // The outcome can only reach the caller through the completed handler, since nothing is
    // returned.
    void FacebookGraphRequest(const std::string& path, HttpMethod method, const ValueMap& parameters,
                              CompletionHandler completed) override;
    void FacebookAppRequest(const std::string& message, const Texts& to, const std::string& data,
                            const std::string& title, const Texts& excludeIds, int maxRecipients,
                            CompletionHandler completed) override;

    // Game services, saved games and statistics
    void GameCenterLogIn() override;
    void GameCenterLogOut() override;
    bool GameCenterIsSignedIn() override;
    bool IsSocialGamingSignedIn() override;
    std::string GetGameCenterPlayerName() override;
    void ShowLeaderboard(const std::string& leaderboardId, LeaderboardTimeScope timeScope) override;
    void ShowLeaderboards(LeaderboardTimeScope timeScope) override;
    void ReportScore(int score, const std::string& leaderboardId) override;
    // No rank is returned here. The editor counterpart answers the same call by raising
    // GetWorldRankSuccessfulEvent, so callers should listen instead of expecting a value.
    void GetWorldRank(const std::string& leaderboardId) override;
    void GetLeaderboardBestScore(const std::string& leaderboardId, LeaderboardTimeScope timeScope) override;
    void ShowAchievements() override;
    bool IsAchievementReached(const std::string& achievementId) override; // never known here
    void ReportAchievement(const std::string& achievementId, float percent) override;
    void ReportAchievementStep(const std::string& achievementId, int step) override;
    void ResetAchievements() override;
    void CheckCloudSaves() override;
    void ShowSelectUI() override;
    void SaveGame(const std::string& fileName, const engine::Bytes& data) override;
    void SaveGame(const std::string& fileName, const engine::Bytes& data,
                  const engine::Bytes& picture) override;
    void DeleteGame(const std::string& fileName) override;
    void LoadGameData(const std::string& fileName) override;
    void LogEvent(const std::string& eventName, const TextMap& parameters) override;
    void LogGAEvent(const Texts& parameters) override;
    void LogGAEvent(const Texts& parameters, float value) override;
    void LogGAProgressionEvent(ProgressionStatus status, const std::string& progression1,
                               const std::string& progression2, const std::string& progression3) override;
    // A separate overload carries the score, so a score of 0 remains distinct from an event
    // without a score.
    void LogGAProgressionEvent(ProgressionStatus status, const std::string& progression1,
                               const std::string& progression2, const std::string& progression3,
                               int score) override;
    void LogGAResourcessEvent(ResourceFlowType flowType, const std::string& currency, int amount,
                              const std::string& itemType, const std::string& itemId) override;
    void LogGABusinessEventAndroid(const std::string& currency, int amount, const std::string& itemType,
                                   const std::string& itemId, const std::string& cartType,
                                   const std::string& receipt, const std::string& signature) override;
    void SetGADimension1(GADimensionDef1 value) override;
    void SetGADimension2(GADimensionDef2 value) override;
    void SetGADimension3(GADimensionDef3 value) override;

    // Store pages and the machine
    void DisplayAppInStore(const std::string& appId) override;
    // With three strings the second is the campaign, but with two it is the banner. Dropping the
    // affiliate from a call therefore still compiles and changes what the second argument means.
    void DisplayAppInStore(const std::string& appId, const std::string& campaignId,
                           const std::string& affiliateId) override;
    void DisplayAppInStore(const std::string& appId, const std::string& banner) override;
    void DisplayAppReviewPage(const std::string& appId) override;
    std::string GetAppLink() override;
    void OpenWebView(const std::string& url) override;
    // Gives no answer by return value, whereas AppIsInstalled below answers for a single app at
    // once.
    void CheckThatAppsAreInstalled(const Texts& appIds) override;
    bool AppIsInstalled(const std::string& appId) override;
    void SetPushNotificationAlert(bool enable) override;
    bool IsOpenGL2Enabled() override;
    PMDeviceType GetDeviceType() override;
    std::string GetDeviceTypeString() override;

private:
    bool IsShowingLeaderboardPossible() const;
    bool MakeRoomForLeaderboard() const; // false when something covers the game

    // A const method may still call methods of the manager that change it, because constness does
    // not pass through a reference.
    AndroidPluginManager& platform;
};

} // namespace PM
