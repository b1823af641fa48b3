/*
 * Plays the way from the town into a mission and back through simulated input, and checks what the
 * player sees, his Gold, and the state of triggers, arrow and windows. Each test opens the career
 * with DriveOffAt; many go on through the fixture's OpenPanel, StartMission, WinIn and Continue.
 * The waits belong to the tests: a panel or a level takes time to appear, and a check that
 * something stays away needs time in which it could have come. Rewards are compared with a balance
 * read before the first mission, so the career's starting sum does not matter.
 */
#include "tests/app/offer/OfferTest.h"

#include "engine/physics/Collider.h"
#include "engine/scene/Frame.h"
#include "engine/ui/Image.h"
#include "framework/networking/Networking.h"
#include "framework/ui/kit/ProgressBar.h"
#include "game/common/GameplayEvents.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/crafting/CraftingCarInfo.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/missions/start/MissionNavigationItem.h"
#include "game/missions/start/MissionNavigationPoint.h"
#include "game/missions/start/StartMissionTimerDisplay.h"
#include "game/missions/ui/TimeLimitIndicators.h"
#include "game/missions/ui/UIMissionReqNotMetPanel.h"
#include "game/screens/menus/UIEndgameScreen.h"
#include "game/spare/CountDownWindow.h"
#include "game/ui/panels/UISidePanel.h"
#include "game/ui/visibility/ShowElementWithConditionFullfiled.h"
#include "game/world/map/worldmap/MapWindow.h"

#include <cmath>

namespace Lotmark {
namespace {

using namespace engine;

class OfferDeviceTest : public OfferTest, public testing::WithParamInterface<InputDevice> {};
// The prefix is left empty, and a TEST_P of this suite runs twice, once with the keyboard and once
// with the gamepad.
INSTANTIATE_TEST_SUITE_P(, OfferDeviceTest, testing::Values(InputDevice::Keyboard, InputDevice::Gamepad),
                         DeviceName);

TEST_P(OfferDeviceTest, TheArrowLeadsToAMissionWhoseWinOpensTheNext) {
    player.Use(GetParam());
    DriveOffAt("bakery-run");
    // This concerns the drive to the mark; the mission has two flags of its own, which are cleared
    // further down before Start.
    TrafficSystem::TrafficManager::Instance().Deactivate();
    EXPECT_TRUE(Trigger("bakery-run").Enabled() && ArrowLeadsTo("bakery-run"));
    EXPECT_FALSE(Trigger("kerbside").Enabled() || Trigger("kerbside").Get<NavigationPoint>()->IsKnown());

    // The panel is opened here by stopping inside the trigger's collider, the way a player does
    // it, and not by TriggerRemotely as in OpenPanel.
    driver.StopIn(*Trigger("bakery-run").Get<Collider>());
    player.WaitFor("UIMissionPanel");
    player.Inspect("UIMissionPanel");
    Vector3 stood = Car()->Transform().Position();
    // The open panel has to keep the input to itself: three seconds of a held direction may not
    // shift the car by as much as 0.1.
    player.Hold("MoveDown", 3);
    EXPECT_LT(CarDistanceTo(stood), 0.1f);

    // Others on the road would make the time a matter of chance.
    Mission("bakery-run").localTrafficEnabled = Mission("bakery-run").localPedestriansEnabled = false;
    player.Press("Start");
    WaitForGreen();
    driver.keepsRules = true;
    driver.DriveTo("SchoolYard");
    player.Set("Throttle", true); // the last gate is straight ahead
    // The throttle stays down until the mission reports its win, because DriveTo ends before the
    // last gate. It is released afterwards so that the held key does not reach into the result
    // screen.
    player.WaitUntil("the win", [] { return Mission("bakery-run").IsCompleted(); });
    player.Set("Throttle", false);
    WaitForResult();
    player.Inspect("UIEndgameScreen");

    player.Tap("Submit"); // Continue has the selection
    WaitForLevel();
    EXPECT_EQ(LevelName(), "level00");
    EXPECT_TRUE(Trigger("kerbside").Enabled() && ArrowLeadsTo("kerbside"));
    EXPECT_TRUE(Mission("kerbside").GetData().wasUnlocked) << "the minimap has announced it";
}

TEST_F(OfferTest, TheCarStandsUntilGreenAndTheGameStartsOnce) {
    DriveOffAt("bakery-run");
    int starts = 0;
    // The subscription is held in a local for the whole test. It writes to starts, which is
    // declared earlier and therefore destroyed later.
    Subscription counting = GameplayEvents::GameStarted.Add([&] { ++starts; });
    // The first round runs smoothly and is timed; the second is disturbed in the middle of the
    // count and has to end in the same single start.
    for (bool stalls : {false, true}) {
        starts = 0;
        // The throttle is down before the level is even loaded, so a car that were let go too
        // early would show it in its distance from the start.
        player.Set("Throttle", true);
        Play("bakery-run");
        Vector3 start = Car()->Transform().Position();
        double lifted = Clock::RealTime();
        if (stalls) {
            player.Wait(1.5);
            Frame::Run(5);
        }
        int ticks = 0;
        bool isTicking = false;
        player.WaitUntil("green", [&] {
            // Counts the beginnings of the sound and not the polls during which it is heard:
            // silent, heard, heard, silent, heard gives 2. The comparison needs the state of the
            // previous poll, so isTicking may be updated only after it.
            ticks += Sounds("tickStart") && !isTicking;
            isTicking = Sounds("tickStart");
            return starts > 0;
        });
        EXPECT_LT(CarDistanceTo(start), 0.1f);
        EXPECT_TRUE(Counter().green[0]->IsEnabled());
        // Duration and ticks are checked in the undisturbed round alone. There green must come
        // between 2.95 and 3.55 seconds of real time after the level stood ready.
        if (!stalls) {
            EXPECT_NEAR(Clock::RealTime() - lifted, 3.25, 0.3);
            EXPECT_EQ(ticks, 3);
        }

        player.Wait(3);
        EXPECT_GT(CarDistanceTo(start), 3);
        // Still one, three seconds after green: the counter must not raise the event again once
        // the car is under way.
        EXPECT_EQ(starts, 1);
        EXPECT_FALSE(Shows("MissionStartCounter"));
        player.Set("Throttle", false);
        Play("level00");
    }
}

// Times that are not finite or lie an hour ahead must leave no countdown behind, while ten seconds
// ahead is accepted and keeps the car waiting.
TEST_F(OfferTest, StartTimesThatCannotBeMeantAreIgnoredAndAFarOneHoldsTheCar) {
    DriveOffAt("bakery-run");
    auto now = Nembrio::Networking::timestamp;
    for (double wrong : {double(NAN), double(INFINITY), now() + 3600})
        Counter().RegisterStartTime(wrong, "race");
    EXPECT_FALSE(Moment::isCountingDown);

    Counter().RegisterStartTime(now() + 10, "race");
    // A second, earlier time must not replace the first. After the next wait of 3 seconds this one
    // would have passed, yet the countdown is expected to run on, with the counter's window still
    // hidden.
    Counter().RegisterStartTime(now() + 2, "race");
    player.Wait(3);
    EXPECT_TRUE(Moment::isCountingDown && !Shows("MissionStartCounter"));
    // Empties the record of events, so that the comparison below sees nothing but what the
    // following 6.5 seconds bring.
    TakeEvents();
    player.Wait(6.5);
    // The whole text is compared, so a further event in this span would fail the test as surely as
    // a missing one.
    EXPECT_EQ(TakeEvents(), "GameStarted");
}

// A mission that is won again pays a fifth of its Gold.
TEST_F(OfferTest, EachMedalIsPaidOnceAndSoIsTheMultiplier) {
    DriveOffAt("bakery-run");
    // Leaves one entry in the curve, which doubles a reward: 855 becomes 1,710 after the video. It
    // is set before the first mission, ahead of any result screen.
    LevelsConfigHelper::Current().config->multiplierCurve.items = {{1, 2}};
    std::int64_t before = Gold();
    StartMission("bakery-run");
    WinIn(110);
    EXPECT_TRUE(player.Sees("Bronze") && player.Sees("1:50") && player.Sees("900"));
    EXPECT_EQ(Gold() - before, 900);
    Continue();

    StartMission("bakery-run");
    WinIn(27);
    EXPECT_TRUE(player.Sees("missions.gold") && player.Sees("0:27") && player.Sees("855"));
    // 900 for the first win and 855 for the second make 1755. The third win below, in the same 27
    // seconds, brings 180, so 675 of the 855 were for medals not reached before.
    EXPECT_EQ(Gold() - before, 1755);

    // The outcome of the video is laid down before the button is pressed. A cancelled one must pay
    // nothing, so the sum stays at 1755.
    LayOverPlugins(R"({"ads": {"video": {"showVideoResult": "Cancel"}}})");
    player.Press("Multiply");
    player.Wait(4);
    EXPECT_EQ(Gold() - before, 1755);
    // If something still lies over the result screen after the cancelled video, Back removes it
    // before the next attempt.
    if (!Core::UI()->GetWindow("UIEndgameScreen")->IsEnabled()) player.Back();
    LayOverPlugins(R"({"ads": {"video": {"showVideoResult": "Success"}}})");
    player.GoTo("Multiply");
    // Asks three times for the same multiplication: the second call comes 0.02 seconds after the
    // first, while that one may still be at work, and the third after it has had 4 seconds. Just
    // one may pay, so 1755 + 855 gives 2610.
    for (int i = 0; i < 3; ++i) {
        Core::UI()->GetWindow<UIEndgameScreen>()->MultiplyRewards();
        player.Wait(i == 0 ? 0.02 : 4);
    }
    EXPECT_EQ(Gold() - before, 2610);
    EXPECT_TRUE(player.Sees("1,710"));
    Continue();

    StartMission("bakery-run");
    WinIn(27);
    EXPECT_EQ(Gold() - before, 2790);
    EXPECT_TRUE(player.Sees("180"));
}

TEST_F(OfferTest, TimeRunsOutAndTheRetryCanBeWon) {
    DriveOffAt("bakery-run");
    std::int64_t before = Gold();
    StartMission("bakery-run");
    // The comma makes both calls the body of the loop, so the display gets a frame at each of the
    // three times.
    for (float seconds : {95.f, 110.f, 140.48f}) SetClock(seconds), player.Step(); // past each medal
    // This is the time that is left, not the time driven: 140.48 + 9.5 puts the limit near 150
    // seconds. The wait of 10 seconds then outlasts it.
    EXPECT_TRUE(player.Sees("9.5"));
    player.Wait(10);
    EXPECT_TRUE(player.Sees("Time is up"));

    player.WaitFor("UIEndgameScreen");
    player.Step(2);
    player.Tap("Submit"); // Retry has the selection
    // The retry leads straight into the next countdown, without Continue and without the town in
    // between.
    WaitForGreen();
    EXPECT_FALSE(Shows("UIEndgameScreen"));
    WinIn(110);
    EXPECT_TRUE(player.Sees("missions.won") && player.Sees("900"));
    // The lost attempt neither costs Gold nor lessens the reward: the win after it pays the 900 of
    // a first one.
    EXPECT_EQ(Gold() - before, 900);
}

TEST_F(OfferTest, AReplayThatIsLostOrKilledTakesNothingBack) {
    DriveOffAt("kerbside");
    // The arrow must still lead to kerbside, the next mission, and both missions must be open. It
    // is asked after a loss and again after a restart.
    auto expectBothOpen = [&] {
        EXPECT_TRUE(ArrowLeadsTo("kerbside"));
        for (const char* id : {"bakery-run", "kerbside"})
            EXPECT_TRUE(Trigger(id).Enabled() && Mission(id).CanBeStarted()) << id;
    };
    StartMission("bakery-run");
    player.Tap("Pause");
    player.Press("GiveUp");
    WaitForResult();
    EXPECT_TRUE(player.Sees("missions.lost"));
    Continue();
    expectBothOpen();

    StartMission("bakery-run");
    // Ends the game in the middle of the mission. DriveOff then begins again from what was stored;
    // DriveOffAt would call OpenCareerUpTo once more and hide a loss of progress.
    StopCore();
    DriveOff();
    expectBothOpen();
}

// The player's own hatch is replaced by the trainer for the lesson and must be back in the town.
// No choice of cars may be offered, since the lesson settles the car.
TEST_F(OfferTest, ALessonIsDrivenInTheLentCar) {
    DriveOffAt("level09");
    OpenPanel("level09");
    EXPECT_FALSE(player.Sees("carChange.title"));
    player.Press("Start");
    WaitForGreen();
    EXPECT_EQ(Car()->VehicleID(), "trainer");
    WinIn(40);
    Continue();
    EXPECT_EQ(Car()->VehicleID(), "hatch");
}

TEST_F(OfferTest, WhatAPanelShowsDependsOnTheLevel) {
    // One row for each condition, with the answer expected in the town and the one expected in a
    // mission. Attributes stand in the same text as the name.
    const struct {
        const char* condition;
        bool inTown, inMission;
    } cases[] = {
        {"ShowElementIfMultiplayerMission", false, false},
        {"ShowElementIfMultiplayerMission showInMainLevel='true'", true, false},
        {"ShowElementIfSingleplayerMission", false, true},
        {"ShowElementIfMissionActive mission='Missions/bakery-run'", false, true},
        {"ShowElementIfHaveMoreAttempts", false, true},
        {"ShowElementIfHaveNoAttemptsLeft", false, false},
        {"ShowElementInOpenWorld", true, false},
        {"UIShowElementIfCanRetryMission", true, false},
        {"UIShowElementWhenIsNotRewinding", true, true},
        {"ShowElementIfInternetAvailable", false, false},
        {"ShowElementIfInTutorial", false, false},
        {"HideElementIfInReview", false, false},
    };
    auto expect = [&](bool isMission) {
        for (const auto& [condition, inTown, inMission] : cases) {
            // The text becomes a tag of its own: "ShowElementInOpenWorld" is built as
            // <ShowElementInOpenWorld/>. Elements are created anew for each pass, so no answer is
            // carried over from the town into the mission.
            auto element =
                FromText(Format("<template><object name='Element'><{0}/></object></template>", condition));
            EXPECT_EQ(element->Get<ShowElementWithConditionFullfiled>()->IsConditionFulfilled(),
                      isMission ? inMission : inTown)
                << condition << (isMission ? " in a mission" : " in the town");
        }
    };
    DriveOffAt("kerbside");
    expect(false);
    StartMission("bakery-run");
    expect(true);
}

TEST_F(OfferTest, AMissingCarIsCraftedOnTheWayToItsMission) {
    using Garage::CarStateManager;
    DriveOffAt("first-fare");
    // Sets each currency to exactly the price of the taxi. One Gold is then taken away, which
    // makes the car just too dear, and once it is returned the crafting must bring Gold down to 0.
    for (const Garage::CraftingCost& cost : CarStateManager::GetVehicleCraftAllCurrencyCosts("taxi"))
        Core::Store()->SetCurrencyCount(cost.currencyId, cost.currencyValue);
    Core::Store()->AddCurrency("Gold", -1);
    // OpenPanel would not do here: it waits for UIMissionPanel, while a missing car brings up the
    // panel of unmet requirements first.
    Trigger("first-fare").TriggerRemotely();
    player.WaitFor("UIMissionReqNotMetPanel");
    player.Inspect("UIMissionReqNotMetPanel");
    EXPECT_TRUE(player.Sees("missions.lacksGold") && player.Sees("popup.toShop"));
    // Calls the method directly, past whatever the button allows, to show that the crafting itself
    // refuses when the Gold falls short.
    Core::UI()->GetWindow<UIMissionReqNotMetPanel>()->CraftVehicle();
    player.Wait(1);
    EXPECT_TRUE(Shows("UIMissionReqNotMetPanel") && !CarStateManager::IsVehicleBought("taxi"));
    player.Back();
    player.Wait(0.5);

    Core::Store()->AddCurrency("Gold", 1);
    Trigger("first-fare").TriggerRemotely();
    player.Press("Craft");
    player.WaitFor("UIMissionPanel");
    EXPECT_EQ(Gold(), 0);
    player.Press("Start");
    WaitForLevel();
    EXPECT_EQ(Car()->VehicleID(), "taxi");
}

TEST_F(OfferTest, TheCardOpensTheChoiceOfCars) {
    DriveOffAt("bakery-run");
    // Gives the player a second car, so that one step to the right in the choice has somewhere to
    // go.
    Garage::CarStateManager::CraftVehicleDebug("saloon");
    OpenPanel("bakery-run");
    player.Press("Career/Car");
    player.WaitFor("UICarChangeWindow");
    player.Tap("MoveRight");
    player.Tap("Submit");
    player.WaitFor("UIMissionPanel");
    player.Press("Start");
    WaitForLevel();
    EXPECT_EQ(Car()->VehicleID(), "saloon");
}

TEST_F(OfferTest, ThePanelStartsTheMissionThatItShows) {
    DriveOffAt("kerbside");
    Core::UI()->GetWindow<MapWindow>()->Show();
    player.Wait(1);
    auto marker = Core::UI()->GetWindow<MapWindow>()->ItemOf(*Trigger("bakery-run").Get<NavigationPoint>());
    As<MissionNavigationItem>(marker)->Select();
    player.Tap("Submit");
    player.WaitFor("UIMissionPanel");
    // With the panel open for bakery-run, another trigger reports in two ways, by call and by the
    // car on its mark. Neither may exchange the mission that Start will load.
    Trigger("kerbside").TriggerRemotely();
    for (float metres : {0.f, 30.f}) { // the car rolls through another mark
        const Transform& mark = Trigger("kerbside").Transform();
        // First on the mark, then 30 behind it along its own axis, so the car both enters the
        // trigger and leaves it.
        Car()->PlaceAt(mark.ToWorld({0, 0.05f, -metres}), mark.Rotation());
        player.Wait(0.5);
    }
    player.Press("Start");
    WaitForGreen();
    EXPECT_EQ(LevelName(), "bakery-run");
}

TEST_F(OfferTest, TheHudsKeysWaitForTheWindowThatHasTheFocus) {
    DriveOffAt("bakery-run");
    Handle<Nembrio::UI::IWindow> map = Core::UI()->GetWindow<MapWindow>();
    Core::UI()->ShowWindow("DailyMissionsWindow");
    player.WaitFor("DailyMissionsWindow");
    player.Tap("Map");
    // Gives the map a second in which it could open; checked at once, a hidden map would prove
    // little.
    player.Wait(1);
    EXPECT_TRUE(map->IsHidden()) << "a mission started from there would run beneath the window";
    player.Tap("SidePanel");
    EXPECT_FALSE(Core::UI()->GetWindow<UISidePanel>()->IsExtended());
    Core::UI()->HideWindow("DailyMissionsWindow");
    player.Wait(1);
    player.Tap("Map");
    player.Wait(1);
    EXPECT_FALSE(map->IsHidden());
}

TEST_F(OfferTest, TheTownsCountdownOpensTheNextMissionButNotUnderThePause) {
    DriveOffAt("bakery-run");
    Gameplay::StartMissionTimer::Instance().ResetProlong(62);
    player.Wait(1);
    EXPECT_FALSE(player.Sees("missions.next"));
    player.Wait(1.5);
    // 1 + 1.5 seconds have gone from 62, which leaves 59.5 and is shown as 00:59.
    EXPECT_TRUE(player.Sees("[00:59]"));

    // One second is left when the pause begins and the pause lasts two, so the countdown gets its
    // chance to run out underneath it.
    Gameplay::StartMissionTimer::Instance().ResetProlong(1);
    player.Tap("Pause");
    player.Wait(2);
    player.Back();
    player.Wait(47);
    EXPECT_FALSE(Shows("UIMissionPanel")) << "a red light is no reason to ask";
    // The standing car is asked between 47 and 52 seconds after the pause is left.
    player.Wait(5);
    EXPECT_TRUE(Shows("UIMissionPanel") && player.Sees("mission.bakery-run.title"));
}

TEST_F(OfferTest, AStuckCarIsOfferedTheWayBack) {
    DriveOffAt("bakery-run");
    player.Wait(4);
    EXPECT_FALSE(player.Sees("pause.road"));
    Handle<SceneObject> wall =
        FromText(R"(<template><object name="Wall"><BoxCollider size="8 6 1"/></object></template>)");
    // The wall is 1 thick and its centre lies 3.2 ahead, so its near face is 2.7 from the car's
    // origin. It takes the car's rotation to stand square to it.
    wall->Transform().SetPosition(Car()->Transform().ToWorld({0, 0, 3.2f}));
    wall->Transform().SetRotation(Car()->Transform().Rotation());
    player.Hold("Throttle", 4.5);
    EXPECT_TRUE(player.Sees("pause.road"));
    player.Wait(8);
    EXPECT_TRUE(player.Sees("pause.road")) << "he still stands there";
    // Without throttle the offer outlasts 8 seconds and is gone after 10.
    player.Wait(2);
    EXPECT_FALSE(player.Sees("pause.road"));

    player.Hold("Throttle", 4.5);
    EXPECT_TRUE(player.Sees("pause.road"));
    wall->Destroy();
    // Four seconds are fewer than the eight it outlasted above, so here it is the driving and not
    // the passing of time that takes the offer away.
    player.Hold("Throttle", 4);
    EXPECT_FALSE(player.Sees("pause.road")) << "he drives again";
}

TEST_F(OfferTest, TheCountOfMessagesEndsOnceOrIsCancelled) {
    DriveOffAt("level09");
    std::string heard;
    auto play = [&] {
        CountDownWindow::Init()->PlayCountDown([&] { heard += "end "; }, [&] { heard += "stop "; });
    };
    // The first count is left to run: silent at 2.3 seconds, ended by 4.3. The second is stopped
    // at 2.3 and then given the time in which it would have ended, so a late "end" would show in
    // the text.
    play();
    player.Wait(2.3);
    EXPECT_EQ(heard, "");
    player.Wait(2);
    play();
    player.Wait(2.3);
    CountDownWindow::Init()->StopCountDown();
    player.Wait(2);
    EXPECT_EQ(heard, "end stop ");
}

} // namespace
} // namespace Lotmark
