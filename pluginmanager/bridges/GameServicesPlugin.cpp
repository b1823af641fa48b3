/*
 * Connects the game's sign-in, achievement and leaderboard calls with PluginManager. Login results
 * come back as events, which Initialize has to connect before the first LogIn. The player's id and
 * the server codes take another way: they are read from the device's services directly, not
 * through PluginManager.
 */
#include "pluginmanager/bridges/GameServicesPlugin.h"

#include "engine/device/Device.h"
#include "engine/device/SocialPlatform.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/partners/GameServices.h"

namespace PM::CoreModule {

using namespace engine;

void GameServicesPlugin::Initialize() {
    Relay(PluginManager::LoggedOutGC, LoggedOut);
    Relay(PluginManager::LoginInGCSuccessfulEvent, LoginSuccess);
    Relay(PluginManager::LoginInGCFailEvent, LoginFail);
}

bool GameServicesPlugin::IsAvailable() const {
    // Tells whether the function is switched on, not whether somebody is signed in.
    return PluginManager::IsFunctionalityEnable(PMFunctionality::GameCenter);
}

bool GameServicesPlugin::IsLoggedIn() const {
    return PluginManager::GameCenterIsSignedIn();
}

void GameServicesPlugin::LogIn() {
    PluginManager::GameCenterLogIn();
}

void GameServicesPlugin::LogOut() {
    PluginManager::GameCenterLogOut();
}

std::string GameServicesPlugin::GetPlayerName() const {
    return PluginManager::GetGameCenterPlayerName();
}

std::string GameServicesPlugin::GetPlayerUniqueId() const {
    return Device::Get<SocialPlatform>().PlayerId();
}

std::string GameServicesPlugin::GetGooglePlayGamesServerAuthCode() const {
    // Gives the code the service holds now. A fresh one has to be requested with the method below.
    return Device::Get<partners::GameServices>().ServerCode();
}

void GameServicesPlugin::GetAnotherGooglePlayGamesServerAuthCode(bool reAuthenticateIfNeeded,
                                                                 CodeCallback callback) {
    Device::Get<partners::GameServices>()
        .NewServerCode(reAuthenticateIfNeeded)
        .Then([callback](const Answer<std::string>& code) {
            // A failed request gives empty text, so the receiver must test for that before using
            // the code. A caller may also pass no callback.
            if (callback) callback(code.Succeeded() ? code.Value() : "");
        });
}

void GameServicesPlugin::ShowAchievements() {
    PluginManager::ShowAchievements();
}

bool GameServicesPlugin::IsAchievementCompleted(const std::string& achievementId) const {
    return PluginManager::IsAchievementReached(achievementId);
}

// The type of the number picks the overload: 50.0f reports fifty percent, a plain 50 reports step
// 50. A double fits both equally well and does not compile.
void GameServicesPlugin::ReportAchievement(const std::string& achievementId, float progressPercentage) {
    PluginManager::ReportAchievement(achievementId, progressPercentage);
}

void GameServicesPlugin::ReportAchievement(const std::string& achievementId, int progressStep) {
    PluginManager::ReportAchievementStep(achievementId, progressStep);
}

void GameServicesPlugin::ResetAchievements() {
    PluginManager::ResetAchievements();
}

void GameServicesPlugin::ShowLeaderboards(Nembrio::Plugins::TimeScope timeScope) {
    PluginManager::ShowLeaderboards(timeScope);
}

void GameServicesPlugin::ShowLeaderboard(const std::string& leaderboardId) {
    PluginManager::ShowLeaderboard(leaderboardId);
}

void GameServicesPlugin::ReportLeaderboardsScore(int score, const std::string& leaderboardId) {
    // The score goes first here, unlike in the achievement calls, where the id leads.
    PluginManager::ReportScore(score, leaderboardId);
}

} // namespace PM::CoreModule
