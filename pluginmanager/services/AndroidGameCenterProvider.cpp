/*
 * Signs the player in to Google Play Games and puts leaderboards, achievements and saved games
 * behind plain calls whose outcomes come back as events. Initialize comes first, since it settles
 * whether saved games are asked for and activates the library. A panel wanted while nobody is
 * signed in is kept as a closure, and the sign-in's end opens it. Work on a saved game by name
 * first opens it and then commits, reads or deletes it, and a failure at either answered step
 * raises the fail event of that request.
 */
#include "pluginmanager/services/AndroidGameCenterProvider.h"

#include "engine/base/Clock.h"
#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "engine/device/SocialPlatform.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/Translation.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/services/CloudSave.h"

namespace PM {

using namespace engine;
using namespace partners;
using Nembrio::Localization::Translate;

namespace {

constexpr const char* wasSignedIn = "GPGS_ENABLED"; // in the preferences: how the last sign-in ended

SocialPlatform& Social() {
    return Device::Get<SocialPlatform>();
}

Handle<Nembrio::UI::IWindow> PlayersWindow() {
    return Core::UI() ? Core::UI()->GetCurrentFocusedWindow() : nullptr;
}

// The case of the letters doesn't matter, so "true" switches a feature on as well as "TRUE"; other
// text, the empty one included, leaves it off.
bool IsTrue(const char* parameter) {
    return EqualsIgnoringCase(PluginManager::GetParameter(parameter), "TRUE");
}

// An answer can fail in two ways: it brings no value at all, or a value whose status isn't
// Success. The order of the tests matters, as the value is read only once the answer has
// succeeded.
template <class T>
bool WentWell(const Answer<T>& answer) {
    return answer.Succeeded() && answer.Value().status == SavedGameStatus::Success;
}

// The answer may come after the caller has returned, and only the pointers to the two texts are
// kept. Pass string literals, which live long enough.
void LogOutcome(const Answer<bool>& answer, const char* done, const char* failed) {
    answer.Then([=](const Answer<bool>& given) {
        PMLogger::Info(given.Succeeded() && given.Value() ? done : failed);
    });
}

} // namespace

DESCRIBE(AndroidGameCenterProvider) {
    c.Base<Component>();
}

void AndroidGameCenterProvider::Initialize(Handle<SceneObject> parent) {
    if (parent) Object().SetParent(parent, false);
    // The flag is static and is only ever switched on, so it holds for later instances too. It
    // must be set before Activate, which reads it for the settings.
    if (IsTrue("PM_USE_CLOUD_SAVE")) isCloudSaveEnabled = true;
    Activate();
}

void AndroidGameCenterProvider::Activate() {
    GameServicesSettings settings;
    settings.savesGames = isCloudSaveEnabled;
    if (IsTrue("GPGS_OAUTH_ENABLE")) {
        settings.scopes = {"profile"};
        settings.asksForServerCode = true;
        settings.asksForIdToken = true;
    }
    PMLogger::Info(isCloudSaveEnabled
                       ? "[PM] [PGP] Start Initialization of Google Play Games Services with Cloud Save"
                       : "[PM] [PGP] Start Initialization of Google Play Games Services without Cloud Save");
    GameServices& library = Device::Get<GameServices>();
    library.SetDebugLog(PMLogger::Debug());
    // The line above hands over the present state of the log; this one passes on later switches.
    PMLogger::Switched.Add(this, [&library](bool isOn) { library.SetDebugLog(isOn); });
    library.Activate(std::move(settings));
}

bool AndroidGameCenterProvider::IsSignedIn() const {
    return Social().IsSignedIn();
}

std::string AndroidGameCenterProvider::GetGameCenterPlayerName() const {
    return Social().PlayerName();
}

void AndroidGameCenterProvider::LogIn() {
    // The exchange tests and sets the flag in one go, so a second call during a sign-in does
    // nothing and the first one's outcome serves both.
    if (std::exchange(isLoggingIn, true)) return;
    PMLogger::Info("AndroidGameCenterProvider LogIn Android");
    // The wait begins before the request, so that an answer given at once finds a wait to end.
    // Without an answer, OnNoReply closes the attempt as failed.
    signInReply.Begin(*this, &AndroidGameCenterProvider::OnNoReply);
    Social().SignIn().Then(this, [this, number = ++signIns](const Answer<bool>& answer) {
        bool isSignedIn = answer.Succeeded() && answer.Value();
        // Say attempt 1 gets no reply and attempt 2 is under way, so signIns is 2. A late failure
        // of 1 is then dropped, as its number doesn't match. A late success of 1 finds 0 in the
        // preferences and counts, which also ends attempt 2; the success of 2 then finds the flag
        // down and a 1 stored, and isn't told again.
        bool isAwaited = isLoggingIn && number == signIns;
        // A sign-in counts however late it is told, but once.
        if (isAwaited || (isSignedIn && preferences.GetInt(wasSignedIn) != 1)) OnSignedIn(isSignedIn);
    });
}

void AndroidGameCenterProvider::OnNoReply() {
    OnSignedIn(false);
}

// Every sign-in that counts ends here, answered or not. The flag and the wait are cleared before
// the events are raised, so a listener may call LogIn again at once.
void AndroidGameCenterProvider::OnSignedIn(bool isSignedIn) {
    isLoggingIn = false;
    signInReply.End();
    PMLogger::Info(isSignedIn ? "GPGS LogIN SUCCESS" : "GPGS LogIN FAILED");
    preferences.SetInt(wasSignedIn, isSignedIn ? 1 : 0);
    // The return comes before the waiting panel is taken, so a failed attempt leaves it in place
    // for a later sign-in.
    if (!isSignedIn) return LoginInGCFailEvent.Raise();
    LoginInGCSuccessfulEvent.Raise();
    // The panel is taken out before it is called, because it runs Show, which may put a new one in
    // its place.
    if (auto panel = std::exchange(waitingPanel, nullptr)) panel();
}

void AndroidGameCenterProvider::LogOut() {
    // With nobody signed in there is nothing to end, and SignOutEvent isn't raised.
    if (!IsSignedIn()) return;
    PMLogger::Info("AndroidGameCenterProvider LogOut Android");
    Social().SignOut();
    OnSignedOut();
}

// Both ways out meet here: LogOut, and a sign-out noticed after a panel. The 0 stored here also
// lets a sign-in that is answered later count as new.
void AndroidGameCenterProvider::OnSignedOut() {
    PMLogger::Info("PLAYER SIGNED OUT");
    preferences.SetInt(wasSignedIn, 0);
    SignOutEvent.Raise();
}

// The closure keeps the pointer in what beyond this call, so it has to be a literal.
void AndroidGameCenterProvider::Show(const char* what, std::function<void()> panel) {
    PMLogger::Info(
        [&] { return Format("SHOWING {0}. PLAYER {1}LOGGED IN", what, IsSignedIn() ? "" : "NOT "); });
    if (!IsSignedIn()) {
        // Instead of the bare panel this keeps a second call of Show, which tests the sign-in
        // again. The window in focus now is remembered, and the panel opens only if the same one
        // has the focus then. A later request replaces an earlier one, even when LogIn returns at
        // once because a sign-in is running.
        waitingPanel = [this, what, panel = std::move(panel), window = PlayersWindow()] {
            if (window == PlayersWindow()) Show(what, panel); // else he has gone on meanwhile
        };
        return LogIn();
    }
    FalseBackFromBackgroundEvent.Raise();
    // Set before the panel opens, so that the return from it finds the flag and starts
    // CheckSignedOut.
    shouldCheckIfUserIsLoggedIn = true;
    panel();
}

void AndroidGameCenterProvider::ShowLeaderboards(LeaderboardTimeScope) {
    Show("LEADERBOARDS", [] { Social().ShowLeaderboards(); });
}

void AndroidGameCenterProvider::ShowLeaderboard(const std::string& leaderboardId, LeaderboardTimeScope) {
    std::string board = IdOf("leaderboard", leaderboardId);
    if (!board.empty()) Show("LEADERBOARDS", [board] { Social().ShowLeaderboard(board); });
}

void AndroidGameCenterProvider::ShowAchievements() {
    Show("ACHIEVEMENTS", [] { Social().ShowAchievements(); });
}

// The trip into a screen of the network is no new visit, and he may have signed out there.
void AndroidGameCenterProvider::OnPaused(bool isPaused) {
    // The sign-in can send the game to the background as well, so that pause is announced like a
    // panel's.
    if (isPaused && isLoggingIn) FalseBackFromBackgroundEvent.Raise();
    if (!isPaused && shouldCheckIfUserIsLoggedIn) Start(CheckSignedOut());
}

Routine AndroidGameCenterProvider::CheckSignedOut() {
    co_await RealSeconds(1);
    // The flag is taken only after the wait. If the game comes back twice within that second, two
    // routines run, but the first to wake takes the flag and the other does nothing.
    bool isDue = std::exchange(shouldCheckIfUserIsLoggedIn, false);
    if (isDue && !IsSignedIn()) OnSignedOut();
}

// Callers take an empty result as a sign to give up, so a missing key ends in a log line and no
// call to the network.
std::string AndroidGameCenterProvider::IdOf(const char* kind, const std::string& key) {
    std::string id = PluginManager::GetLocalParameter(key);
    if (id.empty())
        PMLogger::Info(Format("Plugin Manager dont have {0}={1} in file with local parameters, please add "
                              "this tag to local parameters file",
                              kind, key));
    return id;
}

void AndroidGameCenterProvider::ReportScore(int score, const std::string& leaderboardId) {
    Social().ReportScore(score, PluginManager::GetLocalParameter(leaderboardId));
}

void AndroidGameCenterProvider::ReportAchievement(const std::string& achievementId, float percent) {
    std::string id = IdOf("achievement", achievementId);
    if (id.empty()) return;
    PMLogger::Info([&] { return Format("Try report achievement {0} with percent={1}", id, percent); });
    // Only exactly 100 is reported as full progress. Other values are cut to whole steps, so 37.9
    // is sent as 37.
    if (percent == 100)
        LogOutcome(Social().ReportProgress(id, 100), "Succesfully reported achievement",
                   "Failed to report achievement");
    else
        LogOutcome(Social().AddSteps(id, static_cast<int>(percent)),
                   "Succesfully reported progress in achievement", "Failed to report progress");
}

void AndroidGameCenterProvider::ReportAchievementStep(const std::string& achievementId, int step) {
    std::string id = IdOf("achievement", achievementId);
    if (id.empty()) return;
    PMLogger::Info([&] { return Format("Try report achievement {0} with step={1}", id, step); });
    Social().AddSteps(id, step);
}

void AndroidGameCenterProvider::GetWorldRank(const std::string&) {
    PMLogger::Info("AndroidGameCenterProvider GetWorldRank");
}

void AndroidGameCenterProvider::GetLeaderboardBestScore(const std::string&, LeaderboardTimeScope) {
    PMLogger::Info("NOT IMPLEMENTED ON ANDROID: GetLeaderboardBestScore");
}

bool AndroidGameCenterProvider::IsAchievementReached(const std::string&) const {
    PMLogger::Info("AndroidGameCenterProvider IsAchievementReached");
    return false;
}

void AndroidGameCenterProvider::ResetAchievements() {
    PMLogger::Info("NOT IMPLEMENTED ON ANDROID: ResetAchievements");
}

void AndroidGameCenterProvider::CheckCloudSaves() {
    CloudSave::ListAll().Then(this, &AndroidGameCenterProvider::OnSavedCallback);
}

void AndroidGameCenterProvider::OnSavedCallback(const Answer<SavedGamesAnswer>& answer) {
    if (!WentWell(answer)) {
        PMLogger::Info("-----> OnSavedCallback FAILED OR CANCELED");
        return CheckCloudFailEvent.Raise();
    }
    // An empty list is a success too, and raises the event with 0.
    int count = static_cast<int>(answer.Value().games.size());
    PMLogger::Info([&] { return Format("-----> OnSavedCallback SUCCESS {0}", count); });
    CheckCloudSuccessEvent.Raise(count);
}

void AndroidGameCenterProvider::ShowSelectUI() {
    constexpr int mostShown = 5;
    // This panel doesn't go through Show, so it has to announce the trip itself.
    FalseBackFromBackgroundEvent.Raise();
    Device::Get<GameServices>()
        .Select(Translate("partners.selectSavedGame", true), mostShown, false, false)
        .Then(this, &AndroidGameCenterProvider::OnSavedGameSelected);
}

void AndroidGameCenterProvider::OnSavedGameSelected(const Opened& answer) {
    // A good status can still come without a game. That counts as nothing selected, and the test
    // keeps the name below from being read from nothing.
    if (!WentWell(answer) || !answer.Value().game) {
        PMLogger::Info("-----> SAVED GAME SELECTED FAILED OR CANCELED");
        return SelectCloudFailEvent.Raise();
    }
    PMLogger::Info("-----> SAVED GAME SELECTED SUCCESS");
    SelectCloudSuccessEvent.Raise(answer.Value().game->name);
}

void AndroidGameCenterProvider::SaveGame(const std::string& fileName, const Bytes& data,
                                         const Bytes& picture) {
    PMLogger::Info("-----> Call SaveGame");
    // The lambda holds its own copies of data and picture, since the caller's may be gone when the
    // file has been opened.
    Device::Get<GameServices>().Open(fileName).Then(
        this, [=, this](const Opened& answer) { OnSavedGameOpened(answer, data, picture); });
}

void AndroidGameCenterProvider::OnSavedGameOpened(const Opened& answer, const Bytes& data,
                                                  const Bytes& picture) {
    if (!WentWell(answer)) {
        PMLogger::Info("-----> SAVED GAME SELECTED FAILED");
        return SaveCloudFailEvent.Raise();
    }
    PMLogger::Info("-----> SAVED GAME OPENED SUCCESS");
    SavedGameUpdate update{Format(Culture::Device(), "Saved game at {0}", Clock::LocalNow()), {}};
    // Without a picture the update's cover is left unset.
    if (!picture.empty()) update.cover = picture;
    Device::Get<GameServices>()
        .Commit(*answer.Value().game, std::move(update), data)
        .Then(this, &AndroidGameCenterProvider::OnSavedGameWritten);
}

void AndroidGameCenterProvider::OnSavedGameWritten(const Opened& answer) {
    bool isWritten = WentWell(answer);
    PMLogger::Info(isWritten ? "-----> SAVED GAME WRITTEN SUCCESS" : "-----> SAVED GAME WRITTEN FAILED");
    (isWritten ? SaveCloudSuccessEvent : SaveCloudFailEvent).Raise();
}

void AndroidGameCenterProvider::LoadGameData(const std::string& fileName) {
    PMLogger::Info("-----> Call LoadGameData");
    Device::Get<GameServices>().Open(fileName).Then(this, &AndroidGameCenterProvider::OnLoadGameOpened);
}

void AndroidGameCenterProvider::OnLoadGameOpened(const Opened& answer) {
    if (!WentWell(answer)) {
        // An answer that failed has no value to take a status from, so InternalError stands in for
        // it in the log.
        SavedGameStatus status = answer.Succeeded() ? answer.Value().status : SavedGameStatus::InternalError;
        PMLogger::Info("-----> SAVED GAME SELECTED FAILED" +
                       TextOfValue(ClassOf<SavedGameStatus>(), &status));
        return LoadCloudFailEvent.Raise();
    }
    PMLogger::Info("-----> SAVED GAME OPENED SUCCESS");
    Device::Get<GameServices>()
        .Read(*answer.Value().game)
        .Then(this, &AndroidGameCenterProvider::OnLoadGameDataRead);
}

void AndroidGameCenterProvider::OnLoadGameDataRead(const Answer<SavedDataAnswer>& answer) {
    // Listeners get a reference to the answer's bytes, so one that needs them after the event must
    // copy them.
    if (WentWell(answer)) return LoadCloudSuccessEvent.Raise(answer.Value().data);
    PMLogger::Info("read game error");
    LoadCloudFailEvent.Raise();
}

void AndroidGameCenterProvider::DeleteSaveGame(const std::string& fileName) {
    Device::Get<GameServices>().Open(fileName).Then(this, &AndroidGameCenterProvider::OnDeletedGameOpened);
}

void AndroidGameCenterProvider::OnDeletedGameOpened(const Opened& answer) {
    if (!WentWell(answer)) {
        PMLogger::Info("-----> DELETED GAME SELECTED FAILED");
        return DeleteCloudFailEvent.Raise();
    }
    PMLogger::Info("-----> DELETED GAME OPENED SUCCESS");
    // Delete needs the opened game, hence the Open before it. The success event follows the call
    // directly, without waiting for a reply.
    Device::Get<GameServices>().Delete(*answer.Value().game);
    DeleteCloudSuccessEvent.Raise();
}

} // namespace PM
