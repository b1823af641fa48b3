/*
 * Tests of the controllers that turn keys, gamepad, mouse, touch and tilt into driving, and of
 * what the shared controller does with any input. The first group feeds in device events through
 * AddCarWith; the others set the wish of the TestDriver and watch pedals, gear and speed. In both,
 * frames must run before an input shows its effect.
 */
#include "engine/input/DeviceEvents.h"
#include "engine/render/Screen.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Image.h"
#include "game/vehicles/physics/controllers/AxisCarController.h"
#include "game/vehicles/physics/controllers/MobileCarController.h"
#include "tests/game/vehicles/physics/CarTest.h"

namespace Kordyn {

class ControllerTest : public CarTest {
protected:
    Handle<CarController> AddCarWith(CarDynamics::Controller kind) {
        AddCar();
        // The TestDriver goes first, so that it cannot steer beside the controller being tested.
        driver->DestroyNow();
        dynamics->SetController(kind);
        return dynamics->carController;
    }
};

TEST_F(ControllerTest, KeysAndGamepadDrive) {
    Handle<CarController> controller = AddCarWith(CarDynamics::Controller::axis);
    DeviceEvents::KeyDown(Key::Up); // held from before the first frame
    RunSeconds(1.5);
    EXPECT_EQ(drivetrain->gear, drivetrain->first);
    EXPECT_GT(Speed(), 3);
    DeviceEvents::KeyUp(Key::Up);
    DeviceEvents::KeyDown(Key::Space);
    DeviceEvents::GamepadAxis("leftx", -1);
    RunSeconds(1);
    EXPECT_TRUE(controller->SpeedControl->Value());
    EXPECT_LT(body->AngularVelocity().y, -0.5);
    DeviceEvents::GamepadAxis("lefttrigger", 1);
    RunSeconds(3);
    // The left trigger first brakes the rolling car and, held on, drives it backwards.
    EXPECT_LT(Speed(), -1);
}

TEST_F(ControllerTest, TheMouseTakesOverFromTheKeys) {
    Handle<CarController> controller = AddCarWith(CarDynamics::Controller::mouse);
    EXPECT_FALSE(car->Get<AxisCarController>()->IsEnabled());
    DeviceEvents::MouseDown(MouseButton::Left, {float(Screen::Width()) * 0.75f, 10});
    RunFrames(3);
    // Steering is measured from the middle of the screen: three quarters of the width is half of
    // the way to the right edge.
    EXPECT_FLOAT_EQ(controller->steering, 0.5);
    EXPECT_EQ(drivetrain->throttle, 1);
}

TEST_F(ControllerTest, TouchButtonsAndTiltDrive) {
    auto controller = As<MobileCarController>(AddCarWith(CarDynamics::Controller::mobile));
    Handle<Image> pedal = Create("Canvas")->Add<Canvas>()->Object().CreateChild("Pedal")->Add<Image>();
    controller->throttleButton.texture = pedal;
    DeviceEvents::Acceleration({0, -0.4f, 0});
    Vector2 middle = {float(Screen::Width()) / 2, float(Screen::Height()) / 2};
    // The miss at 60 pixels comes before the hit at 40, so the pedal is seen in both states. The
    // offset also serves as the finger's id, which keeps the two touches apart.
    for (auto [offset, isHit] : {std::pair{60.0f, false}, {40, true}}) {
        DeviceEvents::FingerDown(std::int64_t(offset), middle + Vector2{offset, 0});
        RunFrames(2);
        EXPECT_EQ(controller->throttleInput, isHit ? 1 : 0);
        EXPECT_FLOAT_EQ(pedal->Color().a, isHit ? 0.2f : 0.3f);
    }
    EXPECT_FLOAT_EQ(controller->steerInput, 0.4f);
}

TEST_F(ControllerTest, PedalsChangePlacesInReverse) {
    AddRestingCar();
    driver->wish.brake = 1;
    // From rest, the brake pedal makes the car drive backwards.
    DriveUntil([&] { return Speed() < -7; });
    EXPECT_EQ(drivetrain->gear, drivetrain->firstReverse);
    // Assigning a new input also lets go of the brake. While the car is in reverse, the throttle
    // then counts as the brake.
    driver->wish = {.throttle = 1};
    RunFrames();
    EXPECT_TRUE(driver->brakeKey && !driver->accelKey);
    DriveUntil([&] { return Speed() > -4; });
    // Reverse ends while the car still rolls backwards, so the same pedal goes on to drive it
    // forwards.
    EXPECT_FALSE(driver->reverse);
    DriveUntil([&] { return Speed() > 5; });
}

TEST_F(ControllerTest, ACarComesToRestWhenThePedalIsLetGoWhileTheClutchCloses) {
    AddRestingCar();
    // Releasing at four speeds catches the clutch at different points of its closing; from each
    // the car has to stop within 4 seconds.
    for (float speed : {0.5f, 1.0f, 1.5f, 2.0f}) {
        driver->wish = {.brake = 0.4f};
        DriveUntil([&] { return Speed() < -speed; });
        driver->wish = {};
        RunSeconds(4);
        EXPECT_NEAR(Speed(), 0, 0.05) << speed;
    }
}

TEST_F(ControllerTest, MirroredSteeringHoldsWithTwoStepsInAFrame) {
    AddRestingCar();
    driver->SetReverseSteering(true);
    driver->wish.steer = 1;
    for (int i = 0; i < 125; ++i) {
        RunFrames(1, 0.04);
        // Mirroring the same value twice in one frame would turn it back to the right, so the sign
        // is checked after each frame, not only at the end.
        ASSERT_LE(driver->steering, 0);
    }
    EXPECT_EQ(driver->steering, -1);
}

TEST_F(ControllerTest, AssistsAnswerSlip) {
    AddRestingCar();
    SpeedUpTo(30);
    driver->wish.throttle = 1;
    // Clears the slip of all wheels and gives it to one before the frame, so that the assists
    // react to that wheel alone.
    auto stepWithSlip = [&](float along) {
        for (const Handle<Wheel>& wheel : axles->allWheels) wheel->longitudinalSlip = 0;
        axles->rearAxle.leftWheel->longitudinalSlip = along;
        RunFrames();
    };
    // Lets the new throttle arrive before the slip is set.
    RunFrames();
    stepWithSlip(1.05f);
    EXPECT_FALSE(driver->TCSTriggered);
    stepWithSlip(1.5f);
    EXPECT_TRUE(driver->TCSTriggered);
    // A slip of 1.05 is still tolerated; at 1.5 the throttle is cut to half.
    EXPECT_FLOAT_EQ(driver->throttle, 0.5f);

    driver->wish = {.brake = 1};
    RunFrames(2);
    stepWithSlip(-1.2f);
    // Only the locking wheel is released; its neighbour goes on braking.
    EXPECT_EQ(axles->rearAxle.leftWheel->brake, 0);
    EXPECT_GT(axles->rearAxle.rightWheel->brake, 0);
}

} // namespace Kordyn
