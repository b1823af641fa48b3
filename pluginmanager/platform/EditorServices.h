/*
 * Declares a set of services for the editor that need no device or account. Calls either do
 * nothing, log, or return a fixed value, and no state is held, so their order does not matter.
 */
#pragma once

#include "pluginmanager/api/PlatformServices.h"

namespace PM {

// What designers get in place of a device's services: the log says that there are none.
class EditorServices : public PlatformServices {
public:
    // True, so game code that checks this first goes on to the leaderboard and achievement calls
    // below.
    bool IsSocialGamingSignedIn() override { return true; }
    std::string GetGameCenterPlayerName() override { return ""; }
    void ShowLeaderboard(const std::string& leaderboardId, LeaderboardTimeScope timeScope) override;
    void ShowLeaderboards(LeaderboardTimeScope timeScope) override;
    void ReportScore(int score, const std::string& leaderboardId) override;
    void GetWorldRank(const std::string& leaderboardId) override; // always 100
    void ShowAchievements() override {}
    bool IsAchievementReached(const std::string& achievementId) override;
    void ReportAchievement(const std::string&, float) override {}
    void ResetAchievements() override {}
    using PlatformServices::DisplayAppInStore;
    // The using line above keeps the base overload with a banner visible, which these overrides
    // would otherwise hide.
    void DisplayAppInStore(const std::string& appId) override;
    void DisplayAppInStore(const std::string& appId, const std::string& campaignId,
                           const std::string& affiliateId) override;
    std::string GetAppLink() override;
};

} // namespace PM
