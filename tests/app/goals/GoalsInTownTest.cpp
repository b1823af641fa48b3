/*
 * Plays the daily missions, daily rewards and milestones in the running town, the way a player
 * meets them: driving, pressing buttons, opening the garage, winning a mission. The tests bring
 * about a state by raising game events or changing progress directly, then check what the windows,
 * badges and balances show. The driving helper measures the metres itself, so that the game's own
 * count has something independent to be held against. One suite repeats the claiming for keyboard,
 * gamepad and mouse, and the last one saves pictures of the windows in two languages and screen
 * shapes.
 */
#include "engine/physics/BoxCollider.h"
#include "engine/ui/Selectable.h"
#include "framework/core/services/ILocalizationService.h"
#include "game/flow/states/CarLock.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/cars/ChangeCarOnGameplay.h"
#include "game/progression/milestones/SideMilestonesPanel.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/ui/indicators/Indicator.h"
#include "game/world/roads/SpeedUnitSettings.h"
#include "tests/app/goals/GoalsTest.h"
#include "tests/support/player/Sight.h"

namespace Lotmark {
namespace {

using namespace engine;

class GoalsInTownTest : public GoalsTest {
protected:
    // At full throttle on flat ground high above the town; the car is put back before the edge. Answers the
    // metres.
    float DriveOnPlateau(const std::function<bool(float metres)>& isOver) {
        // The box is 2 thick and its centre lies 1 below top, so its upper face is at the height
        // of 300 where the car is placed. It reaches 500 to each end along z: a lap starts at -450
        // and stops past +400, about 850 metres with some 100 left before the edge.
        const Vector3 top = {Car()->Transform().Position().x, 300, Car()->Transform().Position().z};
        Handle<SceneObject> ground = Create("Plateau");
        ground->Transform().SetPosition(top - Vector3::Up());
        ground->Add<BoxCollider>()->SetSize({400, 2, 1000});
        ground->SetLayer(Layers::Find("Chanks"));
        float metres = 0;
        const InputDevice device = player.Device();
        // The throttle is held on the keyboard whatever device the test plays with; that device is
        // put back at the end.
        player.Use(InputDevice::Keyboard);
        player.Set("Throttle", true);
        // A goal longer than one lap is reached by setting the car back to the start and going on
        // with the same sum. isOver is asked both here and in each check within the lap, so it
        // must bear being called twice with the same metres.
        while (!isOver(metres)) {
            Car()->PlaceAt(top - Vector3::Forward() * 450, {});
            player.Step();
            // Taken after the car has been set back and a step has passed, so the jump from the
            // far end to the start is not added to the metres.
            Vector3 last = Car()->Body()->Position();
            player.WaitUntil(
                "the edge",
                [&] {
                    const Vector3 now = Car()->Body()->Position();
                    // exchange hands out the former position and stores the new one, so each check
                    // adds just the stretch since the one before.
                    metres += Distance(std::exchange(last, now), now);
                    return last.z > top.z + 400 || isOver(metres);
                },
                120);
        }
        player.Set("Throttle", false);
        player.Use(device);
        // The car leaves before the ground is destroyed; the other way round it would be left
        // hanging 300 up with nothing beneath it.
        Car()->PlaceAt(PlaceOf("Home.exit1"), Places::Find("Home.exit1")->Transform().Rotation());
        ground->Destroy();
        player.Step(5);
        return metres;
    }
    // Stops at the first check that finds the goal reached, so the result is a little more than
    // the goal. Callers add up the result, not the goal they asked for.
    float DriveOnPlateau(float goal) {
        return DriveOnPlateau([goal](float metres) { return metres >= goal; });
    }
    // Reads the number from the indicator itself. The side panel and the named object must exist,
    // since nothing on the way is checked for null.
    static int Badge(std::string_view name) {
        return Core::UI()
            ->GetWindow<Nembrio::UI::Window>("UISidePanel")
            ->Object()
            .FindBelow(name)
            ->Get<Indicator>()
            ->Value();
    }
    static bool CarIsFree() { return !GameplayState::Instance()->carLock->IsHeld(); }
};

// Runs a test once for each input device. The device is chosen in the constructor, before the test
// body starts the game.
class GoalsDeviceTest : public GoalsInTownTest, public testing::WithParamInterface<InputDevice> {
protected:
    GoalsDeviceTest() { player.Use(GetParam()); }

    // With keyboard or gamepad some control must be selected and bear this name. The mouse needs
    // no selection, so for it the answer is always true. The two steps give the window time to
    // move its selection after a press.
    bool KeysAreOn(std::string_view control) {
        player.Step(2);
        return GetParam() == InputDevice::Mouse ||
               (Sight::Selected() && Sight::Selected()->Object().Name() == control);
    }
};
INSTANTIATE_TEST_SUITE_P(, GoalsDeviceTest,
                         testing::Values(InputDevice::Keyboard, InputDevice::Gamepad, InputDevice::Mouse),
                         DeviceName);

TEST_F(GoalsInTownTest, OnlyWhatIsDrivenCounts) {
    Begin([] { Core::Store()->UnlockStoreItem("saloon"); });
    PressDrive();
    WaitForLevel();
    player.Wait(1.5);
    // The quantity is in kilometres: 3 here stands for the 3000 metres expected at the end. The
    // first three drives make about 1800 of them, with a pause, a garage visit and a change of car
    // in between, and the last drive brings the rest.
    SetMissions({{"DriveDistance", 3}});
    auto& mission = Kind("DriveDistance");
    float metres = DriveOnPlateau(700);
    player.Tap("Pause");
    player.Wait(2);
    player.Back();
    player.Wait(1);
    metres += DriveOnPlateau(500);
    VisitGarage();
    metres += DriveOnPlateau(600);
    ChangeCarOnGameplay::SwapFor("saloon");
    WaitForLevel();
    float most = 0;
    // Ends when the mission does, not at a number of metres, so the sum tells at what distance the
    // game thought it finished. On the way it checks that the progress does not fall.
    metres += DriveOnPlateau([&](float) {
        EXPECT_GE(mission.ObjectiveDone(), most);
        most = mission.ObjectiveDone();
        return !mission.Active();
    });
    EXPECT_NEAR(metres, 3000, 30);
    // The fifth milestone counts the same kilometres by itself; 0.05 allows it 50 metres of
    // difference.
    auto counted = [] { return Chain::All()[4]->ObjectiveDone(); };
    EXPECT_NEAR(counted(), 3, 0.05);

    OpenCareerUpTo("ring-race");
    // Starting the mission moves the car to another place. That jump may add no more than 11
    // metres.
    float before = counted();
    StartMission("ring-race");
    EXPECT_NEAR(counted(), before, 0.011);
    player.Hold("Throttle", 6);
    // Read anew after the six seconds of throttle, so the check at the end covers just the
    // rewinding: one that is undone and then a jump back of 5.5 seconds. Neither may count as
    // driving.
    before = counted();
    GameplayCommands::StartTimeRewind();
    player.WaitUntil("the rewind",
                     [] { return BaseGameRecorder::Instance()->recorderState == RecorderState::Rewinding; });
    BaseGameRecorder::Instance()->SetTime(1);
    BaseGameRecorder::Instance()->UndoRewind();
    player.Step(2);
    BaseGameRecorder::Instance()->ImmediatelyGoBackInTime(5.5f);
    BaseGameRecorder::Instance()->StartRecording();
    player.Wait(0.5);
    EXPECT_NEAR(counted(), before, 0.011);
}

TEST_F(GoalsInTownTest, EachGoLeadsToItsPlaceAndFreesTheCar) {
    StartInTown();
    // Each kind of mission with the window its button opens. An empty name means that the missions
    // window just closes and the player drives on.
    const std::pair<const char*, std::string_view> rows[] = {{"DriveDistance", ""},
                                                             {"CompleteMissions", "UINavigationMap"},
                                                             {"OpenCrates", "LootWindow"},
                                                             {"CollectIdleIncomes", "GarageWindow"},
                                                             {"UpgradeCar", "GarageWindow"}};
    for (auto [kind, place] : rows) {
        SCOPED_TRACE(kind);
        SetMissions({{kind, 2}});
        Open(missionsWindow);
        EXPECT_FALSE(CarIsFree());
        player.Press("Go");
        if (!place.empty()) player.WaitFor(place);
        player.Wait(1);
        // The garage is left by way of the level, which has to be waited for; the other windows
        // close with Back.
        if (place == "GarageWindow")
            LeaveGarage();
        else if (!place.empty())
            player.Back();
        player.Wait(1);
        EXPECT_TRUE(CarIsFree() && !Shows(missionsWindow) && !Core::UI()->GetCurrentFocusedWindow());
        // Go leads to the place but must not finish or abort the mission.
        EXPECT_TRUE(Kind(kind).Active());
    }
}

TEST_F(GoalsInTownTest, TheRewardWaitsForItsTurnAndComesOnce) {
    StartInTown();
    // Going in and out of the garage reloads the level; the day's missions must come through five
    // such visits unchanged.
    const Daily::Missions today = Daily::GetActiveMissions();
    for (int i = 0; i < 5; ++i) VisitGarage();
    EXPECT_TRUE(Daily::GetActiveMissions() == today);
    OpenCareerUpTo("ring-race");
    StartMission("ring-race");
    // The day ends in the middle of a mission. The reward has to wait until the player is back in
    // town.
    EndDay();
    player.Wait(3);
    EXPECT_FALSE(Shows(rewardsWindow) || player.Sees("Breadwinner"));
    GameplayCommands::LeaveMissionAndLoadLevel0();
    player.WaitFor(rewardsWindow);
    player.Press("Claim");
    player.Wait(3);
    EXPECT_TRUE(!Shows(rewardsWindow) && CarIsFree());

    Garage::GarageUtils::OpenGarage(*Garage::GarageModule::GetGarageInfo("MainGarage"));
    player.WaitFor("GarageWindow");
    EndDay();
    player.WaitFor(rewardsWindow);
    player.Wait(1.5);
    // Leaving with Back moves the day counter on as well: it reads 2 after this second window,
    // then 3 and 4 after the two below.
    player.Back();
    player.WaitFor("GarageWindow");
    EXPECT_EQ(Rewards::Today()->dayCounter, 2);

    EndDay();
    player.WaitFor(rewardsWindow);
    EndDay(); // the next one begins before he has claimed
    // Two days have ended with one window open, so a second window must follow once the first is
    // closed, and after it no third.
    for (int day = 3; day <= 4; ++day) {
        player.WaitFor(rewardsWindow);
        player.Wait(1.5);
        player.Back();
        WaitUntilClosed(rewardsWindow);
        EXPECT_EQ(Rewards::Today()->dayCounter, day);
    }
    player.Wait(3);
    EXPECT_FALSE(Shows(rewardsWindow));
    player.Press("PlayerProfileTopPanel/Milestones");
    player.WaitFor(milestonesWindow);
    player.Back();
    player.WaitFor("GarageWindow");
}

TEST_P(GoalsDeviceTest, ThePlayerClaimsAMissionARewardAndTwoMilestones) {
    DriveOffAt("bakery-run");
    player.Wait(3);
    EXPECT_FALSE(Shows(rewardsWindow));
    auto gold = Gold();
    // The first stop lets the next day begin; the kill further down comes while the reward is
    // still unclaimed. The window must therefore come again, and the 500 gold must be paid once
    // over both starts.
    StopCore();
    SetDay(2);
    StartInTown();
    player.WaitFor(rewardsWindow);
    KillCore();
    StartInTown();
    player.WaitFor(rewardsWindow);
    player.Press("Claim");
    WaitUntilClosed(rewardsWindow);
    EXPECT_EQ(Gold(), gold + 500);

    SetMissions({{"DriveDistance", 3}, {"CompleteMissions", 2}});
    // Three kilometres are about 1.86 miles, which the text rounds to the 2 looked for below.
    TrafficSystem::SpeedUnitSettings::IsMphUnit()->SetValue(true);
    const std::string part = Kind("CompleteMissions").RewardCurrency();
    const auto parts = Balance(part);
    // The quantity is 2, so this completes the mission and the badge shows one reward to claim.
    // Claiming it brings 2 of the part and takes the badge back to 0.
    Kind("CompleteMissions").IncreaseObjectiveDone(2);
    EXPECT_EQ(Badge("DailyMissionsBadge"), 1);
    OpenFromSidePanel("DailyEntry", missionsWindow);
    EXPECT_TRUE(player.Sees("Drive 2 miles"));
    EXPECT_TRUE(KeysAreOn("Claim"));
    player.Press("Claim");
    EXPECT_TRUE(KeysAreOn("Go"));
    Close(missionsWindow);
    EXPECT_EQ(std::pair(Balance(part), Badge("DailyMissionsBadge")), std::pair(parts + 2, 0));

    // Raised by hand, so no car has to be upgraded in the garage. With the mission won below there
    // are two milestones to claim, one after the other.
    Garage::CarStateManager::VehicleUpgraded.Raise();
    StartMission("bakery-run");
    WinIn(50);
    // The milestones must not cover the result; their window comes after Continue.
    EXPECT_FALSE(Shows(milestonesWindow));
    Continue();
    player.WaitFor(milestonesWindow);
    gold = Gold();
    const auto diamonds = Balance("Diamonds");
    player.Wait(0.7);
    player.Press("Claim");
    EXPECT_EQ(std::pair(Gold(), Balance("Diamonds")), std::pair(gold + 300, diamonds + 5));
    player.Wait(0.7);
    player.Press("Claim");
    Close(milestonesWindow);
    player.Wait(1);
    EXPECT_TRUE(Chain::CurrentMilestoneID() == 2 && Badge("MilestonesBadge") == 0 && CarIsFree());
    EXPECT_TRUE(player.Sees("Collect cars: 2"));
    while (!Chain::AllMilestonesCompleted()) Chain::CompleteMilestone();
    player.Step(2);
    EXPECT_TRUE(player.Sees("ALL MILESTONES COMPLETED"));
}

using LongGoalPictures = GoalsInTownTest;

// Below build/play/pictures; look at them after a change.
TEST_F(LongGoalPictures, EachWindowInItsStates) {
    StartInTown();
    // Takes two pictures per state, a nearly square one in German and a wide one in Arabic. An
    // empty window name is for the plain view of the town, where there is no window to inspect.
    auto picture = [&](const std::string& name, std::string_view window) {
        for (auto [language, width, height] : {std::tuple("German", 1024, 768), {"Arabic", 1260, 540}}) {
            Core::Localization()->SetActiveLanguage(language);
            Screen::SetResolution(width, height, false);
            player.Step(5);
            player.Picture("goals-" + name + "-" + language);
            if (!window.empty()) player.Inspect(window);
        }
    };
    SetMissions(
        {{"DriveDistance", 5}, {"CompleteMissions", 3}, {"OpenCrates", 2}, {"FinishAllDailyMissions", 0}});
    // The order gives each mission its own state. The drive stands at 1.26 of 5; the crates are
    // finished before the claiming and so are shown as claimed; the completed missions are
    // finished after it and still wait for their claim.
    Kind("DriveDistance").IncreaseObjectiveDone(1.26f);
    Kind("OpenCrates").ForceFinish();
    Daily::ClaimUnclaimedMissions();
    Kind("CompleteMissions").ForceFinish();
    Open(missionsWindow);
    picture("missions", missionsWindow);
    Close(missionsWindow);

    // Credits four days, so that the window has a history to show.
    for (int day = 0; day < 4; ++day) Rewards::AddToHistory(Rewards::CreditToday());
    Open(rewardsWindow);
    player.Wait(2);
    picture("rewards", rewardsWindow);
    player.Back();
    WaitUntilClosed(rewardsWindow);

    Chain::CompleteMilestone();
    Chain::CurrentMilestone()->SetObjectiveDone(2);
    Open(milestonesWindow);
    player.Wait(1);
    picture("milestone", milestonesWindow);
    Close(milestonesWindow);
    picture("hud", "");
    // Nothing opens the window here: finishing the milestone makes it come by itself, and the
    // picture needs it on the screen.
    Chain::CurrentMilestone()->ForceFinishMission();
    player.Wait(0.8);
    picture("milestone-finished", milestonesWindow);
    Close(milestonesWindow);
    picture("hud-finished", "");
    scenes.Find<Milestones::SideMilestonesPanel>()->Hide();
    player.Press("SidePanelButton");
    player.Wait(0.5);
    picture("hud-folded", "");
    player.Back();
    while (!Chain::AllMilestonesCompleted()) Chain::CompleteMilestone();
    Garage::GarageUtils::OpenGarage(*Garage::GarageModule::GetGarageInfo("MainGarage"));
    player.WaitFor("GarageWindow");
    Open(milestonesWindow);
    picture("all-done", milestonesWindow);
}

} // namespace
} // namespace Lotmark
