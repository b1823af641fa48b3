/*
 * Takes the game through its menus once for each input device. The first test goes from the start
 * screen through settings, a short drive, the pause menu and the profile until the application
 * quits, and looks over the windows on the way. The second reads the reasons the player gives for
 * a press that cannot be done. Keyboard and gamepad need a selected control and drive by the
 * driver, while the others hold a control on the screen.
 */
#include "engine/base/Text.h"
#include "engine/input/DeviceEvents.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/localization/ILanguage.h"
#include "tests/support/TestGroundLevel.h"
#include "tests/support/player/PlayerTest.h"
#include "tests/support/player/Sight.h"

namespace Lotmark {
namespace {

using MenuTest = DeviceTest;

TEST_P(MenuTest, LeadsFromTheStartThroughADriveAndOut) {
    using engine::InputDevice;
    bool usesKeys = GetParam() == InputDevice::Keyboard || GetParam() == InputDevice::Gamepad;
    auto inspect = [&](const char* window) {
        player.Inspect(window);
        EXPECT_TRUE(!usesKeys || Sight::Selected()) << window;
    };
    // The start in French makes the choice of Deutsch below a real change, which the German word
    // then proves.
    Begin([] { Core::Localization()->SetActiveLanguage("French"); });
    engine::Subscription ground = PlayOnTestGround();
    inspect("UIStartScreen");
    player.Press("settings");
    inspect("UIGameplaySettings");
    player.Press("Deutsch");
    EXPECT_TRUE(player.Sees("Sprache"));
    player.Press("ControlsTab");
    inspect("UIGameplaySettings");
    player.Press("back");
    player.WaitFor("UIStartScreen");

    player.Press("Play");
    player.Inspect("UIGameplayButtonsHUD");
    if (usesKeys) {
        driver.Follow({{0, 0, 0}, {0, 0, 20}});
    } else {
        const char* control = GetParam() == InputDevice::Mouse ? "Joystick" : "Throttle";
        const engine::Rect area =
            Sight::AreaOf(*engine::scenes.FindObject(control)->Get<engine::RectTransform>());
        // In the middle of the control, 10 inside the edge with the larger y, so that the finger
        // surely lands on it.
        const engine::Vector2 pedal = {area.Centre().x, area.Max().y - 10};
        engine::DeviceEvents::FingerDown(1, pedal);
        player.Wait(3);
        engine::DeviceEvents::FingerUp(1, pedal);
    }
    // The car must have moved by either way of driving; the driver's course leads to 20.
    EXPECT_GT(driver.Car().Transform().Position().z, 5);

    player.Press("Pause");
    inspect("UIGameplayMenu");
    player.Press("Settings");
    player.Wait(0.2);
    // During the drive the settings open inside the pause menu, so the window keeps its key.
    inspect("UIGameplayMenu");
    player.GoTo("Master/Slider");
    // Keys move the slider one step to the left, while a pointer sets it where it is pressed;
    // either must lower the volume.
    usesKeys ? player.Tap("MoveLeft") : player.Press("Master/Slider");
    EXPECT_LT(Core::Audio()->GetVolume(), 0.99);
    player.Press("back");
    player.Press("Resume");

    player.Press("SidePanelButton");
    player.Wait(0.4);
    player.Press("Profile");
    inspect("UIPlayerProfileWindow");
    player.Press("back");
    player.Wait(0.6);
    // With the profile closed no window may keep the focus, or the drive would not get it back.
    EXPECT_FALSE(Core::UI()->GetCurrentFocusedWindow());

    player.Press("Pause");
    player.Press("Quit");
    player.Press("Button1");
    player.WaitUntil(
        "the end", [] { return engine::application.IsQuitting(); }, 1);
}

TEST_P(MenuTest, WhatCannotBePressedSaysWhy) {
    // Turns the failure into its text. A press that succeeds gives an empty string, which fails
    // the comparisons below.
    auto failureOf = [&](const char* control) -> std::string {
        try {
            player.Press(control);
        } catch (const PlayerFailure& failure) {
            return failure.what();
        }
        return "";
    };
    Begin();
    player.WaitFor("UIStartScreen");
    EXPECT_TRUE(failureOf("Nothing").starts_with("there is no control Nothing"));
    EXPECT_TRUE(failureOf("PlaysMusic").starts_with("PlaysMusic is hidden"));
    engine::scenes.FindObject("Quit")->Get<engine::Selectable>()->SetInteractable(false);
    EXPECT_TRUE(failureOf("Menu/Quit").starts_with("Menu/Quit is locked"));
    // Going back on the start screen opens a popup, which then lies over Play.
    player.Back();
    player.WaitFor("UIPopupWindow");
    std::string covered = failureOf("Play");
    EXPECT_TRUE(covered.starts_with("Play is covered by") && engine::Contains(covered, "/UIPopupWindow/"))
        << covered;
}

INSTANTIATE_TEST_SUITE_P(, MenuTest, EveryDevice(), DeviceName);

} // namespace
} // namespace Lotmark
