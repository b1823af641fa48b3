/*
 * Drives the car by the controls on the screen and checks what reaches the controller from pedals,
 * arrows, wheel, sliders, joystick, tilt and gear stick. A test enters, chooses a layout with
 * Show, moves fingers or the mouse to places that it asks of the controls, and reads steering,
 * throttle and brake, with left as negative. Some tests stop the core and enter again to see what
 * a saved layout brings back. A finger keeps its number from Down to Up, so several can act at
 * once, and each has to be lifted before the controls are neutral.
 */
#include "engine/base/Format.h"
#include "game/controls/DrivingKeys.h"
#include "game/controls/SteeringInputs.h"
#include "game/controls/hud/GearStick.h"
#include "game/controls/hud/SteeringWheel.h"
#include "game/vehicles/cameras/EndGameAnimation.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "tests/app/controls/ControlsTest.h"

namespace Lotmark {
namespace {

using ScreenControlsTest = ControlsTest;

TEST_F(ScreenControlsTest, FingersWorkTogetherAndSlideButAPassingMouseDoesNothing) {
    Enter();
    Show("Buttons");
    DeviceEvents::MouseMove(PlaceOf("Throttle"));
    player.Step(3);
    EXPECT_EQ(controller->throttleInput, 0);

    Down(PlaceOf("Throttle"), 1);
    Down(PlaceOf("Left"));
    EXPECT_EQ(controller->steerInput, -1);
    // The middle of the arrows lies between Left and Right and steers nowhere, so the finger
    // passes -1, 0 and 1 without being lifted.
    Move(PlaceOf("Arrows"));
    EXPECT_EQ(controller->steerInput, 0);
    Move(PlaceOf("Right"));
    EXPECT_EQ(controller->steerInput, 1);
    EXPECT_EQ(controller->throttleInput, 1);
    Move(PlaceOf("Brake"), 1);
    EXPECT_EQ(controller->brakeInput - controller->throttleInput, 1);

    // Both fingers still lie on controls that vanish now. Steering and brake stood at 1 each, so a
    // sum of 0 shows that neither value has been left behind.
    Show("Sliders");
    EXPECT_EQ(controller->steerInput + controller->brakeInput, 0) << "what has gone leaves neutral values";
    Up({}), Up({}, 1);
    Rect track = Sight::AreaOf(*Control("PedalSlider")->FindBelow("Track")->Get<RectTransform>());
    Down(track.Centre());
    for (float share : {0.5f, -0.5f, 3.f, -3.f}) { // also beyond its ends
        Move(track.Centre() + Vector2{0, track.height / 2 * share});
        // A quarter of the track above its centre gives 0.5, and a finger far beyond the end is
        // held at 1. Below the centre the same distance becomes brake, so a share of -0.5 is half
        // brake.
        EXPECT_NEAR(controller->throttleInput - controller->brakeInput, ClampLength(share, 1), 0.02);
    }
    Down({AreaOf("SteeringSlider").x + 10, PlaceOf("SteeringSlider").y}, 1);
    EXPECT_EQ(controller->steerInput, -1);
    Up({}), Up({}, 1);
    EXPECT_EQ(controller->steerInput + controller->brakeInput, 0);
}

// From each control and the open picture to each that one presses, while another finger holds that or nobody
// does.
TEST_F(ScreenControlsTest, OnlyAPointerThatWentDownOnAPedalSlidesOntoOthers) {
    Enter();
    const struct {
        const char *name, *key;
        float pressed;
    } targets[] = {{"Throttle", "Throttle", 1},
                   {"Brake", "Brakes", 1},
                   {"Handbrake", "HandBrake", 1},
                   {"Left", "Steer", -1}};
    auto isPedal = [](const std::string& control) {
        return control == "Throttle" || control == "Brake" || control == "Handbrake";
    };
    auto valueOf = [](const std::string& key) {
        return Core::Data()->GetTemporaryProperty<float>(key)->Value();
    };
    auto asked = [&] {
        // The absolute value keeps a steering of -1 from cancelling a pedal of 1.
        return valueOf("Throttle") + valueOf("Brakes") + valueOf("HandBrake") + std::abs(valueOf("Steer"));
    };
    // The lamps are watched as well, since a pointer that goes down on some other button and
    // slides away must not switch them.
    auto lamps = [] {
        using Kordyn::DrivingProperties;
        return DrivingProperties::LeftBlinkers()->Value() + DrivingProperties::RightBlinkers()->Value() +
               DrivingProperties::HeadLights()->Value();
    };
    const int lampsBefore = lamps();
    const Vector2 road = {640, 400};
    const std::pair<const char*, std::function<void(TouchPhase, Vector2)>> devices[] = {
        {"mouse",
         [](TouchPhase phase, Vector2 place) {
             if (phase == TouchPhase::Began) DeviceEvents::MouseDown(MouseButton::Left, place);
             if (phase == TouchPhase::Moved) DeviceEvents::MouseMove(place);
             if (phase == TouchPhase::Ended) DeviceEvents::MouseUp(MouseButton::Left, place);
         }},
        {"finger",
         [](TouchPhase phase, Vector2 place) {
             // Finger 3 is the one that moves; finger 1 may be holding the target meanwhile, so
             // the numbers must differ.
             if (phase == TouchPhase::Began) DeviceEvents::FingerDown(3, place);
             if (phase == TouchPhase::Moved) DeviceEvents::FingerMove(3, place);
             if (phase == TouchPhase::Ended) DeviceEvents::FingerUp(3, place);
         }},
    };
    for (const char* layout : {"Buttons", "Wheel", "Sliders", "Joystick"}) {
        Show(layout);
        std::vector<std::string> starts = {"the road"};
        for (const Ref<SceneObject>& control : Control("Controls")->Children())
            starts.push_back(control->Name());
        for (const auto& [device, send] : devices) {
            for (const std::string& from : starts) {
                for (const auto& [to, key, pressed] : targets) {
                    if (from == to || !Control(to)) continue;
                    SCOPED_TRACE(Format("{0}, {1}: from {2} to {3}", layout, device, from, to));
                    const Vector2 first = from == "the road" ? road : PlaceOf(from), last = PlaceOf(to);
                    for (bool isHeld : {false, true}) {
                        if (isHeld) Down(last, 1);
                        send(TouchPhase::Began, first), player.Step();
                        // Three moves with a frame after each let the pointer cross what lies
                        // between, instead of leaping straight onto the target.
                        for (float way : {0.3f, 0.6f, 1.f})
                            send(TouchPhase::Moved, Lerp(first, last, way)), player.Step();
                        // From Throttle to Brake the value becomes 1; from the road or an arrow to
                        // Brake it stays 0, unless the other finger holds the pedal.
                        const bool hasSlid = isPedal(from) && isPedal(to);
                        EXPECT_EQ(valueOf(key), isHeld || hasSlid ? pressed : 0);
                        send(TouchPhase::Moved, road), player.Step();
                        // Leaving the target releases it at once, before the pointer lifts, but a
                        // finger that holds it goes on counting.
                        EXPECT_EQ(valueOf(key), isHeld ? pressed : 0);
                        send(TouchPhase::Ended, road), player.Step();
                        if (isHeld) Up(last, 1);
                    }
                    player.Wait(0.3); // a joystick springs back
                    EXPECT_EQ(asked(), 0);
                    EXPECT_EQ(lamps(), lampsBefore);
                }
            }
        }
    }
}

// Who changes the direction quickly presses the one side before he lifts from the other.
TEST_F(ScreenControlsTest, AFingerThatLiftsLeavesTheControlToTheOthers) {
    Enter();
    const struct {
        const char* layout;
        std::pair<const char*, Vector2> first, second; // a control, and where on it
        float atFirst, atSecond;                       // steering and throttle less brake
    } cases[] = {
        {"Buttons", {"Left", {0.5f, 0.5f}}, {"Right", {0.5f, 0.5f}}, -1, 1},
        {"Buttons", {"Throttle", {0.5f, 0.2f}}, {"Throttle", {0.5f, 0.7f}}, 1, 1},
        {"Sliders", {"SteeringSlider", {0.1f, 0.5f}}, {"SteeringSlider", {0.9f, 0.5f}}, -1, 1},
        {"Sliders", {"PedalSlider", {0.5f, 0.9f}}, {"PedalSlider", {0.5f, 0.1f}}, 1, -1},
        {"Joystick", {"Travel", {0, 0.5f}}, {"Travel", {1, 0.5f}}, -1, 1},
    };
    auto at = [](const std::pair<const char*, Vector2>& place) {
        const Rect area = AreaOf(place.first);
        return area.Min() + Scale(area.Size(), place.second);
    };
    for (const auto& [layout, firstPlace, secondPlace, atFirst, atSecond] : cases) {
        SCOPED_TRACE(std::string(layout) + " " + firstPlace.first);
        Show(layout);
        const Vector2 first = at(firstPlace), second = at(secondPlace);
        auto asked = [&] {
            return controller->steerInput + controller->throttleInput - controller->brakeInput;
        };
        Down(first, 1);
        // The finger that came last governs. When it lifts, the one still down takes over again,
        // and when the older one lifts first, nothing changes. With both on the throttle the value
        // stays 1 until the last has gone.
        Down(second, 2);
        EXPECT_FLOAT_EQ(asked(), atSecond);
        Up({}, 2);
        EXPECT_FLOAT_EQ(asked(), atFirst);
        Down(second, 2);
        Up({}, 1);
        EXPECT_FLOAT_EQ(asked(), atSecond);
        Up({}, 2);
        player.Wait(0.3); // a joystick springs back
        EXPECT_EQ(asked(), 0);
    }
}

// The driver's stick and triggers don't reach the car here; the mouse does what they ask for.
TEST_F(ScreenControlsTest, TheMouseAloneGoesRoundABlockAndBacksIntoABay) {
    Enter();
    Show("Joystick");
    vehicle->Get<Steering::DrivingKeys>()->SetEnabled(false);
    DeviceEvents::MouseDown(MouseButton::Left, PlaceOf("Travel"));
    Subscription pushing = driver.stepped.Add([] {
        float pedal = input.Axis("Throttle") - input.Axis("Brake");
        // A pedal of 0.5 becomes 0.55 and one of 1 stays 1, while the slightest touch starts just
        // above 0.1. Only a pedal of exactly 0 adds nothing forwards or backwards.
        Vector2 wanted = {Steering::BendSteer(input.Axis("Horizontal")),
                          pedal == 0 ? 0 : pedal * 0.9f + std::copysign(0.1f, pedal)};
        // The length is replaced by its square root, so 0.25 becomes 0.5, while a length above 1
        // stays as it is. The lower bound keeps a wish of zero from being divided by zero.
        Vector2 way = wanted / std::sqrt(std::clamp(wanted.Length(), 1e-4f, 1.f));
        DeviceEvents::MouseMove(PlaceOf("Travel") + way * AreaOf("Travel").width / 2);
    });
    std::vector<Vector3> line;
    GroundPose pose;
    // Each side has 44 metres straight on and 16 steps that turn by a sixteenth of a right angle,
    // so four sides make a closed block of 240 metres.
    for (int metres = 0; metres < 4 * 60; ++metres) {
        line.push_back(pose.place);
        pose = pose.After(1, metres % 60 < 44 ? 0 : Pi / 2 / 16);
    }
    driver.Follow(line);
    const GroundPose bay = {{8, 0, 6}, -Pi / 2};
    driver.Park(bay, BayEntry::Backwards);
    EXPECT_LT(FlatDistance(vehicle->Transform().Position(), bay.place), 0.5f);

    DeviceEvents::MouseUp(MouseButton::Left, {});
    player.Wait(0.3);
    EXPECT_EQ(controller->throttleInput + controller->brakeInput, 0);
}

TEST_F(ScreenControlsTest, TheWheelReturnsWithoutAJumpAndTheTiltFollowsItsSensitivity) {
    Enter();
    Show("Wheel");
    Handle<Steering::UI::SteeringWheel> wheel = Control("Wheel")->GetBelow<Steering::UI::SteeringWheel>();
    wheel->maximumAngle = 540;
    wheel->returnTime = 1;
    // 0 degrees is at the top and the angle grows clockwise, so rim(90) lies 100 to the right of
    // the middle, and rim(450) is the same point one turn later. That is why the wheel is led
    // round in steps of 15.
    auto rim = [](float degrees) {
        return PlaceOf("Wheel") + Vector2{Sin(ToRadians(degrees)), Cos(ToRadians(degrees))} * 100;
    };
    Down(rim(0));
    for (float degrees = 15; degrees <= 450; degrees += 15) Move(rim(degrees));
    EXPECT_NEAR(wheel->CurrentAngle(), -450, 1);
    Up(rim(450));
    float last = Steering::BendSteer(450.f / 540);
    for (int frame = 0; frame < 50; ++frame, player.Step()) {
        // Per frame the steering may fall by up to 0.032 and rise by no more than 0.002, which
        // catches a jump as well as a swing back. The value at the start belongs to 450 of 540
        // degrees, a share of 0.833.
        EXPECT_NEAR(controller->steerInput, last - 0.015, 0.017) << frame;
        last = controller->steerInput;
    }
    EXPECT_EQ(last, 0);

    EXPECT_EQ(steering->OfferedSteeringTypes().size(), 4u);
    // Tilt is offered only once the device has reported an acceleration, so this has to come
    // before Show.
    DeviceEvents::Acceleration({0.25f, -0.8f, 0});
    Show("Tilt");
    EXPECT_EQ(steering->OfferedSteeringTypes().size(), 5u);
    EXPECT_NEAR(controller->steerInput, 0.059, 0.001);
    steering->SteeringSensitivity->SetValue(1.25f);
    player.Step();
    EXPECT_NEAR(controller->steerInput, 0.146, 0.001);
    DeviceEvents::Acceleration({0.5f, -0.8f, 0});
    player.Step();
    EXPECT_GT(controller->steerInput, 0.9) << "30 degrees";
}

// The stick changes the direction at 5 metres a second but not at 8, so the speeds below stand on
// either side of a limit. Once a key is used the stick goes away, and holding the brake then
// drives the car backwards. A finger brings the stick back, and it shows the direction that the
// brake has chosen meanwhile.
TEST_F(ScreenControlsTest, TheGearStickShiftsOnlySlowlyAndTakesTurnsWithTheBrake) {
    Enter();
    Show("Buttons");
    auto shows = [](const char* gear) { return Control("Stick")->Child(gear)->IsActive(); };
    auto speedUpTo = [&](float kmh) { Down(PlaceOf("Throttle")), SecondsTo(kmh), Up({}); };
    speedUpTo(5 * 3.6f);
    Tap(PlaceOf("GearStick"));
    EXPECT_TRUE(shows("R"));
    // The car may still roll forwards when R goes in, so the throttle gets 8 seconds to stop it
    // and drive it back.
    Down(PlaceOf("Throttle")), player.Wait(8), Up({});
    EXPECT_LT(Kmh(), -5);

    Give("hatch");
    EXPECT_TRUE(shows("D")) << "a new car";
    vehicle->PlaceAt({}, {});
    speedUpTo(8 * 3.6f);
    Vector2 inDrive = PlaceOf("Stick");
    Drag(inDrive, inDrive - Vector2{0, 60});
    EXPECT_TRUE(shows("D"));
    EXPECT_EQ(PlaceOf("Stick"), inDrive);
    speedUpTo(70);
    // The gear is remembered because a change of layout must not put a car at 70 into a lower one;
    // shifting up meanwhile is allowed.
    int gear = vehicle->Get<Kordyn::Drivetrain>()->gear;
    for (const char* type : {"Joystick", "Sliders"}) Show(type), player.Wait(0.3);
    EXPECT_TRUE(shows("D"));
    EXPECT_GE(vehicle->Get<Kordyn::Drivetrain>()->gear, gear);

    player.Tap("Throttle");
    EXPECT_FALSE(Control("GearStick")->IsActive());
    player.Hold("Brake", 6);
    EXPECT_LT(Kmh(), -5);
    DeviceEvents::MouseDown(MouseButton::Left, {640, 400}), player.Step();
    DeviceEvents::MouseMove({700, 400}), player.Step(); // he looks round
    DeviceEvents::MouseUp(MouseButton::Left, {700, 400}), player.Step();
    EXPECT_FALSE(Control("GearStick")->IsActive());
    Tap({640, 400});
    EXPECT_TRUE(shows("R"));

    Core::Data()
        ->GetTemporaryProperty<bool>(OrbitingFollowCamera::EndGameAnimation::IsPlayingPropertyKey)
        ->SetValue(true);
    EXPECT_FALSE(Control("GearStick")->IsActive());
}

TEST_F(ScreenControlsTest, UntouchedControlsRebuildNoMesh) {
    Enter();
    for (const char* type : {"Buttons", "Wheel", "Sliders", "Tilt", "Joystick"}) {
        Show(type);
        // The list lives inside the loop, so the watching of one layout ends before the next Show,
        // when meshes may well change.
        std::vector<Subscription> watching;
        for (const Handle<Graphic>& graphic : Control("Controls")->GetAllBelow<Graphic>())
            watching.push_back(
                graphic->meshMarked.Add([graphic] { ADD_FAILURE() << graphic->Object().Path(); }));
        player.Step(5);
    }
}

TEST_F(ScreenControlsTest, AnEditedLayoutStaysOnTheScreenAndOutlastsARestart) {
    Enter();
    steering->SteeringHand->SetValue(true);
    steering->InputEnabled->SetValue(true);
    steering->DraggableUI->SetValue(true);
    player.Step(2);
    // 200 units of a layout 1080 high come to 133.3 on a screen 720 high. With the hand switched
    // the throttle lies on the left, and the assertion makes sure that the new place is still in
    // that half.
    const Vector2 throttle = PlaceOf("Throttle") + Vector2{200 * 720.f / 1080, 0};
    ASSERT_LT(throttle.x, 640);
    Drag(PlaceOf("Throttle"), throttle);
    // Left is dragged far beyond the corner; the arrows as a group must stop at the right edge,
    // 1280, and keep off the Pause button.
    Drag(PlaceOf("Left"), {5000, 3000});
    steering->DraggableUI->SetValue(false);
    Down(throttle), player.Wait(1), Up(throttle);
    EXPECT_NEAR(Kmh(), 0, 0.1);

    // The first pass checks the layout just edited, the second the one read back after the core
    // has stopped. The second pass restarts once more, which leaves a running game for the lines
    // after the loop.
    for (const char* when : {"after the edit", "after a restart"}) {
        EXPECT_LT(Distance(PlaceOf("Throttle"), throttle), 1) << when;
        EXPECT_NEAR(AreaOf("Arrows").Max().x, 1280, 1) << when;
        EXPECT_FALSE(
            AreaOf("Arrows").Overlaps(Sight::AreaOf(*scenes.FindObject("Pause")->Get<RectTransform>())))
            << when;
        EXPECT_LT(PlaceOf("Left").x, PlaceOf("Right").x) << when;
        vehicle->Object().Parent()->DestroyNow();
        StopCore();
        Enter();
        Show("Buttons");
    }
    steering->SteeringHand->SetValue(false);
    // Changing the hand back mirrors the edited place: a throttle at 300 would move to 1280 - 300
    // = 980. The arrows aren't mirrored within their group, so Left stays left of Right.
    EXPECT_NEAR(PlaceOf("Throttle").x, 1280 - throttle.x, 1);
    EXPECT_LT(PlaceOf("Left").x, PlaceOf("Right").x);
}

TEST_F(ScreenControlsTest, WhatHeNeverMovedStandsWhereItIsDeliveredNow) {
    Enter();
    Show("Buttons");
    const Vector2 delivered = PlaceOf("Throttle");
    auto layouts = Make<Steering::SteeringSetups>(*steering->PersonalSetup->Value());
    for (const auto& layout : layouts->front()->steeringTypes) {
        // Only anchoredPosition changes, while localPosition, which the next test sets to mark a
        // control as moved, is left alone. The shift of 100 must therefore not count, and the
        // throttle returns to its delivered place.
        for (Steering::SteeringControl& control : layout->controlls) control.data.anchoredPosition.y += 100;
    }
    steering->PersonalSetup->SetValue(layouts); // as an older game has saved it
    vehicle->Object().Parent()->DestroyNow();
    StopCore();
    Enter();
    Show("Buttons");
    EXPECT_LT(Distance(PlaceOf("Throttle"), delivered), 1);
}

TEST_F(ScreenControlsTest, NonsenseInTheSaveGivesWorkingControls) {
    // The core runs here just to write the bad values and is stopped again, so that Enter below
    // has to read them from the save.
    StartCore();
    steering = Steering::SteeringModule::Instance();
    steering->SteeringType->SetValue("Nonsense");
    steering->Setup->SetValue("");
    auto layouts = Make<Steering::SteeringSetups>(*steering->PersonalSetup->Value());
    for (Steering::SteeringControl& control : layouts->front()->steeringTypes.front()->controlls) {
        control.data.localPosition.x = 1; // as if he had moved it
        // Each of the three gets a different damage: a position that isn't a number, no size at
        // all, and a place far to the left of the screen.
        if (control.data.name == "Throttle") control.data.anchoredPosition.x = std::nanf("");
        if (control.data.name == "Brake") control.data.sizeDelta = {};
        if (control.data.name == "Arrows") control.data.anchoredPosition.x = -9000;
    }
    layouts->push_back(nullptr);
    steering->PersonalSetup->SetValue(layouts);
    StopCore();

    Expect("'' is not configured"), Expect("'Nonsense' is not configured");
    Enter();
    Tap({640, 400});
    for (const char* control : {"Throttle", "Brake", "Left"}) {
        Down(PlaceOf(control));
        // Steering is subtracted, so Left, at -1, gives 1 just as the pedals do.
        EXPECT_EQ(controller->throttleInput + controller->brakeInput - controller->steerInput, 1) << control;
        Up({});
    }
}

TEST_F(ScreenControlsTest, StateControlSwipesAndDebugKeysAnswer) {
    Enter();
    Handle<SceneObject> pad =
        FromText(R"(<template><object name="Pad"><RectTransform/><Canvas/><GraphicRaycaster/>
        <SteeringDebug steeringType="Wheel"/>
        <object name="Steps"><RectTransform sizeDelta="200 200"/><Image/>
          <StateControll name="steps" maxState="2" defaultState="1" allowRotateState="true"/>
          <SwipeDetector>
            <onSwipeUpEvent><call class="Lotmark.GameplayCommands" method="ToggleCruiseControl"/></onSwipeUpEvent>
          </SwipeDetector>
        </object></object></template>)");
    player.Step(2);
    Handle<Steering::UI::StateControll> steps = pad->GetBelow<Steering::UI::StateControll>();
    // The steps begin at 1, and each row goes on from the last. A tap on the right leads to 2; a
    // slide to the right goes past the end to 0, though it starts on the left half; a slide to the
    // left goes back to 2. A swipe from outside changes nothing. The last one starts on the left
    // half and takes the state to 1, besides switching the cruise control on.
    const std::tuple<const char*, Vector2, Vector2, int, bool> gestures[] = {
        {"a tap on the right", {700, 360}, {700, 360}, 2, false},
        {"a slide to the right, on the left", {560, 360}, {600, 360}, 0, false},
        {"a slide to the left, on the right", {720, 360}, {680, 360}, 2, false},
        {"a swipe up from outside", {600, 200}, {600, 400}, 2, false},
        {"a swipe up, on the left", {600, 300}, {600, 600}, 1, true},
    };
    for (auto [gesture, from, to, state, hasSwiped] : gestures) {
        Drag(from, to);
        EXPECT_EQ(steps->Value(), state) << gesture;
        EXPECT_EQ(controller->limitSpeed, hasSwiped) << gesture;
    }
    for (Key key : {Key('t'), Key('i'), Key('d')}) DeviceEvents::KeyDown(key, {.alt = true}), player.Step();
    EXPECT_EQ(steering->SteeringType->Value(), "Wheel");
    EXPECT_TRUE(steering->SteeringHand->Value() && steering->DraggableUI->Value());
}

} // namespace
} // namespace Lotmark
