/*
 * Drives the debug window as a tester does: F12 shows or hides it, panels open by id, and sliders
 * and buttons act on the running game. The checks cover what each tool changes, what it must
 * refuse, and what must stay untouched after a mere look. DebugWindowTest switches debug mode on
 * in its constructor; the room tests do so themselves before the game begins, and
 * NoDebugWindowTest leaves it off to show that the window then does not exist. In a room with
 * ordinary rules, most of the tools have to be shut off.
 */
#include "engine/input/DeviceEvents.h"
#include "engine/physics/PhysicsSettings.h"
#include "engine/render/Camera.h"
#include "engine/render/Material.h"
#include "game/common/util/DebugSwitches.h"
#include "game/ui/labels/FPSLabel.h"
#include "game/world/props/FlockController.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/WeatherManager.h"
#include "tests/app/garage/GarageTest.h"
#include "tests/app/session/RoomTest.h"
#include "tests/app/session/SecondPlayer.h"
#include "tools/debug/window/DebugMode.h"
#include "tools/debug/window/UIDebugWindow.h"

namespace Lotmark::Performance {

using namespace engine;

namespace {

// The key stays down for two steps so that the game sees the press, and the steps after the
// release let the window appear or go.
void PressF12(Player& player) {
    DeviceEvents::KeyDown(Key::F12);
    player.Step(2);
    DeviceEvents::KeyUp(Key::F12);
    player.Step(3);
}

// F12 toggles, so it is pressed only while the window is missing or hidden; otherwise it would
// close the window this call needs.
void OpenPanel(Player& player, const std::string& id) {
    if (!UIDebugWindow::Instance() || UIDebugWindow::Instance()->IsHidden()) PressF12(player);
    player.WaitFor("UIDebugWindow");
    player.Press(id);
    player.Step(3);
}

// Finds the control by its caption, so "Gravity Y" leads to the object "Gravity YSlider". The
// panel that holds it must have been opened before.
Handle<UI::Slider> SliderOf(const std::string& caption) {
    return UIDebugWindow::Instance()->Object().FindBelow(caption + "Slider")->Get<PropertySlider>()->slider;
}

class DebugWindowTest : public Garage::GarageTest {
protected:
    DebugWindowTest() { DebugMode::SwitchOn(); }

    // Expects a hidden window, since it begins with the toggle, and leaves it hidden again. The
    // list of panels includes the inactive ones, as no more than one is open at a time.
    void VisitEveryPanel(bool takesPictures) {
        PressF12(player);
        for (const Handle<DebugPanel>& panel :
             UIDebugWindow::Instance()->Object().GetAllBelow<DebugPanel>(true)) {
            OpenPanel(player, panel->id);
            EXPECT_EQ(UIDebugWindow::Instance()->ActivePanel(), panel) << panel->id;
            if (takesPictures) player.Picture(Format("debug-{0}-{1}", Screen::Width(), panel->id));
        }
        player.Back();
        player.Step(3);
        EXPECT_TRUE(UIDebugWindow::Instance()->IsHidden());
    }
};

using NoDebugWindowTest = FlowTest;
using LongDebugPictures = DebugWindowTest;
using LongWaitDebugRoomTest = RoomTest;

TEST_F(NoDebugWindowTest, APlayerNeverMeetsIt) {
    DriveOff();
    PressF12(player);
    EXPECT_FALSE(UIDebugWindow::Instance());
    EXPECT_FALSE(Core::UI()->GetWindow("UIDebugWindow"));
}

TEST_F(DebugWindowTest, EveryPanelOpensInEveryStateByGamepadAndChangesNothing) {
    player.Use(InputDevice::Gamepad);
    Begin();
    player.WaitFor("UIStartScreen");
    VisitEveryPanel(false);
    PressDrive();
    WaitForLevel();
    // An unusual value as a marker: a panel that wrote its own default on opening would overwrite
    // it.
    Camera::Main()->far = 900;
    VisitEveryPanel(false);
    player.WaitFor("UIGameplayButtonsHUD");
    EXPECT_EQ(Camera::Main()->far, 900);
    EXPECT_EQ(physicsSettings.Gravity().y, -9.81f);
    EXPECT_TRUE(resources.Load<Material>("Materials/Main")->HasKeyword("SNOW_OFF"));
    Enter("MainGarage");
    VisitEveryPanel(false);
    player.WaitFor("GarageWindow");
}

TEST_F(DebugWindowTest, ATesterCheatsWhileHisCarStands) {
    DriveOff();
    PressF12(player);
    Vector3 parked = Car()->Transform().Position();
    player.Hold("Throttle", 1);
    // The throttle is held for a second, yet the car stays within 0.2 of its place, because the
    // open window keeps input from the car.
    EXPECT_LT((Car()->Transform().Position() - parked).Length(), 0.2f);
    // Typed in capitals to show that case does not matter for a panel id.
    player.Type("Panel id", "CHEATS");
    player.Step(3);
    Handle<Dropdown> currencies = UIDebugWindow::Instance()->GetBelow<Dropdown>();
    auto ids = currencies->Options();
    currencies->Open();
    player.Step(3);
    player.Back();
    player.Step(3);
    // One step back closes the list but not the window behind it.
    EXPECT_TRUE(!currencies->IsOpen() && UIDebugWindow::IsOpen());
    currencies->SetSelectedIndex(int(std::ranges::find(ids, "Gold") - ids.begin()));
    // The first amount is taken; "12x" is no number and the last is beyond 32 bits, so both leave
    // 5000. Taking away 100,000 must also change nothing, as the balance can't cover it.
    for (const char* amount : {"5000", "12x", "99999999999"}) {
        player.Type("Amount", amount);
        player.Press("Set");
        player.Press("-100,000");
        EXPECT_EQ(Core::Store()->GetCurrencyCount("Gold"), 5000) << amount;
    }
    player.Press("Finish this mission");
    player.Press("Draw new missions");
    player.Type("Panel id", "nonsense");
    // An unknown id leaves no panel active.
    EXPECT_FALSE(UIDebugWindow::Instance()->ActivePanel());
    PressF12(player);
    player.Hold("Throttle", 2);
    EXPECT_GT((Car()->Transform().Position() - parked).Length(), 1);
}

TEST_F(DebugWindowTest, ATesterTunesThePhysicsAndTheWeather) {
    DriveOff();
    OpenPanel(player, "physics");
    SliderOf("Gravity Y")->SetValue(-2);
    SliderOf("Time step")->SetValue(0.04f);
    EXPECT_EQ(physicsSettings.Gravity(), Vector3(0, -2, 0));
    std::int64_t steps = PhysicsStep();
    player.Wait(1);
    // One second at 0.04 a step makes 1 / 0.04 = 25 physics steps, give or take one at the edges.
    EXPECT_NEAR(double(PhysicsStep() - steps), 25, 1);
    OpenPanel(player, "physics");
    player.Press("Reset");
    // The reset has to reach both the physics settings and the sliders that show them.
    EXPECT_EQ(physicsSettings.StepTime(), 0.02f);
    EXPECT_EQ(SliderOf("Gravity Y")->Value(), -9.81f);
    for (float gravity : {-30.f, 30.f}) { // from its stops the car falls up, and lives
        SliderOf("Gravity Y")->SetValue(gravity);
        player.Wait(0.2);
    }
    player.Press("Reset");

    OpenPanel(player, "weather");
    Handle<Weather::DayNightCycle> cycle = Weather::WeatherManager::Instance()->dayNightCycle;
    float cycleTime = cycle->cycleTime;
    // A cycle time must be a number above zero; anything else keeps the old value.
    for (const char* refused : {"0", "-5", "abc"}) {
        player.Type("Cycle time", refused);
        player.Press("Set cycle time");
        EXPECT_EQ(cycle->cycleTime, cycleTime) << refused;
    }
    SliderOf("Time of day")->SetValue(0.75f);
    player.Wait(1);
    EXPECT_EQ(cycle->timeOfDay, Weather::TimeOfDay::NIGHT);
}

TEST_F(DebugWindowTest, ATesterLooksAtShadersLayersBirdsAndTheFrameRate) {
    DriveOff();
    OpenPanel(player, "rendering");
    SliderOf("_Blend")->SetValue(1);
    player.Step(2);
    EXPECT_TRUE(player.Sees("BLEND_ON"));

    OpenPanel(player, "performance");
    player.Press("Previous layer");
    EXPECT_TRUE(player.Sees("Layer 30"));
    // The first step back lands on the last page and the next ones count down from there.
    for (const char* page : {"4/4", "3/4", "2/4"}) {
        player.Press("Previous page");
        player.Step(2);
        EXPECT_TRUE(player.Sees(page));
    }

    OpenPanel(player, "birds");
    Handle<FlockController> flock = scenes.Find<FlockController>();
    player.Press("BirdFlockButton: " + flock->Object().Name());
    SliderOf("Birds")->SetValue(3);
    player.Wait(1);
    EXPECT_EQ(flock->desiredCount, 3);
    // The flock may hold fewer birds than wanted, but no more than that.
    EXPECT_LE(flock->Count(), 3);

    player.Press("Frame rate");
    PressF12(player);
    // With game time stopped the label must still count real frames. The 90 steps give it time to
    // settle, and a label without a value counts as 0 and fails.
    Clock::SetTimeScale(0);
    player.Step(90);
    EXPECT_NEAR(
        As<Component>(Core::UI()->GetWindow("DebugFrameRate"))->GetBelow<FPSLabel>()->Fps().value_or(0),
        1 / Clock::UnscaledFrameTime(), 1);
}

TEST_F(DebugWindowTest, ALockedMissionStartsFromTownGarageAndMission) {
    DriveOff();
    // The order gives each kind of start: grand-tour from the first drive, level00 out of a
    // mission, grand-tour again from the garage, and the rest straight from the mission before.
    for (std::string mission :
         {"grand-tour", "level00", "grand-tour", "kerbside", "joint-parking", "joint-chase"}) {
        OpenPanel(player, "missions");
        player.Press(mission + "Button");
        WaitForLevel();
        player.Wait(5);
        ASSERT_EQ(LevelsConfigHelper::LoadedMission()->Identifier(), mission);
        // level00 is exempt, as it need not count as a started mission.
        EXPECT_TRUE(mission == "level00" || LevelsConfigHelper::LoadedMission()->IsStarted());
        EXPECT_TRUE(UIDebugWindow::Instance()->IsHidden());
        if (mission == "level00") Enter("MainGarage");
    }
    OpenPanel(player, "analytics");
    UIDebugWindow::Instance()->Object().FindBelow("EventButtonlevel_start")->Get<UI::Button>()->Press();
    player.Step(2);
    EXPECT_FALSE(player.Sees("No event is chosen"));
}

TEST_F(DebugWindowTest, ItTakesPressesDuringARewind) {
    DriveOff();
    // Four seconds of driving give the rewind something to play back.
    player.Hold("Throttle", 4);
    GameplayCommands::StartTimeRewind();
    player.Wait(0.5);
    ASSERT_TRUE(Moment::isRewinding);
    OpenPanel(player, "cheats");
    EXPECT_TRUE(UIDebugWindow::Instance()->ActivePanel());
    // Opening a panel must not break off the rewind.
    EXPECT_TRUE(Moment::isRewinding);
}

TEST_F(LongWaitDebugRoomTest, CheatsEndAtTheDoor) {
    // The fixture for rooms does not switch debug mode on, so this has to come before the game
    // begins.
    DebugMode::SwitchOn();
    Begin();
    StartServer();
    // The server runs in real time, so the player's clock has to keep pace with it.
    player.KeepToWallClock();
    player.WaitFor("UIStartScreen");
    OpenPanel(player, "physics");
    // Two cheats are set before the room is joined, to show that entering it takes both back.
    SliderOf("Gravity Y")->SetValue(-2);
    DebugSwitches::ignoreMissionsRequirements = true;
    PressF12(player);
    PressDrive();
    WaitForLevel();
    WaitForRoom(player);
    EXPECT_EQ(physicsSettings.Gravity().y, -9.81f);
    EXPECT_FALSE(DebugSwitches::ignoreMissionsRequirements);
    for (const char* id :
         {"ui", "physics", "weather", "gamemodes", "missions", "cheats", "traffic", "performance"}) {
        // The window still opens in a room, but these panels must stay shut. "quality" below is
        // the counterpart that may open.
        OpenPanel(player, id);
        EXPECT_FALSE(UIDebugWindow::Instance()->ActivePanel()) << id;
    }
    OpenPanel(player, "quality");
    EXPECT_TRUE(UIDebugWindow::Instance()->ActivePanel());
}

TEST_F(LongWaitDebugRoomTest, ATesterMeetsOnlyTesters) {
    DebugMode::SwitchOn();
    JoinAndDriveOff();
    SecondPlayer ordinary(player, Address());
    ordinary.DriveOff();
    SecondPlayer tester(player, Address());
    // Debug mode is set inside the second tester's own game, and before it drives off, since it
    // decides whom that player meets.
    tester.Do([](Guest&) { DebugMode::SwitchOn(); });
    tester.DriveOff();
    player.Wait(2);
    auto countCars = [](Guest&) { return Multiplayer::RoomCars::Cars().size(); };
    // Three players have joined. The ordinary one counts a single car, while the tester counts
    // two, those of the testers.
    EXPECT_EQ(ordinary.Do(countCars), 1u);
    EXPECT_EQ(tester.Do(countCars), 2u);
}

TEST_F(LongDebugPictures, OfEveryPanel) {
    DriveOff();
    // VisitEveryPanel puts the width into the picture's name, so the second size does not
    // overwrite the first.
    for (auto [width, height] : {std::pair{1920, 1080}, {1024, 768}}) {
        Screen::SetResolution(width, height, false);
        VisitEveryPanel(true);
    }
    OpenPanel(player, "cheats");
    player.Press("Frame rate");
    player.Press("Stopwatch");
    UIDebugWindow::Instance()->GetBelow<Dropdown>()->Open();
    player.Wait(1);
    player.Picture("debug-list");
}

} // namespace

} // namespace Lotmark::Performance
