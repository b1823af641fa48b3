#include "pluginmanager/services/AndroidGameCenterProvider.h"

namespace PM {

using namespace engine;

DESCRIBE(AndroidGameCenterProvider) {
    c.Base<Component>();
}

bool AndroidGameCenterProvider::IsCloudSaveEnabled() {
    return false;
}

void AndroidGameCenterProvider::Initialize(Handle<SceneObject> parent) {
    Object().SetParent(parent, false);
}

bool AndroidGameCenterProvider::IsSignedIn() const {
    return false;
}

std::string AndroidGameCenterProvider::GetGameCenterPlayerName() const {
    return "";
}

void AndroidGameCenterProvider::LogIn() {}

void AndroidGameCenterProvider::LogOut() {}

void AndroidGameCenterProvider::ReportScore(int, const std::string&) {}

void AndroidGameCenterProvider::ShowLeaderboards(LeaderboardTimeScope) {}

void AndroidGameCenterProvider::ShowLeaderboard(const std::string&, LeaderboardTimeScope) {}

void AndroidGameCenterProvider::GetWorldRank(const std::string&) {}

void AndroidGameCenterProvider::GetLeaderboardBestScore(const std::string&, LeaderboardTimeScope) {}

void AndroidGameCenterProvider::ShowAchievements() {}

void AndroidGameCenterProvider::ReportAchievement(const std::string&, float) {}

void AndroidGameCenterProvider::ReportAchievementStep(const std::string&, int) {}

bool AndroidGameCenterProvider::IsAchievementReached(const std::string&) const {
    return false;
}

void AndroidGameCenterProvider::ResetAchievements() {}

void AndroidGameCenterProvider::CheckCloudSaves() {}

void AndroidGameCenterProvider::ShowSelectUI() {}

void AndroidGameCenterProvider::SaveGame(const std::string&, const Bytes&, const Bytes&) {}

void AndroidGameCenterProvider::LoadGameData(const std::string&) {}

void AndroidGameCenterProvider::DeleteSaveGame(const std::string&) {}

} // namespace PM
