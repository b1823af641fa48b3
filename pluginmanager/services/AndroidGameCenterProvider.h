#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Patience.h"
#include "pluginmanager/common/Types.h"
#include "pluginmanager/partners/GameServices.h"

namespace PM {

// The game services: sign-in, leaderboards, achievements and saved games. Boards and achievements go by the
// keys of the local parameters.
class AndroidGameCenterProvider : public engine::Component {
    DESCRIBED(AndroidGameCenterProvider)

public:
    engine::Event<> FalseBackFromBackgroundEvent; // raised just before one of its panels opens
    engine::Event<> LoginInGCSuccessfulEvent;
    engine::Event<> LoginInGCFailEvent;
    engine::Event<> SignOutEvent;

    engine::Event<const std::string&> GetWorldRankSuccessfulEvent;
    engine::Event<const std::string&, const std::string&> GetWorldRankWithLeaderboardKeyEvent;
    engine::Event<> GetWorldRankFailEvent;
    engine::Event<const std::string&> GetBestRankSuccessEvent;
    engine::Event<const std::string&, const std::string&> GetBestRankWithLeaderboardEvent;
    engine::Event<> GetBestRankFailEvent;

    engine::Event<int> CheckCloudSuccessEvent; // how many there are
    engine::Event<> CheckCloudFailEvent;
    engine::Event<const std::string&> SelectCloudSuccessEvent; // the file's name
    engine::Event<> SelectCloudFailEvent;
    engine::Event<> SaveCloudSuccessEvent;
    engine::Event<> SaveCloudFailEvent;
    engine::Event<const engine::Bytes&> LoadCloudSuccessEvent;
    engine::Event<> LoadCloudFailEvent;
    engine::Event<> DeleteCloudSuccessEvent;
    engine::Event<> DeleteCloudFailEvent;

    static bool IsCloudSaveEnabled() { return isCloudSaveEnabled; }

    void Initialize(engine::Handle<engine::SceneObject> parent);

    bool IsSignedIn() const;
    std::string GetGameCenterPlayerName() const;
    void LogIn();
    void LogOut();

    void ReportScore(int score, const std::string& leaderboardId);
    void ShowLeaderboards(LeaderboardTimeScope timeScope);
    void ShowLeaderboard(const std::string& leaderboardId, LeaderboardTimeScope timeScope);
    void GetWorldRank(const std::string& leaderboardId);
    void GetLeaderboardBestScore(const std::string& leaderboardId, LeaderboardTimeScope timeScope);

    void ShowAchievements();
    void ReportAchievement(const std::string& achievementId, float percent);
    void ReportAchievementStep(const std::string& achievementId, int step);
    bool IsAchievementReached(const std::string& achievementId) const;
    void ResetAchievements();

    void CheckCloudSaves();
    void ShowSelectUI();
    void SaveGame(const std::string& fileName, const engine::Bytes& data, const engine::Bytes& picture = {});
    void LoadGameData(const std::string& fileName);
    void DeleteSaveGame(const std::string& fileName);

    void OnPaused(bool isPaused) override;

private:
    using Opened = engine::Answer<partners::SavedGameAnswer>;

    void Activate();
    void OnSignedIn(bool isSignedIn);
    void OnNoReply();
    void OnSignedOut();
    // Opens the panel, after a sign-in when nobody is signed in.
    void Show(const char* what, std::function<void()> panel);
    engine::Routine CheckSignedOut();
    // Empty when the local parameters don't have the key, which the log tells.
    static std::string IdOf(const char* kind, const std::string& key);

    void OnSavedCallback(const engine::Answer<partners::SavedGamesAnswer>& answer);
    void OnSavedGameSelected(const Opened& answer);
    void OnSavedGameOpened(const Opened& answer, const engine::Bytes& data, const engine::Bytes& picture);
    void OnSavedGameWritten(const Opened& answer);
    void OnLoadGameOpened(const Opened& answer);
    void OnLoadGameDataRead(const engine::Answer<partners::SavedDataAnswer>& answer);
    void OnDeletedGameOpened(const Opened& answer);

    inline static bool isCloudSaveEnabled = false;
    bool isLoggingIn = false;
    int signIns = 0; // that were asked for
    AwaitedReply signInReply;
    bool shouldCheckIfUserIsLoggedIn = false; // he may have signed out in a panel
    std::function<void()> waitingPanel;       // the last one that was asked for while nobody was signed in
};

} // namespace PM
