/*
 * Answers service calls in the editor mostly by writing to the log and returning at once. The
 * exception is the world rank, which also raises a success event so that waiting game code
 * continues.
 */
#include "pluginmanager/platform/EditorServices.h"

#include "engine/base/Log.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

void EditorServices::ShowLeaderboard(const std::string&, LeaderboardTimeScope) {
    LogWarning("NOT IMPLEMENTED FOR EDITOR");
}

void EditorServices::ShowLeaderboards(LeaderboardTimeScope) {
    PMLogger::Info("ShowLeaderboards NOT IMPLEMENTED FOR EDITOR");
}

void EditorServices::ReportScore(int, const std::string&) {
    LogWarning("NOT IMPLEMENTED FOR EDITOR");
}

void EditorServices::GetWorldRank(const std::string&) {
    LogWarning("GetWorldRank NOT IMPLEMENTED FOR EDITOR");
    // Raised inside the call, before it returns, so a listener must already be subscribed.
    PluginManager::GetWorldRankSuccessfulEvent.Raise("100");
}

bool EditorServices::IsAchievementReached(const std::string&) {
    PMLogger::Info("IsAchievementReached NOT IMPLEMENTED FOR EDITOR");
    return false;
}

void EditorServices::DisplayAppInStore(const std::string&) {
    PMLogger::Info("DisplayAppInStore NOT IMPLEMENTED FOR EDITOR");
}

void EditorServices::DisplayAppInStore(const std::string& appId, const std::string&, const std::string&) {
    // The campaign and affiliate are dropped, and the one-argument overload does the logging.
    DisplayAppInStore(appId);
}

std::string EditorServices::GetAppLink() {
    LogWarning("GetAppLink IS NOT IMPLEMENTED FOR EDITOR");
    return "";
}

} // namespace PM
