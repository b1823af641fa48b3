/*
 * Declares how the game signs a player in to the platform and reports achievements and scores.
 * LogIn and LogOut return nothing: their outcome comes through LoginSuccess, LoginFail and
 * LoggedOut, and IsLoggedIn gives the present state. A further server code comes through a
 * callback, while the getter beside it answers at once.
 */
#pragma once

#include "framework/core/services/IPluginsService.h"

namespace Nembrio::Plugins {

enum class TimeScope : std::int32_t { All = 0, Today = 1, Week = 2 };

// The platform's sign-in, achievements and leaderboards: `Core::Plugins()->GameServices()`.
class IGameServices : public IPlugin {
public:
    using CodeCallback = engine::Delegate<void(const std::string& code)>;

    engine::Event<> LoginSuccess;
    engine::Event<> LoginFail;
    engine::Event<> LoggedOut;

    virtual bool IsAvailable() const = 0;
    virtual bool IsLoggedIn() const = 0;
    virtual void LogIn() = 0;
    virtual void LogOut() = 0;

    virtual std::string GetPlayerName() const = 0;
    virtual std::string GetPlayerUniqueId() const = 0;
    virtual std::string GetGamePlayerId() const = 0;
    virtual std::string GetTeamPlayerId() const = 0;
    // What proves the sign-in to a server; empty for a player who is signed out.
    virtual std::string GetGooglePlayGamesServerAuthCode() const = 0;
    virtual void GetAnotherGooglePlayGamesServerAuthCode(bool reAuthenticateIfNeeded,
                                                         CodeCallback callback) = 0;

    virtual void ShowAchievements() = 0;
    virtual bool IsAchievementCompleted(const std::string& achievementId) const = 0;
    // The type of the number picks the meaning: 50.0f reports fifty percent, but a plain 50 calls
    // the overload below and reports step 50. A double such as 50.0 fits both equally and does not
    // compile.
    virtual void ReportAchievement(const std::string& achievementId, float progressPercentage) = 0;
    virtual void ReportAchievement(const std::string& achievementId, int progressStep) = 0;
    virtual void ResetAchievements() = 0;

    virtual void ShowLeaderboards(TimeScope timeScope) = 0;
    virtual void ShowLeaderboard(const std::string& leaderboardId) = 0;
    virtual void ReportLeaderboardsScore(int score, const std::string& leaderboardId) = 0;
};

} // namespace Nembrio::Plugins
