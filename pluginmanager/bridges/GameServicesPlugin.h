/*
 * Declares the bridge for game services. It adds no state, so each question is passed on when
 * asked. Login outcomes reach the game through the events of the interface, connected in
 * Initialize.
 */
#pragma once

#include "framework/plugins/interfaces/IGameServices.h"
#include "pluginmanager/bridges/Relaying.h"

namespace PM::CoreModule {

// The plug-in manager's sign-in, achievements and leaderboards.
class GameServicesPlugin : public Relaying<Nembrio::Plugins::IGameServices> {
public:
    void Initialize() override;

    bool IsAvailable() const override;
    bool IsLoggedIn() const override;
    void LogIn() override;
    void LogOut() override;

    std::string GetPlayerName() const override;
    std::string GetPlayerUniqueId() const override;
    // This platform's side knows a single player id, so the game and team variants give the same
    // text as the unique id. Code that compares them learns nothing.
    std::string GetGamePlayerId() const override { return GetPlayerUniqueId(); }
    std::string GetTeamPlayerId() const override { return GetPlayerUniqueId(); }
    std::string GetGooglePlayGamesServerAuthCode() const override;
    // Answers through the callback, with empty text on failure, and not by a return value.
    void GetAnotherGooglePlayGamesServerAuthCode(bool reAuthenticateIfNeeded, CodeCallback callback) override;

    void ShowAchievements() override;
    bool IsAchievementCompleted(const std::string& achievementId) const override;
    void ReportAchievement(const std::string& achievementId, float progressPercentage) override;
    // Counts steps where the overload above takes a percentage, so the literal's type matters.
    void ReportAchievement(const std::string& achievementId, int progressStep) override;
    void ResetAchievements() override;

    void ShowLeaderboards(Nembrio::Plugins::TimeScope timeScope) override;
    void ShowLeaderboard(const std::string& leaderboardId) override;
    void ReportLeaderboardsScore(int score, const std::string& leaderboardId) override;
};

} // namespace PM::CoreModule
