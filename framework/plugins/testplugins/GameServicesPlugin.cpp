/*
 * Plays out a game service against the shared configuration node. LogIn writes the configured
 * result into the node and then reads it back through IsLoggedIn to choose which event to raise,
 * so handlers already see the new state. Achievement queries are answered from the node's list,
 * while calls that would open a window or report progress only log. Initialize has to fetch the
 * node first: until then LogIn does nothing.
 */
#include "framework/plugins/testplugins/GameServicesPlugin.h"

#include "framework/core/logging/Log.h"
#include "framework/plugins/testplugins/Utils.h"

namespace Nembrio::TestPlugins {

void GameServicesPlugin::Initialize() {
    TestPart::Initialize();
    constexpr float delay = 1; // seconds
    // The wait lets Initialize return before LoginSuccess or LoginFail is raised, so there is time
    // to add handlers.
    if (Settings().autoLoginOnInitialization)
        Utils::InvokeAfterRealtimeRandom([this] { LogIn(); }, delay, delay);
}

void GameServicesPlugin::LogIn() {
    if (!node) return;
    ActionResult result = Settings().loginResult;
    // A value outside the two known ones changes no state and raises no event.
    if (result != ActionResult::Success && result != ActionResult::Fail) return;
    // A failed attempt also ends an earlier sign-in: with Fail configured, true becomes false.
    Settings().isLoggedIn = result == ActionResult::Success;
    (IsLoggedIn() ? LoginSuccess : LoginFail).Raise();
}

void GameServicesPlugin::LogOut() {
    if (node) Settings().isLoggedIn = false;
    LoggedOut.Raise();
}

void GameServicesPlugin::GetAnotherGooglePlayGamesServerAuthCode(bool reAuthenticateIfNeeded,
                                                                 CodeCallback callback) {
    // LogIn finishes before it returns, so its events come before the callback, which runs even
    // after a failed sign-in.
    if (reAuthenticateIfNeeded && !IsLoggedIn()) LogIn();
    if (callback) callback(node ? Settings().googlePlayGamesServerAuthCode : "");
}

void GameServicesPlugin::ShowAchievements() {
    Log::Info("Show Achievements Window");
}

bool GameServicesPlugin::IsAchievementCompleted(const std::string& achievementId) const {
    if (!node) return false;
    const std::vector<AchievementState>& states = Settings().achievementStates;
    // The first entry with this id decides; later duplicates are not looked at.
    auto state = std::ranges::find(states, achievementId, &AchievementState::achievementId);
    // Progress must equal 1 exactly: 0.99 is not completed, and neither is an unknown id.
    return state != states.end() && state->achievementProgress == AchievementState::MaxAchievementProgress;
}

void GameServicesPlugin::ReportAchievement(const std::string&, float) {
    Log::Warning("Reporting achievement progress does not work with test plugins at the moment");
}

void GameServicesPlugin::ResetAchievements() {
    Log::Info("Resetting Achievements");
}

void GameServicesPlugin::ShowLeaderboards(Plugins::TimeScope timeScope) {
    Log::InfoFormat("Showing leaderboards of timescope {0}", timeScope);
}

void GameServicesPlugin::ShowLeaderboard(const std::string& leaderboardId) {
    Log::InfoFormat("Showing leaderboards {0}", leaderboardId);
}

void GameServicesPlugin::ReportLeaderboardsScore(int score, const std::string& leaderboardId) {
    Log::InfoFormat("Showing leaderboards score of {0} in leaderboard {1}", score, leaderboardId);
}

} // namespace Nembrio::TestPlugins
