/*
 * Plays the lessons from the first start to the open town and checks what is open to him at each
 * stage. The tests ask WaitForTask what is wanted, carry it out with Do or go on to a named task
 * with GoOnUntil, so a new task has to be known to these. Variants of the same way break it off by
 * kills and restarts, take lessons out of the configuration, press at random, lose, skip, or begin
 * with an older save. The end of the session and the stored preferences decide what a restart
 * finds, which is why the order of End, the flushes and Begin matters.
 */
#include "tests/app/tutorials/LessonsTest.h"

#include "engine/base/Random.h"
#include "engine/input/DeviceEvents.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/controls/Button.h"
#include "game/common/Moment.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/GarageCarList.h"
#include "game/garage/customizing/CarCustomizer.h"
#include "game/garage/scene/GarageModule.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/garage/ui/DriveButton.h"
#include "game/missions/start/GeneratedMissionTrigger.h"
#include "game/missions/ui/UIRewardsPanel.h"
#include "game/multiplayer/emoticons/EmoticonWindow.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/player/profile/UINameGeneratorWindow.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/tutorials/Tutorial.h"
#include "game/rewind/ui/PedestrianRewindOnHit.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/ui/panels/UISidePanel.h"
#include "game/ui/windows/UIPopup.h"
#include "game/world/map/worldmap/MapWindow.h"
#include "game/world/traffic/TrafficCarBehaviour.h"
#include "tests/app/session/RoomTest.h"
#include "tests/support/player/Sight.h"

#include <set>

namespace Lotmark {
namespace {

using namespace engine;

class Lessons : public LessonsTest {
protected:
    // Only what was on its way to the disk outlasts it.
    void KillAndPlay() {
        // One more frame lets what was just done reach the preferences before they are flushed and
        // copied.
        player.Step();
        ASSERT_TRUE(preferences.FlushNow());
        const Path file = folders.data / "preferences", copy = folders.data / "killed";
        std::filesystem::copy_file(file, copy, std::filesystem::copy_options::overwrite_existing);
        // An orderly end may save more than a kill would. That is written out first and then
        // replaced by the copy, so a late write can't land on top of the restored file.
        End();
        ASSERT_TRUE(preferences.FlushNow());
        std::filesystem::rename(copy, file);
        preferences.Open(file);
        Begin();
        PressDrive();
    }
    // Unlike a kill, this keeps whatever the end of the session saves.
    void QuitAndPlay() {
        End();
        Begin();
        PressDrive();
    }

    // He is stopped once before and once after each thing that he does.
    void PlayWithInterruptions(void (Lessons::*interrupt)()) {
        std::set<std::string> stopsBefore, stopsAfter;
        std::map<std::string, int> times;
        int cratesOpened = 0;
        Subscription counting = LootHandler::CrateOpened.Add([&] { ++cratesOpened; });
        // Runs after each task that is done. The first time a task is finished he is stopped,
        // except for Town, which ends the loop below.
        justDid = [&](const std::string& task) {
            ++times[task];
            if (task != "Town" && stopsAfter.insert(task).second) (this->*interrupt)();
        };
        Begin();
        PressDrive();
        for (std::string task; times["Town"] == 0;) {
            task = WaitForTask();
            // A task is met with a stop at first and done when it comes up again. PressCraft thus
            // takes two rounds here, with the second stop right after it is done.
            stopsBefore.insert(task).second ? (this->*interrupt)() : Do(task);
        }
        // More than one would mean that a restart made him repeat what he had finished.
        for (const char* once : {"level09", "level11", "level33", "OpenCrate", "PressCraft"})
            EXPECT_EQ(times[once], 1) << once;
        EXPECT_EQ(cratesOpened, 1);
        ExpectHimInTownInHisOwnCar();
    }
    void PlayWithKills() { PlayWithInterruptions(&Lessons::KillAndPlay); }
    void PlayWithQuitting() { PlayWithInterruptions(&Lessons::QuitAndPlay); }

    // Reads the saved order of the bays rather than the scene, and counts bays from 1. An empty
    // bay adds nothing.
    static std::string ParkedCars() {
        auto bays = Garage::GarageSlots::Load(Garage::GarageModule::CurrentGarage()->carOrder);
        std::string parked;
        for (std::size_t i = 0; i < bays.carsInSlots.size(); ++i)
            parked += bays.emptySlots[i] ? "" : Format("{0} in {1}", bays.carsInSlots[i], i + 1);
        return parked;
    }
    void ExpectHimInTownInHisOwnCar() {
        player.Wait(1);
        EXPECT_FALSE(Moment::isNewPlayer);
        EXPECT_EQ(Car()->VehicleID(), "hatch");
        EXPECT_EQ(ParkedCars(), "hatch in 2");
        const auto& look = *Car()->GetBelow<Customization::CarCustomizer>()->customCarSettings;
        EXPECT_EQ(look.BodyColor, look.BodyColors[1]);
        EXPECT_TRUE(ArrowLeadsTo("bakery-run"));
        EXPECT_FALSE(Hints().IsBlocking());
    }

    static int CountOpen(const auto& triggers) {
        return int(std::ranges::count_if(triggers, [](const auto& trigger) { return trigger->Enabled(); }));
    }
    // Opens the map, selects the dealer's garage and looks for the offer there. It waits until the
    // map is hidden, so the caller finds him in town again.
    bool IsOfferedTravelToDealer() {
        player.Tap("Map");
        player.WaitFor(MapWindow::mapWindowKey);
        player.Step(2);
        auto& map = *Core::UI()->GetWindow<MapWindow>();
        map.SetShowingGarages(true);
        NavigationListener::SetSelected(map.ItemOf(*Door("Dealer").Get<NavigationPoint>()));
        player.Step(2);
        bool isOffered = player.Sees("map.fastTravel");
        player.Back();
        player.WaitUntil("the town", [&] { return map.IsHidden(); });
        return isOffered;
    }
    // On his first drive nothing but the dealer's garage is open to him.
    void ExpectATownThatWaits() {
        // Leaves the car at the station, so the caller has to put it back before the lessons go
        // on.
        const Transform& away = Places::Find("Station.mark")->Transform();
        Car()->PlaceAt(away.Position(), away.Rotation());
        // Time enough for jobs and traffic to turn up, without which finding no job would prove
        // little.
        player.Wait(15);
        EXPECT_EQ(CountOpen(scenes.FindAll<MissionTrigger>()), 0);
        EXPECT_FALSE(scenes.Find<GeneratedMissionTrigger>());
        EXPECT_EQ(CountOpen(scenes.FindAll<GarageTrigger>()), 1);
        EXPECT_TRUE(GPS::GPSManager::Instance()->IsGuidingTo(Door("Dealer").Transform().Position()));
        EXPECT_FALSE(scenes.FindAll<TrafficSystem::TrafficCarBehaviour>().empty());
        EXPECT_FALSE(LevelSettings::Instance()->Scores(true));
        EXPECT_FALSE(Shows("UISidePanel"));
        EXPECT_TRUE(player.Sees("tutorial.hint.dealer"));
        EXPECT_FALSE(IsOfferedTravelToDealer());

        // He is sent into a rewind and out of it again, to see that it works in this state too.
        PedestrianRewindOnHit::RewindForHit("UIFailScreenPedestrian",
                                            *UITimeRewindHud::EndGameAnimationLocaleKey());
        player.WaitFor("UITimeRewindHud");
        EXPECT_TRUE(player.Sees("UIFailScreenPedestrian"));
        player.Wait(1.5);
        player.Back();
        player.Wait(1);
    }
    // Each goes for good. None lies over a window, though the side panel is in front.
    void ExpectLaterHints() {
        EXPECT_EQ(WaitForTask(), "OpenSidePanel");
        Core::UI()->ShowWindow("UIPlayerProfileWindow");
        player.WaitFor("UIPlayerProfileWindow");
        // With a window open the hint has to stay away even while the side panel is drawn out over
        // it.
        scenes.Find<UISidePanel>()->Extend();
        player.Wait(1);
        EXPECT_EQ(HintShown(), "");
        scenes.Find<UISidePanel>()->Retract();
        player.Wait(1);
        player.Back();
        const auto diamonds = Core::Store()->GetCurrencyCount("Diamonds");
        for (const char* hint : {"OpenSidePanel", "PressDailyEntry", "ClaimDailyMission"}) {
            ASSERT_EQ(WaitForTask(), hint);
            EXPECT_FALSE(Hints().IsBlocking());
            player.Wait(0.5);
            // The other hints are left to Do. This one is answered with Submit alone, which works
            // only if its button is already selected.
            if (HintShown() != "PressDailyEntry") {
                Do(hint);
                continue;
            }
            player.Tap("Submit"); // it is selected
            player.WaitFor("DailyMissionsWindow");
        }
        EXPECT_EQ(Core::Store()->GetCurrencyCount("Diamonds"), diamonds + 5);
        // The upgrade is made affordable before the restart, and its hints are then expected in
        // the garage but not in town.
        for (const auto& cost : Garage::CarStateManager::GetVehicleUpgradeAllCurrencyCosts("hatch"))
            Core::Store()->AddCurrency(cost.currencyId, cost.currencyValue);
        QuitAndPlay();
        WaitForLevel();
        player.Wait(1);
        EXPECT_EQ(HintShown(), "");
        Garage::GarageUtils::OpenGarageOfDrivenCar();
        for (const char* hint : {"PickCarToUpgrade", "PressUpgrades", "BuyUpgrade"}) {
            ASSERT_EQ(WaitForTask(), hint);
            player.Wait(1);
            player.Tap("Submit"); // it is selected
            // Submit must be enough to answer each hint; one that is still shown after 10 s fails
            // the test.
            player.WaitUntil(
                Format("the end of {0}", hint), [&] { return HintShown() != hint; }, 10);
        }
        EXPECT_TRUE(TutorialsHandler::GetTutorialFinished("UpgradeCar"));
    }
    void Skip() {
        StartAndGoOnUntil("Welcome");
        player.Press("SkipLessons");
        player.WaitFor("UIPopupWindow");
        player.Press("tutorial.skipYes");
        player.WaitFor("UINameGeneratorWindow");
        auto name = Core::UI()->GetWindow<UINameGeneratorWindow>()->nameLabel;
        player.Press("Dice");
        const std::string drawn = name->NonLocalizedText();
        // Going back keeps the name last drawn, which is compared with the stored one below.
        player.Back(); // there is no other name to go back to
        player.WaitUntil("the town", [] { return bool(Moment::isOpenWorld); });
        WaitForLevel();
        EXPECT_EQ(ExperienceModule::GetPlayername(), drawn);
    }
    // Replaces all the flags, so lessons that are not named here have no entry afterwards.
    static void SaveProgress(OrderedMap<std::string, bool> done) {
        using Flags = OrderedMap<std::string, bool>;
        Core::Data()->GetProperty<Ref<Flags>>("TutorialsDone")->SetValue(Make<Flags>(std::move(done)));
    }

    void PressAnything(Random& chance) {
        constexpr const char* bindings[] = {"MoveLeft", "MoveRight", "MoveUp",    "MoveDown", "Previous",
                                            "Next",     "Map",       "SidePanel", "Cancel",   "Pause"};
        // Ten of fourteen draws press a binding on keyboard or gamepad, the other four click
        // somewhere in a picture of 1280 by 720.
        if (int pick = chance.Range(0, 14); pick < 10) {
            player.Use(chance.Range(0, 2) ? InputDevice::Keyboard : InputDevice::Gamepad);
            return player.Tap(bindings[pick]);
        }
        Vector2 place(float(chance.Range(0, 1280)), float(chance.Range(0, 720)));
        // Press and release get a frame each, so that both are seen.
        DeviceEvents::MouseDown(MouseButton::Left, place);
        player.Step();
        DeviceEvents::MouseUp(MouseButton::Left, place);
        player.Step();
    }
};

class LongLessons : public Lessons, public testing::WithParamInterface<InputDevice> {};

TEST_P(LongLessons, LeadFromTheFirstStartIntoTownWithinTenMinutes) {
    player.Use(GetParam());
    StartAndGoOnUntil("level09");
    // The first minute has to bring him to the wheel, and ten minutes in all into town.
    EXPECT_LT(Clock::UnscaledTime(), 60);
    GoOnUntil("Town");
    Do("Town");
    EXPECT_LT(Clock::UnscaledTime(), 600);
    RecordProperty("seconds", int(Clock::UnscaledTime()));
    ExpectHimInTownInHisOwnCar();
}
INSTANTIATE_TEST_SUITE_P(Long, LongLessons, EveryDevice(), DeviceName);

using LongInterruptedLessons = Lessons;

// The alias gives these tests a suite name of their own while the fixture stays the same.
TEST_F(LongInterruptedLessons, GoOnAfterAKillAtAnyStep) {
    PlayWithKills();
}

TEST_F(LongInterruptedLessons, GoOnAfterQuittingAtAnyStep) {
    PlayWithQuitting();
}

// Each lesson by its place, two at once, one from their order alone, and the crate that one of them is about.
class LongTakenOutLessons : public Lessons, public testing::WithParamInterface<const char*> {
protected:
    LongTakenOutLessons() { Allow(""); } // what is missing is told in the log
};
// A null takes an entry out. The number is its key in the list, so the patches must follow when
// the lessons are reordered.
INSTANTIATE_TEST_SUITE_P(, LongTakenOutLessons,
                         testing::Values(R"({"TutorialsConfigKey":{"tutorials":{"0":null}}})",
                                         R"({"TutorialsConfigKey":{"tutorials":{"1":null}}})",
                                         R"({"TutorialsConfigKey":{"tutorials":{"2":null}}})",
                                         R"({"TutorialsConfigKey":{"tutorials":{"3":null}}})",
                                         R"({"TutorialsConfigKey":{"tutorials":{"4":null}}})",
                                         R"({"TutorialsConfigKey":{"tutorials":{"5":null}}})",
                                         R"({"TutorialsConfigKey":{"tutorials":{"6":null}}})",
                                         R"({"TutorialsConfigKey":{"tutorials":{"2":null,"3":null}}})",
                                         R"({"TutorialsConfigKey":{"tutorials":{"4":null,"5":null}}})",
                                         R"({"TutorialsOrderConfigKey":{"tutorialsOrder":{"2":null}}})",
                                         R"({"TutorialsOrderConfigKey":{"tutorialsOrder":{"6":null}}})",
                                         R"({"LootContentConfigKey":{"initialCargoContent":null}})"));

TEST_P(LongTakenOutLessons, ArePassedOverAndHeComesToTownInHisOwnCar) {
    using Nembrio::Config::ConfigTools;
    // The patch is applied in a session of its own, so that the one begun after it starts with the
    // lesson already gone.
    StartCore();
    ConfigTools::ApplyPatch(GetParam(), true);
    End();
    Begin();
    PressDrive();
    // Do stands in the loop's step, so Town too is carried out before the condition ends the loop.
    for (std::string task; task != "Town"; Do(task)) {
        // With a lesson gone he may be in the garage, no longer new and without a hint, and has to
        // leave by himself.
        if (!Moment::isNewPlayer && Garage::GarageCarList::Instance())
            player.Press("Drive"); // without a hint
        task = WaitForTask();
    }
    // First with the patch and then without it, as a lesson that comes back must not make him a
    // beginner again.
    for (bool isWithdrawn : {false, true}) {
        if (isWithdrawn) {
            ConfigTools::ApplyPatch("{}", true);
            QuitAndPlay();
        }
        WaitForLevel();
        EXPECT_FALSE(Moment::isNewPlayer);
        EXPECT_EQ(Car()->VehicleID(), "hatch");
        player.WaitUntil("the arrow", [] { return ArrowLeadsTo("bakery-run"); });
        EXPECT_GT(CountOpen(scenes.FindAll<MissionTrigger>()), 0);
    }
}

TEST_F(Lessons, HoldTheTownBackAndThenOpenIt) {
    std::vector<std::string> steps;
    Subscription hearing =
        TutorialsHandler::onTutorialStart.Add([&](const std::string& name, int) { steps.push_back(name); });
    StartAndGoOnUntil("Result");
    // Ends with false, so the lessons are on again for what follows.
    for (bool areOff : {true, false}) {
        TutorialsHandler::SetTutorialsDisabled(areOff);
        EXPECT_EQ(UIRewardsPanel::DoubleRewardsRequirementsMet(), areOff);
    }
    GoOnUntil("DriveToDealer");
    EXPECT_EQ(Car()->VehicleID(), "trainer");
    EXPECT_NEAR(CarDistanceTo(PlaceOf("Home.dealer")), 30, 1);

    ExpectATownThatWaits();
    // The check before has left him at the station.
    const Transform& back = Places::Find("Home.lesson")->Transform();
    Car()->PlaceAt(back.Position(), back.Rotation());
    GoOnUntil("StartCrate");
    EXPECT_EQ(LootHandler::CratesActionsReady(), 1) << "the free crates wait";
    GoOnUntil("PressCustomise");
    player.Wait(1);
    EXPECT_FALSE(scenes.Find<Garage::DriveButton>()->button->IsActive());
    GoOnUntil("Town");
    Do("Town");
    ExpectHimInTownInHisOwnCar();
    player.WaitUntil("a job", [] { return bool(scenes.Find<GeneratedMissionTrigger>()); });
    // Compare with the single garage that was open on his first drive. Likewise two crates are
    // ready now instead of one.
    EXPECT_EQ(CountOpen(scenes.FindAll<GarageTrigger>()), 5);
    EXPECT_TRUE(LevelSettings::Instance()->Scores(true));
    EXPECT_TRUE(IsOfferedTravelToDealer());
    EXPECT_EQ(LootHandler::CratesActionsReady(), 2);
    // A second start would mean that the hint was begun again.
    EXPECT_EQ(std::ranges::count(steps, "TakeColour"), 1);
    ExpectLaterHints();
}

TEST_F(Lessons, NoPressLeadsAstrayInTheGarage) {
    Random chance(7);
    StartAndGoOnUntil("PressCrates");
    // Each hint gets up to 200 random presses, which may fulfil it but may not lead anywhere else.
    // The question whether to leave the game is the one popup allowed, and it is closed again.
    for (std::string hint; (hint = WaitForTask()) != "Town";) {
        for (int i = 0; i < 200 && WaitForTask() == hint; ++i) {
            PressAnything(chance);
            if (UIPopup::Displayed().empty()) continue;
            ASSERT_EQ(UIPopup::Displayed(), "ExitGame") << hint;
            player.Wait(0.5);
            player.Back();
        }
        // Random presses may have left the gamepad in use, and what follows counts on the
        // keyboard.
        player.Use(InputDevice::Keyboard);
        if (WaitForTask() != hint) continue;
        player.Wait(0.4);
        // Read before Back, as the hint may be gone after it. Where Back closes the window the
        // hint must change; elsewhere it has to bring up the question, and the hint must still be
        // there when that is dismissed.
        const bool closes = Hints().ShownHint()->closesWindow;
        player.Back();
        player.Wait(0.5);
        if (closes) {
            ASSERT_NE(HintShown(), hint);
            continue;
        }
        ASSERT_EQ(UIPopup::Displayed(), "ExitGame") << hint;
        player.Back();
        ASSERT_EQ(WaitForTask(), hint);
        Do(hint);
    }
    EXPECT_EQ(Car()->VehicleID(), "hatch");
}

TEST_F(Lessons, ALostLessonComesAgainAndItsCountdownWaitsForThePage) {
    StartAndGoOnUntil("Welcome");
    // Both buttons of a lost lesson must lead to its page again, and the second round starts from
    // there.
    for (const char* choice : {"Retry", "Continue"}) {
        // The page stays up for 8 s, and the countdown must still not have run out.
        player.Wait(8);
        EXPECT_TRUE(Moment::isCountingDown) << "before " << choice;
        player.Back();
        GoOnUntil("level09");
        const Vector3 start = Car()->Transform().Position();
        // Moved by about 4 m, so that being within 0.5 m of the start later on shows that he was
        // put back.
        Car()->PlaceAt(start + Vector3(3, 0, 3), Car()->Transform().Rotation());
        SetClock(10'000);
        WaitForResult();
        player.Wait(3.2);
        player.Press(choice);
        player.WaitFor("UITutorialWindow");
        EXPECT_EQ(WaitForTask(), "Welcome");
        EXPECT_LT(CarDistanceTo(start), 0.5f);
    }

    GoOnUntil("Parking");
    EXPECT_TRUE(player.Sees("tutorial.passed"));
    GoOnUntil("level11");
    player.Tap("Pause");
    player.WaitFor("UIGameplayMenu");
    player.Press("GiveUp");
    player.Wait(1);
    // After giving up, the page comes again but must not say that he has passed, as it did after
    // the lesson he won.
    GoOnUntil("Parking");
    EXPECT_FALSE(player.Sees("tutorial.passed"));

    GoOnUntil("level33");
    player.Wait(3);
    PedestrianRewindOnHit::RewindForHit("", *UITimeRewindHud::EndGameAnimationLocaleKey());
    player.WaitFor("UITimeRewindHud");
    // In a lesson the rewind costs nothing and offers no way out, and after it the mission is
    // still going on.
    EXPECT_TRUE(Core::UI()->GetWindow<UITimeRewindHud>()->IsFree());
    EXPECT_FALSE(player.Sees("rewind.exit"));
    player.Wait(1.5);
    player.Back();
    player.Wait(2);
    EXPECT_TRUE(LevelsConfigHelper::LoadedMission()->IsStarted());
}

TEST_F(Lessons, SkippingThemGivesTheFirstCarForGood) {
    Skip();
    EXPECT_LT(CarDistanceTo(PlaceOf("Home.exit1")), 1);
    EXPECT_GT(Core::Store()->GetCurrencyCount("Gold"), 100) << "he can't rewind in his first mission";
    // Once right after skipping and once after a kill, which shows that the gift was saved at
    // once.
    for (bool wasKilled : {false, true}) {
        if (wasKilled) KillAndPlay(), WaitForLevel();
        player.WaitUntil("a job", [] { return bool(scenes.Find<GeneratedMissionTrigger>()); });
        EXPECT_EQ(Car()->VehicleID(), "hatch");
        EXPECT_TRUE(Garage::CarStateManager::IsVehicleBought("hatch"));
        EXPECT_EQ(ParkedCars(), "hatch in 1");
        player.WaitUntil(
            "the arrow", [] { return ArrowLeadsTo("bakery-run"); }, 3);
        EXPECT_FALSE(Shows("UITutorialWindow"));
    }
    // A first mission is won to see that no lesson turns up afterwards.
    StartMission("bakery-run");
    WinIn(20);
    WaitForResult();
    Continue();
    player.Wait(1);
    EXPECT_TRUE(Moment::isOpenWorld);
    EXPECT_FALSE(Shows("UITutorialWindow"));
    EXPECT_TRUE(TutorialsHandler::GetActiveTutorialNames().empty());

    Garage::GarageUtils::OpenGarageOfDrivenCar();
    player.WaitFor("GarageWindow");
    player.Wait(1.6);
    player.Press("Bay1");
    player.GoTo("Drive");
}

TEST_F(Lessons, ASaveWithGapsGoesOnAtItsFirstUnfinishedLesson) {
    Begin([] {
        OpenCareerUpTo("level11");
        // The flags name a lesson before the gap and one after it, as well as a name whose lesson
        // is not finished. He must go on at the gap and not at the start.
        SaveProgress({{"Lesson01_Gates", true}, {"Gone", false}, {"Lesson03_Rules", true}});
    });
    PressDrive();
    GoOnUntil("level11");
    GoOnUntil("DriveToDealer");
    GoOnUntil("OpenCrate"); // though he never won the crate
}

TEST_F(Lessons, ASaveFromBeforeThemWithAWonMissionHasNone) {
    // Taken out before the session begins, so the save is made by a game that knows no lessons.
    Nembrio::Config::ConfigTools::LoadConfig()->RemovePropertyTree("TutorialsConfigKey");
    Begin([] { OpenCareerUpTo("level11"); });
    PressDrive();
    WaitForLevel();
    player.Wait(1);
    EXPECT_TRUE(Moment::isOpenWorld);
    EXPECT_FALSE(Shows("UITutorialWindow"));
    EXPECT_TRUE(TutorialsHandler::GetTutorialFinished("UpgradeCar"));
    EXPECT_FALSE(Garage::CarStateManager::IsVehicleBought("hatch"));
}

using LongWaitLessons = Lessons;

TEST_F(LongWaitLessons, WithAServerHeGoesOnlineAfterTheDrivingWithoutAWindow) {
    Begin();
    online::ServerProcess server(folders.data / "server.key");
    // The address has to be set before he drives off, as the game looks for its server from then
    // on.
    online::chosenServer = server.Address();
    PressDrive();
    GoOnUntil("level33");
    EXPECT_TRUE(Moment::PlaysOffline());
    // The server is a process of its own and runs in real time. Without this the test's frames
    // would run ahead of its answers.
    player.KeepToWallClock();
    GoOnUntil("DriveToDealer");
    RoomTest::WaitForRoom(player);
    EXPECT_NEAR(CarDistanceTo(PlaceOf("Home.dealer")), 30, 1);
    EXPECT_EQ(Multiplayer::RoomCars::Cars().size(), 1);
    auto offersEmoticons = [] {
        return Core::UI()->GetWindow<Emoticons::EmoticonWindow>()->panel->IsActive();
    };
    EXPECT_FALSE(offersEmoticons());
    GoOnUntil("Town");
    // The garage has taken him out of the room, so it is awaited again before the last task.
    RoomTest::WaitForRoom(player);
    Do("Town");
    player.Wait(1);
    EXPECT_TRUE(offersEmoticons());
    EXPECT_FALSE(Core::UI()->GetWindow(Multiplayer::ConnectionWindows::Reconnect));
}

// Saves build/play/pictures/lessons/<language>/<task>.png.
struct LessonsLook {
    const char* language;
    int width, height;
    InputDevice device;
};
class LongLessonsPictures : public Lessons, public testing::WithParamInterface<LessonsLook> {};

TEST_P(LongLessonsPictures, OfEveryPageAndHint) {
    const auto [language, width, height, device] = GetParam();
    Screen::SetResolution(width, height, false);
    player.Use(device);
    Begin();
    // Set after Begin, which brings up the service that holds the language.
    Core::Localization()->SetActiveLanguage(language);
    PressDrive();
    for (std::string task; task != "ClaimDailyMission"; Do(task)) {
        task = WaitForTask();
        // Missions and results are left out of the pictures but still played, as continue goes on
        // to Do in the loop's step.
        if (task == "Result" || TutorialsHandler::MissionIsTutorial(task)) continue;
        player.Wait(1.5);
        if (Shows("UITutorialWindow")) player.Inspect("UITutorialWindow");
        player.Picture(Format("lessons/{0}/{1}", language, task));
    }
}
INSTANTIATE_TEST_SUITE_P(Long, LongLessonsPictures,
                         testing::Values(LessonsLook{"English", 1280, 720, InputDevice::Keyboard},
                                         LessonsLook{"German", 1024, 768, InputDevice::Mouse},
                                         LessonsLook{"Arabic", 1260, 540, InputDevice::Gamepad}),
                         [](const auto& info) { return std::string(info.param.language); });

} // namespace
} // namespace Lotmark
