/*
 * Plays the game through its own controls, from the main menu to the drive, the pause and back,
 * and judges it by the car, the odometer, the sound and the windows. A test sends keyboard, mouse,
 * finger or gamepad events, lets frames run so that the game can take them in, and then checks
 * what came of it. Objects are looked up by name at the moment of use, so a window has to be
 * awaited before anything in it is touched.
 */
#include "engine/render/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/ui/audio/SoundType.h"
#include "framework/ui/localization/ILanguage.h"
#include "game/firstdrive/Odometer.h"
#include "tests/app/firstdrive/Player.h"
#include "tests/support/Sounds.h"
#include "tests/support/player/Sight.h"

namespace Lotmark::FirstDrive {

namespace {

using namespace engine;
using Nembrio::Audio::SoundType;

class FirstDriveTest : public Player<EngineTest> {
protected:
    // Begin runs before each test body, so a test starts with the game already begun; the one
    // about the next day stops the core and calls Begin once more.
    FirstDriveTest() { Begin(); }

    static Vector2 PlaceOf(std::string_view objectName) {
        return Sight::CentreOf(*scenes.FindObject(objectName)->Get<RectTransform>());
    }
    // Frames run between press and release, so that the game meets them as two events. The place
    // is looked up again for the release, so the object must still exist after the press.
    void Click(std::string_view objectName) {
        DeviceEvents::MouseDown(MouseButton::Left, PlaceOf(objectName));
        RunFrames();
        DeviceEvents::MouseUp(MouseButton::Left, PlaceOf(objectName));
        RunFrames();
    }
    void Tap(std::string_view objectName) {
        DeviceEvents::FingerDown(1, PlaceOf(objectName));
        RunFrames();
        DeviceEvents::FingerUp(1, PlaceOf(objectName));
        RunFrames();
    }
    void Push(std::string_view gamepadButton) {
        for (bool isDown : {true, false}) {
            DeviceEvents::GamepadButton(gamepadButton, isDown);
            RunFrames();
        }
    }
};

TEST_F(FirstDriveTest, KeysLeadThroughTheWholeGame) {
    StartDriving();
    Hold({Key::Up}, 5);
    // Velocity is in metres per second, and 3.6 turns it into km/h: 50 km/h is about 13.9 m/s.
    EXPECT_NEAR(Car()->Velocity() * 3.6, 50, 3);
    DeviceEvents::KeyDown(Key::Down);
    RunSeconds(0.1); // one pedal comes up, the other goes down
    // Measured only after the change of pedals, so that the metres rolled meanwhile do not count
    // as braking distance.
    float brakedAt = Car()->Transform().Position().z;
    RunUntil([] { return Car()->Velocity() < 0.3f; });
    DeviceEvents::KeyUp(Key::Down);
    EXPECT_NEAR(Car()->Transform().Position().z - brakedAt, 6.3, 1);
    // The odometer can be compared with z only while the car has driven straight ahead, so this
    // has to come before the steering.
    EXPECT_NEAR(Odometer::Total()->Value(), Car()->Transform().Position().z, 0.5);

    RunSeconds(1);
    Hold({Key::Up, Key::Right}, 2);
    EXPECT_GT(DeltaAngle(0, Car()->Transform().Angles().y), 45);
    Press(Key('v'));
    EXPECT_EQ(View(), "top");

    Press(Key::Escape);
    WaitFor("PauseWindow");
    Vector3 pausedAt = Car()->Transform().Position();
    Hold({Key('w')}, 1);
    EXPECT_EQ(Car()->Transform().Position(), pausedAt);
    Press(Key::Escape);
    RunSeconds(0.5);
    // No key is held in this half second: the car rolls on with the speed it had before the pause.
    EXPECT_NE(Car()->Transform().Position(), pausedAt);

    LeaveForMenu();
    EXPECT_EQ(Clock::TimeScale(), 1);
    Choose("Quit");
    EXPECT_TRUE(application.IsQuitting());
}

TEST_F(FirstDriveTest, TheEngineIsHeardExceptInThePause) {
    StartDriving();
    RunSeconds(2); // the menu's music fades out
    // Capturing starts after the fade, so that the music cannot pass for the engine.
    AudioOutput::Use(AudioOutput::Kind::Capture);
    RunSeconds(0.5);
    EXPECT_GT(Sounds::Heard().Both(), 0.02);
    Press(Key::Escape);
    WaitFor("PauseWindow");
    EXPECT_EQ(Sounds::Heard().Both(), 0);
}

TEST_F(FirstDriveTest, WhatMouseFingerAndGamepadChoseIsThereTheNextDay) {
    Click("Language");
    WaitFor("LanguageWindow");
    Tap("Polish");
    Push("b");
    WaitFor("MainMenu");
    Tap("Sound");
    WaitFor("SoundWindow");
    // A click lands on the middle of the control, which is why the volume is expected to be 0.5
    // after the restart.
    Click("Effects");
    Click("PlaysMusic");
    Click("Back");
    WaitFor("MainMenu");
    Click("Drive");
    WaitFor("DriveHud");
    Push("x");
    Click("ViewButton");
    DeviceEvents::GamepadAxis("righttrigger", 1);
    RunSeconds(2);
    DeviceEvents::GamepadAxis("righttrigger", 0);
    Push("start");
    WaitFor("PauseWindow");
    // Read during the pause, when the car no longer adds to it.
    double driven = Odometer::Total()->Value();
    EXPECT_GT(driven, 5);
    Push("dpdown");
    Push("a");
    WaitFor("MainMenu");

    // The second Begin stands for the next day: language, volume, muting and distance are compared
    // at once, the view only when driving again.
    StopCore();
    Begin();
    EXPECT_EQ(Core::Localization()->ActiveLanguage()->Name(), "Polish");
    EXPECT_NEAR(Core::Audio()->GetVolume(SoundType::Sfx), 0.5, 0.01);
    EXPECT_TRUE(Core::Audio()->IsMuted(SoundType::Music));
    EXPECT_NEAR(Odometer::Total()->Value(), driven, 1);
    StartDriving();
    EXPECT_EQ(View(), "Tailcam");
}

TEST_F(FirstDriveTest, TheBackKeyAsksBeforeItQuits) {
    Press(Key::Escape);
    WaitFor("Dialog1");
    // The second Escape only closes the question, so the game must still be running; Button1 is
    // the answer that quits.
    Press(Key::Escape);
    WaitFor("MainMenu");
    EXPECT_FALSE(application.IsQuitting());
    Press(Key::Escape);
    WaitFor("Dialog1");
    Click("Button1");
    EXPECT_TRUE(application.IsQuitting());
}

} // namespace

} // namespace Lotmark::FirstDrive
