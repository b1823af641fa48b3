/*
 * Plays the game's screens through a simulated player and checks what the player would see, hear
 * or find saved: driving, pause, menus, settings, dashboard and music. The first fixture supplies
 * the steps that the tests share, which build on each other: the start screen comes first, then
 * the wheel, and the pause can be opened from there. Tests that restart the game stop or kill it
 * in between, to tell saved state from state that merely stayed in memory. A second fixture,
 * derived from the first, walks the same path in several languages and screen shapes and saves
 * pictures for a person to look at.
 */
#include "engine/input/DeviceEvents.h"
#include "engine/physics/RigidBody.h"
#include "engine/render/Quality.h"
#include "engine/ui/Image.h"
#include "engine/ui/WorldText.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "framework/ui/audio/SoundType.h"
#include "framework/ui/controls/Slider.h"
#include "framework/ui/controls/Toggle.h"
#include "framework/ui/localization/ILanguage.h"
#include "framework/ui/localization/Label.h"
#include "game/audio/PlayBackgroundMusic.h"
#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/controls/SteeringModule.h"
#include "game/flow/states/LoadingCover.h"
#include "game/player/profile/ExperienceModule.h"
#include "game/player/profile/PlayerProfileManager.h"
#include "game/screens/hud/DashboardWindow.h"
#include "game/screens/hud/Instruments.h"
#include "game/screens/menus/UIGameplayMenu.h"
#include "game/screens/menus/UILoadingWindow.h"
#include "game/screens/menus/UITutorialWindow.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/world/roads/SpeedSign.h"
#include "tests/app/flow/FlowTest.h"
#include "tests/support/Sounds.h"
#include "tests/support/TestGroundLevel.h"
#include "tests/support/player/Sight.h"

namespace Lotmark {
namespace {

using namespace engine;
using Nembrio::Audio::SoundType;

class ScreensTest : public FlowTest {
protected:
    void ToStartScreen() {
        Begin();
        ground = PlayOnTestGround();
        player.WaitFor("UIStartScreen");
    }
    // Expects the start screen to be up already. Tests also call it by itself after changing
    // settings there.
    void ToTheWheel() {
        PressDrive();
        WaitForLevel();
        player.Wait(0.5);
    }
    void OntoTheGround() {
        ToStartScreen();
        ToTheWheel();
    }
    void Pause() {
        player.Tap("Pause");
        player.WaitFor("UIGameplayMenu");
    }
    void Back() {
        player.Back();
        player.Wait(0.4);
    }
    // Lets go of the throttle in the first step at or above the speed, so the car may be slightly
    // faster than asked and coasts afterwards.
    void SpeedUpTo(float kmh) {
        player.Set("Throttle", true);
        player.WaitUntil("the speed", [&] { return Kmh() >= kmh; });
        player.Set("Throttle", false);
    }
    // The step after the request gives the game a frame in which to act on it.
    void Quit() {
        application.Quit();
        player.Step();
    }

    // Metres per second times 3.6, so 10 m/s reads 36. It is the length of the velocity, so
    // reversing counts as positive too.
    static float Kmh() { return Car()->Get<RigidBody>()->Velocity().Length() * 3.6f; }
    // Paused here means that the pause menu is showing. The time scale would not tell, since it
    // stays at 1 during a pause.
    static bool IsPaused() { return !Core::UI()->GetWindow<UIGameplayMenu>()->IsHidden(); }
    static std::string View() {
        return PlayersCar::Camera()->CameraController().CurrentRelativePosition()->id;
    }
    // Reads the text as it was set on the label, before any fitting to its width. The instrument
    // must exist in the scene, since the result of the search is used unchecked.
    template <class Instrument>
    static std::string Reading() {
        return std::string(scenes.Find<Instrument>()->valueLabel->UnfittedText());
    }

    // Keeps the subscription from the test ground beyond ToStartScreen. Calling that method a
    // second time, after a restart, replaces it.
    Subscription ground;
};

TEST_F(ScreensTest, KeysDriveBrakeAndSteer) {
    OntoTheGround();
    SpeedUpTo(50);
    player.Set("Brake", true);
    player.Wait(0.1); // one pedal comes up, the other goes down
    float brakedAt = Car()->Transform().Position().z;
    player.WaitUntil("the halt", [] { return Car()->Velocity() < 0.3f; });
    player.Set("Brake", false);
    // The car drives along z, and the distance is taken from 0.1 s after the brake went down.
    // Anything from 4.8 to 7.8 m passes.
    EXPECT_NEAR(Car()->Transform().Position().z - brakedAt, 6.3, 1.5);

    player.Wait(1);
    player.Set("Horizontal", true);
    player.Hold("Throttle", 2);
    // The turn is a signed difference from 0, so a heading of 315 degrees would count as -45 and
    // fail: the car has to turn to the positive side.
    EXPECT_GT(DeltaAngle(0, Car()->Transform().Angles().y), 45);
}

TEST_F(ScreensTest, ThePauseHoldsTheCarAndGivesItsSpeedBack) {
    OntoTheGround();
    SpeedUpTo(50);
    Pause();
    Vector3 pausedAt = Car()->Transform().Position();
    // Throttle and camera key are used during the pause on purpose. Neither may get through: the
    // car stays within a centimetre, the engine stays near its lowest revs and the view remains
    // "back".
    player.Hold("Throttle", 5);
    player.Tap("Camera");
    EXPECT_LT(Distance(Car()->Transform().Position(), pausedAt), 0.01);
    EXPECT_LT(Car()->Get<Kordyn::Drivetrain>()->rpm, Car()->Get<Kordyn::Drivetrain>()->minRPM + 300);
    EXPECT_EQ(View(), "back");
    // The pause holds the car without stopping the clock of the engine.
    EXPECT_EQ(Clock::TimeScale(), 1);
    // Restarting and giving up belong to missions, and this is the open world.
    EXPECT_FALSE(player.Sees("pause.restart") || player.Sees("pause.giveUp"));

    // Sound is captured from here on, so that the half second that follows can be measured.
    AudioOutput::Use(AudioOutput::Kind::Capture);
    player.Wait(0.5);
    EXPECT_GT(Sounds::Heard().Both(), 0.005) << "the engine idles";

    player.Press("Resume");
    player.WaitUntil("the road", [] { return !IsPaused(); });
    player.Wait(0.3);
    // The speed from before the pause is back, less what 0.3 s of rolling costs.
    EXPECT_NEAR(Kmh(), 50, 2);
    player.Tap("Camera");
    EXPECT_EQ(View(), "top");
}

TEST_F(ScreensTest, InAMissionThePauseStopsTheClockAndOffersRestartAndGivingUp) {
    DriveOff();
    AddLevel("first", "SchoolYard.yard");
    Play("first");
    // The test starts the mission's tracking and the game by hand, so that the clock is running
    // before the pause.
    LevelsConfigHelper::LoadedMission()->StartTracking();
    GameplayState::Instance()->OnGameStarted();
    player.Wait(1);
    EXPECT_TRUE(Core::UI()->GetWindow("UISidePanel")->IsHidden());
    Pause();
    float elapsed = SharedProperties::ElapsedTime()->Value();
    player.Wait(2);
    // Compared for exact equality: not even one frame may be added to the clock in two seconds of
    // pause.
    EXPECT_EQ(SharedProperties::ElapsedTime()->Value(), elapsed);
    Back();
    // Back itself waits 0.4 s after the key, which is enough for the clock to have moved on.
    EXPECT_GT(SharedProperties::ElapsedTime()->Value(), elapsed);

    Pause();
    TakeEvents();
    player.Press("Restart");
    player.WaitUntil("the restart", [&] { return Contains(events, "GameRestart"); });
    WaitForLevel();
    Pause();
    player.Press("GiveUp");
    player.WaitFor("UIEndgameScreen");
    player.Wait(3.5);
    EXPECT_EQ(Sight::Selected()->Object().Name(), "Leave"); // after a loss it is "Retry"
    player.Press("Continue");
    player.WaitUntil("the open world", [] { return bool(Moment::isOpenWorld); });
    WaitForLevel();
    player.WaitFor("UISidePanel");
}

TEST_F(ScreensTest, TheBackKeyGoesOneStepAtATime) {
    OntoTheGround();
    Pause();
    player.Press("Controls");
    player.Press("Move");
    EXPECT_TRUE(Steering::SteeringModule::Instance()->DraggableUI->Value());
    // Each pair names what must be visible after one step back and which entry must be selected
    // there: first the page of the keys with "Move", then the pause page with "Controls". Moving
    // the on-screen controls has to be over after the first step already.
    for (auto [seen, entry] : {std::pair{"settings.keys", "Move"}, {"pause.resume", "Controls"}}) {
        Back();
        EXPECT_TRUE(player.Sees(seen)) << seen;
        EXPECT_EQ(Sight::Selected()->Object().Name(), entry);
        EXPECT_FALSE(Steering::SteeringModule::Instance()->DraggableUI->Value());
    }
    Back();
    EXPECT_FALSE(IsPaused());

    player.Tap("SidePanel");
    player.Hold("Throttle", 1);
    EXPECT_TRUE(player.Sees("profile"));
    EXPECT_LT(Kmh(), 1) << "the keys are the panel's";
    Back();
    EXPECT_FALSE(player.Sees("profile") || IsPaused());

    player.Use(InputDevice::Gamepad);
    // On the gamepad, Back at the wheel must not open or toggle the pause, because the same button
    // rewinds there.
    Back();
    EXPECT_FALSE(IsPaused()) << "at the wheel B rewinds";
    player.Wait(1);
    // The rewind may or may not have ended by itself within the second. Pressing Back without this
    // check could start another one.
    if (Moment::isRewinding) Back(); // and drives on
    player.Wait(0.5);
    Pause();
    Back();
    EXPECT_FALSE(IsPaused());

    player.Use(InputDevice::Mouse);
    player.Press("ViewButton");
    // The mouse has just pressed the view button, which moved the view from "back" to "top". If
    // the button were still selected, Submit on the keyboard or gamepad would press it again and
    // the view would move on.
    for (InputDevice device : {InputDevice::Keyboard, InputDevice::Gamepad}) {
        player.Use(device);
        player.Tap("Submit");
    }
    EXPECT_EQ(View(), "top");
}

TEST_F(ScreensTest, SidePanelAndPauseLeadToMapCarsAndRoad) {
    DriveOff();
    // Each entry of the side panel is paired with a text that is visible only while its page is
    // open.
    for (auto [entry, seen] : {std::pair{"MapEntry", "back"}, {"ChangeCar", "carChange.title"}}) {
        player.Tap("SidePanel");
        player.Wait(0.4);
        player.Press(entry);
        player.Wait(1);
        EXPECT_TRUE(player.Sees(seen)) << entry;
        Back();
        player.Wait(0.4);
        // One step back has to close the page and leave no window focused, so that the keys drive
        // the car again.
        EXPECT_FALSE(player.Sees(seen) || Core::UI()->GetCurrentFocusedWindow()) << entry;
    }
    Vector3 inTheYard = Car()->Transform().Position();
    Pause();
    player.Press("Road");
    player.Wait(1);
    EXPECT_FALSE(IsPaused());
    // The entry closes the pause and also moves the car, here by more than 2 m from the yard.
    EXPECT_GT(CarDistanceTo(inTheYard), 2);
}

TEST_F(ScreensTest, TheStartScreenAsksBeforeItQuits) {
    ToStartScreen();
    player.Back();
    player.WaitFor("UIPopupWindow");
    player.Wait(0.4);
    // Back on the question counts as a no: the start screen returns and the game keeps running.
    // Only the confirming button, after a second question, ends it.
    player.Back();
    player.WaitFor("UIStartScreen");
    EXPECT_FALSE(application.IsQuitting());
    player.Back();
    player.Press("Button1");
    player.WaitUntil(
        "the end", [] { return application.IsQuitting(); }, 1);
}

TEST_F(ScreensTest, TheMusicPlaysThroughTheLoadAndEndsAfterIt) {
    ToStartScreen();
    player.Wait(2);
    Ref<Nembrio::Audio::ICoreAudioSource> music = PlayBackgroundMusic::Music();
    float full = music->Volume(), least = full;
    player.Press("Play");
    player.WaitUntil("the level", [&] {
        // Keeps the lowest volume met in any step of the load. Music that has stopped counts as 0,
        // so a single silent or quieter step makes the later comparison with the full volume fail.
        least = std::min(least, music->IsPlaying() ? music->Volume() : 0);
        // The load is over when the gameplay state exists, the loader is idle and the cover is
        // down. Any one of these alone could hold too early.
        return GameplayState::Instance() && !Loader().IsLoading() && !LoadingCover::IsUp();
    });
    EXPECT_GT(full, 0);
    EXPECT_EQ(least, full);
    WaitForLevel();
    player.Wait(2);
    EXPECT_FALSE(music->IsPlaying());

    LoadingCover::Raise();
    // A set, because five samples of a text with four forms must repeat at least one of them. The
    // order of the forms is not checked.
    std::set<std::string> shown;
    for (int i = 0; i < 5; ++i) {
        player.Wait(0.31);
        shown.emplace(Core::UI()->GetWindow<UILoadingWindow>()->loading->UnfittedText());
    }
    EXPECT_EQ(shown, (std::set<std::string>{"Loading", "Loading.", "Loading..", "Loading..."}));
    EXPECT_EQ(Core::Audio()->GetVolume(SoundType::Sfx), 1)
        << "the silence of a load is not the player's choice";
}

TEST_F(ScreensTest, WhatThePlayerChoseIsInForceAndShownTheNextDay) {
    ToStartScreen();
    player.Use(InputDevice::Mouse);
    // Pressing the slider is expected to leave it at half, which is the 0.5 looked for below. The
    // press on "PlaysMusic" turns the music off.
    for (const char* control : {"Settings", "Polish", "Effects/Slider", "PlaysMusic", "Miles", "Low", "back"})
        player.Press(control);
    ToTheWheel();
    // Goes through the views until the wanted one comes. The limit of five presses keeps the test
    // from looping forever if it never does.
    for (int i = 0; i < 5 && View() != "Tailcam"; ++i) player.Press("ViewButton");

    StopCore();
    // Sets another quality while the game is stopped. Otherwise "Low" could simply be left over in
    // the process instead of coming from the saved choice.
    Quality::Set(4);
    ToStartScreen();
    EXPECT_EQ(Core::Localization()->ActiveLanguage()->Name(), "Polish");
    EXPECT_NEAR(Core::Audio()->GetVolume(SoundType::Sfx), 0.5, 0.01);
    EXPECT_TRUE(Core::Audio()->IsMuted(SoundType::Music));
    EXPECT_EQ(Quality::Current().name, "Low");

    // Runs twice, since the same settings page is reached from the start screen and from the
    // pause. The page is looked up anew each time, as a level is loaded between the two.
    auto expectShown = [&](const char* place) {
        player.Press("Settings");
        player.Wait(0.4);
        Handle<SceneObject> page = scenes.FindObject("GeneralPage");
        for (const char* choice : {"Polish", "Miles", "Low"})
            EXPECT_TRUE(page->FindBelow(choice)->Child("Chosen")->Get<Image>()->IsEnabled())
                << choice << place;
        EXPECT_NEAR(page->FindBelow("Effects")->GetBelow<Nembrio::UI::Slider>()->Value(), 0.5, 0.01) << place;
        EXPECT_FALSE(page->FindBelow("PlaysMusic")->Get<Nembrio::UI::Toggle>()->IsOn()) << place;
        player.Press("back");
    };
    expectShown(" at the start");
    ToTheWheel();
    EXPECT_EQ(View(), "Tailcam");
    EXPECT_TRUE(player.Sees("mph"));
    Pause();
    expectShown(" in the pause");
}

TEST_F(ScreensTest, TheDashboardReadsSpeedAndGear) {
    OntoTheGround();
    // Braking at a standstill puts the car in reverse.
    player.Hold("Brake", 1);
    EXPECT_EQ(Reading<GearLabel>(), "R");
    player.Hold("Throttle", 2);
    EXPECT_EQ(Reading<GearLabel>(), "1");

    auto readAt = [&](float metresPerSecond) {
        // The velocity is set again before each of the 75 steps, so that physics cannot slow the
        // car while the reading settles.
        for (int i = 0; i < 75; ++i) {
            Car()->Get<RigidBody>()->SetVelocity({0, 0, metresPerSecond});
            player.Step();
        }
        return Reading<Speedometer>();
    };
    EXPECT_EQ(readAt(10), "36");
    PlayerProfileManager::SetMPH();
    // 20 m/s are 72 km/h or 44.7 mph, shown rounded as 45.
    EXPECT_EQ(readAt(20), "45");

    Handle<Transform> needle = scenes.Find<Tachometer>()->pivot;
    float angle = needle->LocalAngles().z;
    GameplayCommands::LoadLevel0();
    // Follows the needle frame by frame through the load of another level. Each round keeps the
    // last angle in `before` and compares it with the new one; the difference is taken around the
    // circle, so 359 to 1 is a step of 2 degrees. A needle that jumped by 25 degrees or more would
    // fail.
    for (int i = 0; i < 150; ++i) {
        player.Step();
        float before = std::exchange(angle, needle->LocalAngles().z);
        ASSERT_LT(std::abs(DeltaAngle(before, angle)), 25) << "between two cars, frame " << i;
    }
}

TEST_F(ScreensTest, AnotherProfileBuildsTheDashboardOnce) {
    OntoTheGround();
    // Initialises the dashboard once more by hand. If that attached a second set of handlers, the
    // counts below would come out too high.
    DashboardWindow::Init();
    int builds = 0;
    Subscription counting = DashboardWindow::Initialized.Add([&] { ++builds; });
    Expect("Profile gone not found");
    DashboardWindow::SelectedProfile()->SetValue("gone");
    DashboardWindow::SelectedProfile()->SetValue("dial");
    SpeedUpTo(20);
    // Two changes of profile, two builds: the unknown profile is reported and the game carries on
    // with the next one.
    EXPECT_EQ(builds, 2);
    EXPECT_EQ(scenes.FindAll<Speedometer>(true).size(), 1);
    EXPECT_NE(Reading<Speedometer>(), "0");

    Expect("has no panel 7");
    // A page number without a panel must be reported in the log and not bring the game down.
    Core::UI()->GetWindow<UITutorialWindow>()->Populate(7);
}

TEST_F(ScreensTest, ASignFollowsTheUnitAtOnce) {
    StartCore();
    Handle<TrafficSystem::SpeedSign> sign = Load("Town/Props/SpeedSign")->Get<TrafficSystem::SpeedSign>();
    // The speeds in mph fit rounding to the nearest five: 50 km/h are 31.1 mph, shown as 30, and
    // 120 km/h are 74.6 mph, shown as 75.
    for (auto [kmh, mph] : {std::pair{50, "30"}, {0, "0"}, {120, "75"}}) {
        PlayerProfileManager::SetKMH();
        sign->SetSpeedText(kmh);
        EXPECT_EQ(sign->text->Text(), std::to_string(kmh));
        PlayerProfileManager::SetMPH();
        // The speed is not set again after the change of unit, so the sign has to update its text
        // by itself.
        EXPECT_EQ(sign->text->Text(), mph);
    }
}

TEST_F(ScreensTest, TheWayDrivenIsHandedOverInLegsAndOnQuitting) {
    OntoTheGround();
    player.Set("Horizontal", true);
    player.Set("Throttle", true);
    Vector3 last = Car()->Transform().Position();
    for (float driven = 0; driven < 250;) {
        player.Step();
        // Adds up the way step by step, because the car drives in a curve and the straight
        // distance from the start would be too short. The exchange returns the previous position
        // and stores the current one for the next step.
        driven += Distance(std::exchange(last, Car()->Transform().Position()), Car()->Transform().Position());
    }
    // About 250 m are driven but 200 counted: the last 50 m or so are still held back as an
    // unfinished leg, and quitting has to hand them over.
    EXPECT_NEAR(ExperienceModule::TotalDistance(), 200, 2);
    Quit();
    EXPECT_NEAR(ExperienceModule::TotalDistance(), 250, 5);
}

TEST_F(ScreensTest, AChoiceInTheSettingsOutlivesAKill) {
    Begin();
    player.Press("Settings");
    player.Press("Deutsch");
    int saves = 0;
    Subscription counting = Core::Data()->SavingContainerSucceeded.Add([&](auto&) { ++saves; });
    // A save already under way when the language was pressed may lack the choice. Waiting for the
    // second one to finish makes sure that one began later. The game is then killed, not stopped,
    // so no orderly end can save it instead.
    player.WaitUntil("a save that began after the choice", [&] { return saves == 2; });
    KillCore();
    StartGame();
    EXPECT_EQ(Core::Localization()->ActiveLanguage()->Name(), "German");
}

// Saves the screens below build/play/pictures/screens, to be looked at after changes.
class LongScreenPictures : public ScreensTest,
                           public testing::WithParamInterface<std::tuple<const char*, int, int>> {
protected:
    void Save(const std::string& name) {
        player.Wait(0.5);
        player.Picture(Format("screens/{0}-{1}", std::get<0>(GetParam()), name));
    }
};

TEST_P(LongScreenPictures, FromTheStartToThePause) {
    auto [language, width, height] = GetParam();
    Screen::SetResolution(width, height, false);
    Begin([language] { Core::Localization()->SetActiveLanguage(language); });
    player.Inspect("UIStartScreen");
    Save("1-start");
    player.Press("Settings");
    player.Inspect("UIGameplaySettings");
    Save("2-settings");
    Back();
    ToTheWheel();
    player.Tap("BlinkLeft");
    SpeedUpTo(18);
    Save("3-keys");
    Pause();
    Save("4-pause");
    player.Press("Controls");
    Save("5-controls");
    player.Inspect("UIGameplayMenu");
    player.Press("Move");
    Save("6-move");
    // Three steps back lead from moving the controls to the keys, to the pause page and to the
    // road.
    for (int i = 0; i < 3; ++i) Back();
    // The last pictures are taken as on a touch screen, with the view and the side panel reached
    // by their buttons.
    player.Use(InputDevice::Finger);
    for (int i = 0; i < 5 && View() != "cabin"; ++i) player.Press("ViewButton");
    player.Press("SidePanelButton");
    Save("7-side");
    LoadingCover::Raise();
    Save("8-loading");
}

// Three shapes of screen, 16:9, 4:3 and 21:9, each with another language. Arabic brings in text
// that runs from right to left.
INSTANTIATE_TEST_SUITE_P(, LongScreenPictures,
                         testing::Values(std::tuple{"English", 1280, 720}, std::tuple{"German", 1024, 768},
                                         std::tuple{"Arabic", 1260, 540}));

} // namespace
} // namespace Lotmark
