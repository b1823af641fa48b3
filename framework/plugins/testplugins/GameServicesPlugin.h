/*
 * Declares the game services part, whose simple queries are answered inline from the configuration
 * node. Each of these has a fixed answer for the time before Initialize, when there is no node.
 * Sign-in state is kept in the node and not in the object.
 */
#pragma once

#include "framework/plugins/interfaces/IGameServices.h"
#include "framework/plugins/testplugins/TestPart.h"

namespace Nembrio::TestPlugins {

// Game services without a platform: a sign-in ends at once, and nothing that is reported is kept.
class GameServicesPlugin : public TestPart<Plugins::IGameServices> {
public:
    void Initialize() override;

    // Before Initialize this is true, although the configured default is false.
    bool IsAvailable() const override { return !node || Settings().isAvailable; }
    bool IsLoggedIn() const override { return node && Settings().isLoggedIn; }
    void LogIn() override;
    void LogOut() override;

    std::string GetPlayerName() const override { return node ? Settings().playerName : "Player1"; }
    std::string GetPlayerUniqueId() const override {
        return node ? Settings().playerUniqueId : "Player1UniqueIdentifier";
    }
    // This and the team id repeat the unique id, so the three agree.
    std::string GetGamePlayerId() const override { return GetPlayerUniqueId(); }
    std::string GetTeamPlayerId() const override { return GetPlayerUniqueId(); }
    // Empty unless signed in; IsLoggedIn also covers the missing node.
    std::string GetGooglePlayGamesServerAuthCode() const override {
        return IsLoggedIn() ? Settings().googlePlayGamesServerAuthCode : "";
    }
    void GetAnotherGooglePlayGamesServerAuthCode(bool reAuthenticateIfNeeded, CodeCallback callback) override;

    void ShowAchievements() override;
    bool IsAchievementCompleted(const std::string& achievementId) const override;
    void ReportAchievement(const std::string& achievementId, float progressPercentage) override;
    void ReportAchievement(const std::string& achievementId, int progressStep) override {
        // The cast selects the float overload. Without it the call would pick this one again and
        // recurse without end.
        ReportAchievement(achievementId, float(progressStep));
    }
    void ResetAchievements() override;

    void ShowLeaderboards(Plugins::TimeScope timeScope) override;
    void ShowLeaderboard(const std::string& leaderboardId) override;
    void ReportLeaderboardsScore(int score, const std::string& leaderboardId) override;

private:
    // Callers must check node first, since it is dereferenced here. The reference is writable even
    // from const methods, because the settings belong to the node.
    GameServicesConfig& Settings() const { return node->gameServices; }
};

} // namespace Nembrio::TestPlugins
