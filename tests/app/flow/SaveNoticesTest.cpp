/*
 * Plays the game against saves that are damaged, restored from a copy or impossible to write, and
 * checks which dialog the player meets and what remains of his progress. A test first plays and
 * quits to get a real save, then cuts either the progress text inside the preferences or the
 * preferences file itself, and begins again. The preferences object outlives the core, so it
 * carries the state from one run to the next. A change therefore has to be flushed before the file
 * is cut or reopened.
 */
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "game/flow/states/LoadingCover.h"
#include "tests/app/flow/FlowTest.h"

namespace Lotmark {

namespace {

using namespace engine;

class SaveNoticesTest : public FlowTest {
protected:
    static constexpr const char* localChunk = "chunk_0_0";

    // Damage fills the log, in words that the tests of data service and preferences hold.
    ~SaveNoticesTest() override {
        // This body runs before the destructor of FlowTest, so the collected lines reach Expect
        // while the base is still whole. Complaints on other topics are not passed on.
        for (const LogLine& line : complaints.Take()) {
            auto isAbout = [&](const char* topic) { return Contains(line.text, topic); };
            if (line.kind != LogKind::Info &&
                std::ranges::any_of(std::array{"data", "Data", "preferences", "Save"}, isAbout))
                Expect(line.text);
        }
    }

    static auto Laps() { return Core::Data()->GetProperty<int>("laps"); }
    static Path Dump() { return folders.data / "DataContainerDump"; }

    void PlayAndQuit(int laps) {
        Begin();
        player.WaitFor("UIStartScreen");
        Laps()->SetValue(laps);
        using Lessons = OrderedMap<std::string, bool>;
        Core::Data()
            ->GetProperty<Ref<Lessons>>("TutorialsDone")
            ->SetValue(Make<Lessons>(Lessons{{"Lesson01_Gates", true}}));
        Core::Store()->AddCurrency("Gold", 77);
        // Read back rather than assumed to be 77, as the player may have started with some gold.
        gold = Core::Store()->GetCurrencyCount("Gold");
        Quit();
    }
    void Quit() {
        // The core stops first, so that what it stores while stopping is part of the flush.
        StopCore();
        ASSERT_TRUE(preferences.FlushNow());
    }
    std::string CutProgress() {
        std::string text = preferences.GetText(localChunk);
        EXPECT_FALSE(text.empty());
        // Half of the text remains, so the chunk is present but unreadable, which is another case
        // than an empty one.
        preferences.SetText(localChunk, text.substr(0, text.size() / 2));
        return preferences.GetText(localChunk);
    }
    void CutFile() {
        Path file = folders.data / "preferences";
        // Forty characters are too few for the whole file. Open can report Restored only if an
        // earlier flush left a copy, so callers flush twice with a change between.
        ASSERT_TRUE(WriteText(file, ReadText(file)->substr(0, 40)));
        EXPECT_EQ(preferences.Open(file), Preferences::Finding::Restored);
    }
    void BeginAndRead(std::string_view text) {
        Begin();
        player.WaitFor("Dialog1");
        EXPECT_TRUE(player.Sees(text));
    }
    void ExpectNoDialog() {
        player.WaitFor("UIStartScreen");
        // A dialog may come up after the start screen, so one more second passes before the focus
        // is checked.
        player.Wait(1);
        EXPECT_EQ(Core::UI()->GetCurrentFocusedWindow()->Key(), "UIStartScreen");
    }

    LogCollector complaints;
    std::int64_t gold = 0;
};

TEST_F(SaveNoticesTest, DamagedProgressIsClearedOnlyWhenThePlayerAsks) {
    hasLessons = true;
    PlayAndQuit(3);
    std::string damaged = CutProgress();
    // Neither way of dismissing the dialog may count as consent. The laps set to 4 must not
    // replace the damaged text, which is compared after both runs.
    for (bool usesBackKey : {true, false}) {
        BeginAndRead("save.unreadable.progress");
        usesBackKey ? player.Back() : player.Tap("Submit");
        ExpectNoDialog();
        Laps()->SetValue(4);
        Quit();
        EXPECT_EQ(preferences.GetText(localChunk), damaged);
    }

    BeginAndRead("save.copyKept");
    player.Press("save.startAnew");
    // Starting anew takes the core down and up again. The order of the conditions matters: the
    // data service is asked only once the core is known to be running.
    RunUntil([] {
        return Core::IsInitialized() && !Core::IsDeinitializing() &&
               Core::Data()->IsDataFormatCorrect("Local");
    });
    ExpectNoDialog();
    Laps()->SetValue(5);
    Quit();
    Begin();
    ExpectNoDialog();
    EXPECT_EQ(Laps()->Value(), 5);
    // Gold survives although the laps and lessons were cleared, so the store's state must not go
    // with the damaged chunk.
    EXPECT_EQ(Core::Store()->GetCurrencyCount("Gold"), gold);
    // Three starts met the same damaged progress, yet one copy of it is kept.
    EXPECT_EQ(List(Dump()).size(), 1u);
    PressDrive();
    WaitForLevel();
    EXPECT_EQ(LevelName(), "level09") << "the first lesson";
}

TEST_F(SaveNoticesTest, WithoutACopyStartingAnewIsNotOffered) {
    PlayAndQuit(3);
    CutProgress();
    // A plain file stands where the folder of copies belongs, so no copy can be made and clearing
    // would lose the progress for good.
    ASSERT_TRUE(WriteText(Dump(), "in the folder's way"));
    BeginAndRead("save.noCopy");
    EXPECT_FALSE(player.Sees("save.startAnew"));
}

TEST_F(SaveNoticesTest, TheCopyBeforeADamagedFileIsAnnouncedOnce) {
    PlayAndQuit(3);
    // Without a further change and flush, the copy would not be the state with 3 laps that is
    // expected below.
    preferences.SetInt("later", 1);
    ASSERT_TRUE(preferences.FlushNow());
    CutFile();
    BeginAndRead("save.restored");
    player.Press("ok");
    ExpectNoDialog();
    EXPECT_EQ(Laps()->Value(), 3);
    Quit();
    EXPECT_EQ(preferences.Open(folders.data / "preferences"), Preferences::Finding::Intact);
}

TEST_F(SaveNoticesTest, FailingSavesAreAnnouncedOnce) {
    ASSERT_TRUE(WriteText(folders.data / "file", "no folder"));
    // The parent of this path is a plain file, so nothing can be written there on any platform.
    preferences.Open(folders.data / "file/preferences");
    Begin();
    RunUntil([] { return !Core::States()->IsSwitchingState(); });
    Laps()->SetValue(1);
    Core::Data()->SaveAll();
    player.WaitFor("Dialog1");
    EXPECT_TRUE(player.Sees("save.failingText"));
    player.Press("ok");
    Laps()->SetValue(2);
    // The second failure, with a new value to save, must stay silent.
    Core::Data()->SaveAll();
    ExpectNoDialog();
    StopCore();
    RunFrames(5);
    EXPECT_FALSE(preferences.FlushNow());
    // Points the preferences at a writable place again before the fixture is torn down.
    preferences.Open(folders.data / "preferences");
}

using LongFlowPictures = SaveNoticesTest;

TEST_F(LongFlowPictures, OfLoadingAndItsDialogs) {
    auto picture = [&](const std::string& name) {
        for (std::string language : {"Hebrew", "English"}) {
            Core::Localization()->SetActiveLanguage(language);
            player.Step(2);
            player.Picture("flow/" + name + "-" + language);
        }
    };
    PlayAndQuit(3);
    CutProgress();
    // The cut progress is flushed before the file is cut, so the restored copy is itself
    // unreadable. That brings both dialogs in one start, one after the other.
    ASSERT_TRUE(preferences.FlushNow());
    preferences.SetInt("later", 1);
    ASSERT_TRUE(preferences.FlushNow());
    CutFile();
    BeginAndRead("save.restored");
    picture("restored");
    player.Press("ok");
    player.Wait(1);
    picture("unreadable");
    player.Back();
    player.WaitFor("UIStartScreen");
    LoadingCover::Raise();
    picture("loading");
    LoadingCover::Lift();
    PressDrive();
    WaitForLevel();
    player.Picture("flow/home");
    scenes.FindObject("UIGameplayButtonsHUD")->FindBelow("AdvertCountdown")->SetActive(true);
    picture("advert");
}

} // namespace

} // namespace Lotmark
