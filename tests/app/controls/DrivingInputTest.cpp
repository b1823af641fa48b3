/*
 * Checks how keys, gamepads and the screen's controls become throttle, brake, steering and
 * switches. Each test enters the game, sends device events, lets frames pass and then compares the
 * controller's inputs or the car's movement. Much of it is about transitions: the lock before the
 * start, a device that goes away, a dialog, a change of car or layout. State carries over within a
 * test, so whatever is pressed has to be released, and a new car is given where the next case
 * needs a standing one.
 */
#include "framework/ui/audio/ICoreAudioSource.h"
#include "framework/ui/dialogs/IMessageDialogWindow.h"
#include "framework/ui/dialogs/IPredefinedWindows.h"
#include "game/controls/hud/SirenButton.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/vehicles/effects/SirenLights.h"
#include "game/vehicles/effects/SoundController.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "tests/app/controls/ControlsTest.h"

namespace Lotmark {
namespace {

using Kordyn::DrivingProperties;
using Steering::PlayerInput;
using Steering::UI::SirenButton;

using DrivingInputTest = ControlsTest;

TEST_F(DrivingInputTest, KeyTriggerPedalAndJoystickPullAwayAlike) {
    Enter();
    // A little beyond the end of the stick's travel, so that the stick is pushed to its full
    // extent. It is worked out on use, as the control must be on the screen by then.
    auto edge = [] { return Vector2{PlaceOf("Travel").x, AreaOf("Travel").Max().y + 5}; };
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"W", [] { DeviceEvents::KeyDown(Key('w')); }},
        {"trigger", [] { DeviceEvents::GamepadAxis("righttrigger", 1); }},
        {"pedal", [&] { Show("Buttons"), DeviceEvents::FingerDown(0, PlaceOf("Throttle")); }},
        {"joystick", [&] { Show("Joystick"), DeviceEvents::MouseDown(MouseButton::Left, edge()); }},
    };
    for (const auto& [way, press] : ways) {
        press();
        player.Step();
        EXPECT_EQ(controller->throttleInput, 1) << way << " counts in the frame of the press";
        EXPECT_NEAR(SecondsTo(50), 4.5, 0.2) << way;
        // Losing the focus has to let go of the key, the finger and the mouse alike. The trigger
        // is an axis, so it is set back by an event of its own.
        DeviceEvents::FocusLost();
        DeviceEvents::GamepadAxis("righttrigger", 0);
        player.Wait(0.5);
        EXPECT_EQ(PlayerInput::Instance().Throttle(), 0) << way;
        // The next way is timed from a standstill too.
        Give("hatch");
    }
}

TEST_F(DrivingInputTest, AGamepadThatIsUnpluggedAtTheWheelPausesTheGame) {
    Enter();
    // The last number tells the gamepads apart. He drives with 3, so the loss of 2 must not open
    // the menu.
    DeviceEvents::GamepadAxis("righttrigger", 1, 3);
    player.Wait(1);
    DeviceEvents::GamepadGone(2);
    player.Wait(0.5);
    EXPECT_TRUE(Core::UI()->GetWindow("UIGameplayMenu")->IsHidden()) << "another one";
    DeviceEvents::GamepadGone(3);
    player.WaitFor("UIGameplayMenu");
}

TEST_F(DrivingInputTest, PedalsStayAnalogAndTheBrakeReverses) {
    Enter();
    DeviceEvents::GamepadAxis("righttrigger", 0.5f);
    player.Set("Handbrake", true);
    // The handbrake and half the throttle are held together; neither may cancel or alter the
    // other.
    player.Step();
    EXPECT_NEAR(PlayerInput::Instance().Throttle(), 0.5, 0.05);
    EXPECT_EQ(PlayerInput::Instance().Brakes(), 0);
    EXPECT_EQ(controller->handbrakeInput, 1);
    player.Set("Handbrake", false);
    // Called for the speed alone: the limiter of 10 below is to find the car well above it.
    SecondsTo(30);
    DeviceEvents::GamepadGone();

    controller->speedLimit = 10;
    GameplayCommands::ToggleCruiseControl();
    player.Step();
    EXPECT_EQ(controller->throttleInput, 0) << "the limiter gives no throttle of its own";
    player.Set("Throttle", true), player.Step();
    // The pedal is fully pressed, yet above the limit only this part of it gets through.
    EXPECT_FLOAT_EQ(controller->throttleInput, 0.3f);
    player.Set("Throttle", false);
    GameplayCommands::ToggleCruiseControl();

    // Long enough to stop the car and then drive it backwards with the same pedal.
    player.Hold("Brake", 4);
    EXPECT_LT(Kmh(), -5);
}

TEST_F(DrivingInputTest, AStickFindsManyWaysBetweenStraightOnAndAFullBend) {
    Enter();
    // Every push starts with a new car at about 60 and no throttle, so the results differ by the
    // stick alone. The answer is the fastest turn within 50 frames.
    auto degreesPerSecond = [&](float push) {
        Give("hatch");
        DeviceEvents::GamepadAxis("righttrigger", 1);
        SecondsTo(60);
        DeviceEvents::GamepadAxis("righttrigger", 0);
        DeviceEvents::GamepadAxis("leftx", push);
        float most = 0;
        for (int i = 0; i < 50; ++i, player.Step())
            most = std::max(most, std::abs(ToDegrees(vehicle->Body()->AngularVelocity().y)));
        DeviceEvents::GamepadAxis("leftx", 0);
        return most;
    };
    const float gentle = degreesPerSecond(0.2f), third = degreesPerSecond(0.33f),
                most = degreesPerSecond(0.6f);
    // A small push must not be lost as if the stick were at rest.
    EXPECT_GT(gentle, 0.5f);
    // The response grows faster than the push: 0.33 is 1.65 times 0.2 but has to turn the car more
    // than twice as fast.
    EXPECT_GT(third, 2 * gentle);
    // The same at the upper end: 0.33 is 55 per cent of 0.6 and yet must give less than half of
    // its turn.
    EXPECT_LT(third, most / 2);
}

TEST_F(DrivingInputTest, TheLockHoldsEverythingAndWhatIsHeldActsWhenItEnds) {
    Enter();
    player.Hold("Throttle", 1.5);
    player.Tap("Cruise");
    ASSERT_TRUE(controller->SpeedControl->Value());
    // True locks the controls and false frees them, whatever the name suggests: below, the car
    // stands with the throttle held until this becomes false. Locking also ends a cruise control
    // that is on.
    steering->InputEnabled->SetValue(true);
    player.Step();
    EXPECT_FALSE(controller->SpeedControl->Value());

    Give("hatch");
    player.Set("Throttle", true);
    // Under the lock the cruise key has to do nothing, while the throttle held beside it is kept
    // for later.
    player.Tap("Cruise");
    player.Wait(1);
    EXPECT_NEAR(Kmh(), 0, 0.1);
    steering->InputEnabled->SetValue(false);
    player.Step();
    // The key was pressed before the lock ended and not again since, so its state must be taken up
    // at once.
    EXPECT_EQ(controller->throttleInput, 1);
    player.Set("Throttle", false);

    for (auto [pedal, throttle, brake] : {std::tuple("Throttle", 1, 0), {"Brake", 0, 1}}) {
        Give("hatch");
        Show("Buttons");
        steering->InputEnabled->SetValue(true);
        Down(PlaceOf(pedal));
        player.Wait(1);
        EXPECT_NEAR(Kmh(), 0, 0.1) << pedal;
        steering->InputEnabled->SetValue(false);
        player.Wait(1);
        EXPECT_EQ(controller->throttleInput, throttle) << pedal;
        EXPECT_EQ(controller->brakeInput, brake) << pedal;
        // After a second the throttle must have brought the car to between 3 and 17, while the
        // brake still holds it in place.
        EXPECT_NEAR(Kmh(), throttle * 10, throttle ? 7 : 0.1) << pedal;
        Up(PlaceOf(pedal));
        EXPECT_EQ(controller->throttleInput + controller->brakeInput, 0) << pedal;
    }
}

// He grips the control while the lights still count.
TEST_F(DrivingInputTest, WhatIsGrippedUnderTheLockFollowsThePointerAfterIt) {
    Enter();
    // Both places are parts of the control's area. On a wheel of 200 by 200, {0.5, 0.95} is the
    // point 100, 190 and {0.95, 0.5} is 190, 100, a quarter of a turn to the right.
    const std::tuple<const char*, const char*, Vector2, Vector2> cases[] = {
        {"Joystick", "Travel", {0.5f, 0.5f}, {1, 0.5f}},
        {"Sliders", "SteeringSlider", {0.5f, 0.5f}, {0.95f, 0.5f}},
        {"Wheel", "Wheel", {0.5f, 0.95f}, {0.95f, 0.5f}},
    };
    for (const auto& [layout, control, from, to] : cases) {
        Show(layout);
        const Rect area = AreaOf(control);
        steering->InputEnabled->SetValue(true);
        Down(area.Min() + Scale(area.Size(), from));
        player.Wait(0.5);
        steering->InputEnabled->SetValue(false);
        // The first move goes to the place of the press itself, and the rest follow in stages, so
        // the control has a path to follow and not one jump.
        for (float way : {0.f, 0.3f, 0.6f, 1.f}) Move(area.Min() + Scale(area.Size(), Lerp(from, to, way)));
        player.Step();
        EXPECT_GT(controller->steerInput, 0.1f) << layout;
        // The finger goes up far from the control, which must return to the middle all the same.
        Up({});
        player.Wait(1);
        EXPECT_NEAR(controller->steerInput, 0, 0.01) << layout;
    }
}

// He is ready for green: the stick is at its end, and his finger a little further.
TEST_F(DrivingInputTest, WhatIsPushedBeyondItsEdgeUnderTheLockWorksAloneAfterIt) {
    Enter();
    // The finger goes down on the first control and slides to the second. The number is throttle
    // less brake: 1 for full throttle, -1 for full brake, 0 for neither.
    const std::tuple<const char*, const char*, const char*, int> cases[] = {
        {"Joystick", "Travel", "Handbrake", 1},
        {"Sliders", "PedalSlider", "Handbrake", -1}, // which lies beside its lower end
        {"Buttons", "Brake", "Throttle", 1},         // he has slid there
        {"Buttons", "GearStick", "Throttle", 0},
    };
    for (const auto& [layout, from, to, pedal] : cases) {
        SCOPED_TRACE(std::string(layout) + " " + from);
        Show(layout);
        steering->InputEnabled->SetValue(true);
        Down(PlaceOf(from));
        Move(PlaceOf(to));
        player.Wait(0.5);
        steering->InputEnabled->SetValue(false);
        player.Step(2);
        EXPECT_NEAR(controller->throttleInput - controller->brakeInput, pedal, 0.1);
        // The finger rests on the handbrake in two of the cases, but it belongs to the control
        // where it went down.
        EXPECT_EQ(controller->handbrakeInput, 0);
        Up({});
        player.Wait(0.3);
        EXPECT_EQ(controller->throttleInput + controller->brakeInput, 0);
    }
}

TEST_F(DrivingInputTest, SwitchesWorkWithoutTheControlsButNotBehindADialog) {
    Enter();
    for (InputDevice device : {InputDevice::Keyboard, InputDevice::Gamepad}) {
        player.Use(device);
        player.Tap("BlinkLeft");
        EXPECT_TRUE(DrivingProperties::LeftBlinkers()->Value());
        player.Tap("BlinkRight");
        EXPECT_FALSE(DrivingProperties::LeftBlinkers()->Value());
        EXPECT_TRUE(DrivingProperties::RightBlinkers()->Value());
        // Switches the right blinkers off again, so the second device starts from the same state
        // as the first.
        player.Tap("BlinkRight");
        // The first tap leads to 2 and the second back to 0, which again leaves the lights as they
        // were.
        for (int level : {2, 0}) {
            player.Tap("Lights");
            EXPECT_EQ(DrivingProperties::HeadLights()->Value(), level);
        }
    }
    Core::UI()->PredefinedWindows().MessageDialogWindow()->Show("ok", "ok", {"ok"}, nullptr);
    player.Wait(1);
    // Both are held while the dialog is open, one for steering and one for the blinkers, and
    // neither may reach the car.
    DeviceEvents::KeyDown(Key::Left);
    DeviceEvents::GamepadButton("dpleft", true);
    player.Step(3);
    EXPECT_EQ(controller->steerInput, 0);
    EXPECT_FALSE(DrivingProperties::LeftBlinkers()->Value());
}

TEST_F(DrivingInputTest, AKeySteersEveryVehicleIntoTheNextLaneAndIntoABay) {
    constexpr double tap = 0.25; // seconds
    Enter();
    for (const std::string& id : VehiclesInfo::GetAllIDs()) {
        SCOPED_TRACE(id);
        Give(id);
        const bool isLong = id == "bus" || id == "truck";
        // Taken after Give, which destroys the car before; a reference from the last round would
        // no longer be valid.
        const Transform& car = vehicle->Transform();
        player.Set("Throttle", true);
        player.WaitUntil(
            "80 km/h", [&] { return Kmh() > 80; }, 100);
        player.Set("Throttle", false);
        const Vector3 lane = car.Position();
        // Two equal taps to opposite sides: the first turns the car to the right, the second
        // straightens it, and what remains is a step sideways.
        for (char key : {'d', 'a'}) {
            DeviceEvents::KeyDown(Key(key));
            player.Wait(tap);
            DeviceEvents::KeyUp(Key(key));
            player.Wait(1.2);
        }
        // A short vehicle has to move between 1.9 and 5.1 m. A long one answers more slowly and
        // may move up to 3.1 m.
        EXPECT_NEAR(car.Position().x - lane.x, isLong ? 1.5 : 3.5, 1.6);
        EXPECT_LT(Angle(car.Forward(), Vector3::Forward()), 2);

        player.Set("Brake", true);
        player.WaitUntil("the stop", [&] { return Kmh() < 2; });
        player.Set("Brake", false);
        player.Wait(1);
        const Vector3 beforeBay = car.Position();
        DeviceEvents::KeyDown(Key('d'));
        player.WaitUntil("the quarter turn", [&] {
            // The condition also works the pedal: it is asked again and again while waiting, and
            // so keeps the car at about 6.
            player.Set("Throttle", Kmh() < 6);
            // The car began along positive z, so a negative value means that it has turned by more
            // than 90 degrees.
            return car.Forward().z < 0;
        });
        // How far it got to the side by then is about the radius of its turn, which must be small
        // enough for a bay.
        EXPECT_LT(car.Position().x - beforeBay.x, isLong ? 12 : 6.5);
        DeviceEvents::KeyUp(Key('d'));
        player.Set("Throttle", false);
    }
}

TEST_F(DrivingInputTest, TheTestDriverBlinksForATurn) {
    Enter();
    std::vector<Vector3> line;
    GroundPose pose;
    for (int metres = 0; metres < 100; ++metres) {
        line.push_back(pose.place);
        // Sixteen steps of 1 m, each turning by 5.625 degrees, make a right angle with a radius of
        // about 10 m. It begins after 44 m of straight road.
        pose = pose.After(1, metres >= 44 && metres < 60 ? Pi / 2 / 16 : 0);
    }
    std::vector<float> switchedAt;
    // Notes how far along the car was at each change, so the first entry is the switching on and
    // the second the switching off.
    Subscription watching = DrivingProperties::RightBlinkers()->ValueChanged.Add(
        [&](const bool&) { switchedAt.push_back(vehicle->Transform().Position().z); });
    driver.keepsRules = true;
    driver.Follow(line);
    // Stops the test here if the count is wrong, since both entries are read next.
    ASSERT_EQ(switchedAt.size(), 2u);
    // On at least 9 m before the bend at 44, and off only once the car is well into it.
    EXPECT_LT(switchedAt[0], 35);
    EXPECT_GT(switchedAt[1], 50);
}

TEST_F(DrivingInputTest, HornAndSirenStopWhenTheyShould) {
    Enter();
    auto horns = [&] { return vehicle->soundController->CarHornSource->IsPlaying(); };
    for (InputDevice device : {InputDevice::Keyboard, InputDevice::Gamepad}) {
        player.Use(device);
        for (bool isDown : {true, false}) {
            player.Set("Horn", isDown), player.Step();
            EXPECT_EQ(horns(), isDown);
        }
    }
    // The hatch has no siren, so neither its key nor, below, its button on the screen may do
    // anything.
    player.Tap("Siren");
    EXPECT_FALSE(SirenButton::IsPlaying());
    Show("Buttons");
    EXPECT_FALSE(Control("Siren")->GetBelow<Selectable>()->IsActive());
    Down(PlaceOf("Horn"));
    EXPECT_TRUE(horns());
    // Using a key puts the screen's controls away while the finger is still on the horn. The
    // finger never goes up there, so hiding the button has to end the sound.
    player.Hold("Throttle", 0.1);
    EXPECT_FALSE(horns()) << "its button was hidden";
    Up({});

    Give("police");
    // The button, the sound and the lights must all agree with the wanted state, so a false wish
    // is met only when all three are off.
    auto sirenIs = [&](bool isOn) {
        return SirenButton::IsPlaying() == isOn &&
               vehicle->soundController->CarSirenSource->IsPlaying() == isOn &&
               vehicle->GetBelow<SirenLights>()->IsPlaying() == isOn;
    };
    // Switched on by key before the buttons are shown, so the button must take over a siren that
    // is already on: its first tap turns it off.
    player.Tap("Siren");
    Show("Buttons");
    EXPECT_TRUE(sirenIs(true));
    for (bool isOn : {false, true}) {
        Tap(PlaceOf("Siren"));
        EXPECT_TRUE(sirenIs(isOn));
    }
    // The siren is on at this point, and a newly loaded level must begin without it.
    GameplayState::Instance()->OnLevelLoaded();
    EXPECT_TRUE(sirenIs(false));
}

TEST_F(DrivingInputTest, ASetupWithoutBindingsIsReportedOnceAndTheCarStands) {
    // Announced before the game starts, so that the report counts as expected when it comes.
    Expect("Invalid InputBinding!");
    Enter();
    Steering::SteeringModule::Current().config->setup[0]->inputs.bindings.clear();
    // A new car has to be given after the bindings are gone, so that it is set up without them.
    Give("hatch");
    player.Hold("Throttle", 1);
    EXPECT_NEAR(Kmh(), 0, 0.1);

    Steering::SteeringModule::Current().config->setup[0]->inputs.bindings = {{"vertical", "Upright"}};
    Steering::DefaultSteeringInput axes;
    axes.Initialize();
    steering->SetInputValue("vert", 0.5f);
    EXPECT_EQ(axes.vertical->Value(), 0.5f);
    // Only one axis was bound; the other must read as zero and not fail.
    EXPECT_EQ(axes.horizontal->Value(), 0);
}

} // namespace
} // namespace Lotmark
