/*
 * Tests the store that keeps a player's values in the cloud and on his machine. Machines are
 * played in turn, each with its own preferences file, and share one simulated cloud. Start()
 * leaves the old machine, signs the player in on the new one and wakes the store; Synchronize()
 * then uploads what was set. The cloud's list of calls and the errors gathered since the last
 * change of machine show how a result came about.
 */
#include "engine/base/Text.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/partners/SimulatedGameServices.h"
#include "pluginmanager/partners/SimulatedPlatform.h"
#include "pluginmanager/services/NativeDataStorage.h"
#include "tests/pluginmanager/support/AdvertsTest.h"
#include "tests/support/TextTest.h"

namespace PM {
namespace {

using namespace engine;
using partners::SavedGameStatus;
using partners::SimulatedGameServices;
using partners::SimulatedPlatform;
using State = NativeDataStorage::SystemState;
using User = NativeDataStorage::UserType;
using Error = NativeDataStorage::ErrorType;

// German machines with one cloud, each with its own preferences.
class CloudStoreTest : Nembrio::MachineLanguage, public AdvertsTest {
protected:
    // The language is the base class named first, so it is set before the rest of the test is
    // built. German writes 0.1 with a comma, which the stored fraction has to survive.
    CloudStoreTest() : MachineLanguage("de_DE.UTF-8") {
        platform.outcome = SimulatedPlatform::Outcome::Accepted;
        Begin();
    }

    // The old store goes first, while machine still names the file it has to be saved in. The
    // player is set before the sign-in, and errors up to here are forgotten. Waking the new store
    // is left to StartStore().
    void SwitchOn(const std::string& name, const std::string& player = "Ada") {
        SwitchOff();
        machine = name;
        preferences.Open(folders.data / machine);
        platform.playerId = platform.playerName = player;
        PluginManager::GameCenterLogIn();
        RunFrames(20);
        errors.clear();
    }
    // The value read is of no interest: the call wakes the store, and twenty frames let it finish
    // with the cloud.
    void StartStore() {
        NativeDataStorage::GetInt("");
        RunFrames(20);
    }
    void Start(const std::string& machine, const std::string& player = "Ada") {
        SwitchOn(machine, player);
        StartStore();
    }
    // The store leaves its values on the disk by itself.
    void SwitchOff() {
        Handle<SceneObject> store = scenes.FindObject("NativeDataStorage");
        if (!store) return;
        // Destroying the store before its values and the account name are on the disk would lose
        // what the next start on this machine is to find.
        WaitUntil([this] { return IsOnDisk("cloudsave") && IsOnDisk("accName"); });
        store->DestroyNow();
    }
    // Compares the file with the preferences in memory. The text before the last checksum line is
    // JSON; without such a line rfind() gives npos and the whole text is read. A missing file
    // counts as an empty object.
    bool IsOnDisk(const std::string& key) const {
        std::string text = ReadText(folders.data / machine).value_or("{}");
        return JsonValue::Read(text.substr(0, text.rfind("\nchecksum")))[key].Text() ==
               preferences.GetText(key);
    }
    void Synchronize() {
        NativeDataStorage::Synchronize();
        RunFrames(20);
    }
    std::size_t Count(const std::string& call) {
        return std::size_t(std::ranges::count_if(
            services.calls, [&](const std::string& made) { return made.starts_with(call); }));
    }
    // The cloud has to hold a saved game for the player signed in.
    partners::SavedGame Stored() { return *services.Open("cloudsave").Value().game; }

    SimulatedPlatform& platform = SimulatedPlatform::Get();
    SimulatedGameServices& services = SimulatedGameServices::Get();
    std::string machine;
    std::vector<Error> errors;
    // Declared after errors, so it is destroyed before the list its callback writes to.
    Subscription followErrors =
        NativeDataStorage::ErrorOccurred.Add([this](Error error) { errors.push_back(error); });
};

TEST_F(CloudStoreTest, ValuesFollowThePlayerAndOutlastPlayWithoutANetwork) {
    // Logs are turned up fully to prove at the end that the player's text is in none of them.
    PMLogger::EnableDebug();
    PMLogger::SetLogsToShow(ShowLogs::All);
    LogCollector log;
    Start("first");
    EXPECT_EQ(NativeDataStorage::TypeOfUser(), User::New);
    NativeDataStorage::SetInt("number", 7);
    NativeDataStorage::SetFloat("fraction", 0.1f);
    NativeDataStorage::SetString("text", "Grüße 🚗");
    Synchronize();

    for (std::size_t start = 1; start <= 2; ++start) {
        Start("second");
        EXPECT_EQ(NativeDataStorage::State(), State::Ready);
        EXPECT_EQ(NativeDataStorage::TypeOfUser(), User::Old);
        EXPECT_EQ(NativeDataStorage::GetInt("number"), 7);
        EXPECT_EQ(NativeDataStorage::GetFloat("fraction"), 0.1f);
        EXPECT_EQ(NativeDataStorage::GetString("text"), "Grüße 🚗");
        EXPECT_EQ(NativeDataStorage::GetInt("text", 3), 3);
        // The calls are not cleared between the rounds, so a count of 1 after the second means
        // that this start read nothing.
        EXPECT_EQ(Count("Read"), 1u) << "it has this version";
    }

    services.isOffline = true;
    Start("second");
    EXPECT_EQ(NativeDataStorage::State(), State::OfflineMode);
    EXPECT_EQ(errors, std::vector{Error::TimeoutError});
    // Set while offline, 8 outlasts the restart on this machine and reaches the first one when the
    // network is back.
    NativeDataStorage::SetInt("number", 8);
    Synchronize();
    services.isOffline = false;
    Start("second");
    EXPECT_EQ(NativeDataStorage::GetInt("number"), 8);
    Synchronize();
    Start("first");
    EXPECT_EQ(NativeDataStorage::GetInt("number"), 8);
    EXPECT_EQ(NativeDataStorage::GetString("text"), "Grüße 🚗");
    for (const LogLine& line : log.Take()) EXPECT_FALSE(Contains(line.text, "Grüße")) << line.text;
}

TEST_F(CloudStoreTest, UploadsGoOnAfterOneFailsAndThoseAskedForMeanwhileBecomeOne) {
    Start("first");
    services.failures["Commit"] = SavedGameStatus::InternalError;
    NativeDataStorage::SetInt("a", 1);
    Synchronize();
    EXPECT_EQ(errors, std::vector{Error::SaveFailed});
    services.failures.clear();
    services.calls.clear();
    // The first call starts an upload. The other three and the last one, asked for while it runs,
    // become a single second upload, which carries b too: five requests, two commits.
    for (int i = 0; i < 4; ++i) NativeDataStorage::Synchronize();
    NativeDataStorage::SetInt("b", 2);
    Synchronize();
    EXPECT_EQ(Count("Commit"), 2u);
    Start("second");
    EXPECT_EQ(NativeDataStorage::GetInt("a"), 1);
    EXPECT_EQ(NativeDataStorage::GetInt("b"), 2);
}

TEST_F(CloudStoreTest, NobodyGetsTheValuesOfAnother) {
    Start("first", "Ada");
    NativeDataStorage::SetInt("a", 1);
    Synchronize();
    DateTime saved = Stored().lastModified;
    Start("first", "Ben");
    EXPECT_EQ(NativeDataStorage::TypeOfUser(), User::New);
    EXPECT_EQ(NativeDataStorage::GetInt("a"), 0);
    Synchronize();
    EXPECT_FALSE(NativeDataStorage::DeviceCopy().Has("a"));

    Start("first", "Ada");
    EXPECT_EQ(Stored().lastModified, saved);
    EXPECT_EQ(NativeDataStorage::GetInt("a"), 1);
    NativeDataStorage::SetInt("a", 2);
    // The store keeps running through this change of player, unlike the restarts above. Signing
    // out has to empty the device copy, and the upload under way must not end up in Ben's game,
    // which is read back as UTF-16 text.
    NativeDataStorage::Synchronize(); // and he leaves before it is done
    PluginManager::GameCenterLogOut();
    EXPECT_EQ(NativeDataStorage::State(), State::OfflineMode);
    EXPECT_EQ(preferences.GetText("cloudsave"), "{}");
    platform.playerId = platform.playerName = "Ben";
    PluginManager::GameCenterLogIn();
    RunFrames(20);
    EXPECT_EQ(NativeDataStorage::State(), State::Ready);
    EXPECT_EQ(NativeDataStorage::GetInt("a"), 0);
    Bytes stored = services.Read(Stored()).Value().data;
    EXPECT_FALSE(Contains(FromUtf16Bytes(stored.data(), stored.size()), "\"a\""));
}

TEST_F(CloudStoreTest, ADamagedCloudCopyIsPutAside) {
    Start("first");
    NativeDataStorage::SetInt("a", 1);
    Synchronize();
    const Bytes rubbish = {1, 2, 3, 4, 5, 6, 7};
    services.Commit(Stored(), {"", {}}, rubbish);
    Expect("Error when parse");
    Start("first");
    // The machine's own copy stands in for the unreadable one, whose bytes are kept in a file. The
    // next upload gives the cloud good values again, as the second machine shows.
    EXPECT_EQ(errors, std::vector{Error::InternalError});
    EXPECT_EQ(NativeDataStorage::State(), State::Ready);
    EXPECT_EQ(NativeDataStorage::GetInt("a"), 1);
    EXPECT_EQ(ReadBytes(folders.data / "cloudsave.broken"), rubbish);
    Synchronize();
    Start("second");
    EXPECT_EQ(NativeDataStorage::GetInt("a"), 1);
}

TEST_F(CloudStoreTest, AResetLeavesNothing) {
    Start("first");
    NativeDataStorage::SetInt("a", 1);
    Synchronize();
    // StartStore() is left out, so ResetValues() is the test's first call to the store here. The
    // second round shows that a restart brings nothing back.
    SwitchOn("first");
    NativeDataStorage::ResetValues();
    for (int start = 0; start < 2; ++start) {
        RunSeconds(5);
        EXPECT_EQ(NativeDataStorage::State(), State::Ready);
        EXPECT_EQ(NativeDataStorage::GetInt("a"), 0);
        EXPECT_TRUE(services.List().Value().games.empty());
        Start("first");
    }
}

TEST_F(CloudStoreTest, TheGameMaySettleWhatAnotherMachineHasChanged) {
    Start("first");
    Start("second");
    NativeDataStorage::SetInt("a", 2);
    Synchronize();
    NativeDataStorage::Choice choose;
    NativeDataStorage::ResolveConflict = [&](const JsonValue& cloud, const JsonValue& device,
                                             NativeDataStorage::Choice choice) {
        EXPECT_EQ(cloud["a"].Text(), "2");
        EXPECT_FALSE(device.Has("a"));
        choose = std::move(choice);
    };
    services.calls.clear();
    Start("first");
    // The store waits until the game answers through the choice it was handed. What is set
    // meanwhile loses: 3 replaces 9. Settling by itself has uploaded nothing.
    EXPECT_EQ(NativeDataStorage::State(), State::DownloadingSave);
    NativeDataStorage::SetInt("a", 9);
    choose(JsonValue::Object({{"a", "3"}}));
    RunFrames(5);
    EXPECT_EQ(NativeDataStorage::State(), State::Ready);
    EXPECT_EQ(NativeDataStorage::GetInt("a"), 3);
    EXPECT_EQ(Count("Commit"), 0u);
}

} // namespace
} // namespace PM
