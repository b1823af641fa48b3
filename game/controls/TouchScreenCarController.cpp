/*
 * Turns the player's input properties into one driver input and works out which gear to ask for.
 * GetInput is the way through: it connects if need be, reads the values, lets ChooseGear settle
 * the gear, and then applies the hold and the speed limit. With the gear stick shown,
 * inputTargetGear decides the direction; without it autoReverse is on, and the property is made to
 * follow the car's own direction.
 */
#include "game/controls/TouchScreenCarController.h"

#include "engine/input/Input.h"
#include "game/controls/SteeringModule.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/CarMaths.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"

namespace Steering {

using namespace engine;

DESCRIBE(TouchScreenCarController) {
    c.Base<Kordyn::CarController>();
    c.FIELD(targetAutomaticValue).FIELD(targetForwardValue).FIELD(targetReverseValue);
    c.FIELD(limitSpeed).FIELD(speedLimit).FIELD(limitedThrottleValue).FIELD(canDrive);
    c.FIELD(stickSteerTime).FIELD(stickVeloSteerTime);
}

void TouchScreenCarController::OnStarted() {
    CarController::OnStarted();
    inputTargetGear = canDrive ? targetForwardValue : neutralGear;
    // May come too early, before the module exists or the car is the player's, so GetInput tries
    // again.
    ConnectIfPlayers();
}

// A set inputs marks the connection as made, so the handlers are added once however often this is
// called.
void TouchScreenCarController::ConnectIfPlayers() {
    Handle<SteeringModule> module = SteeringModule::Instance();
    if (inputs || !module || !cardynamics->isPlayers) return;
    inputs = std::make_unique<KordynSteeringInput>();
    inputs->Initialize();
    inputs->targetGear->ValueChanged.Add(this, &TouchScreenCarController::OnTargetGearChanged);
    module->ShowsGearStick->ValueChanged.Add(this, &TouchScreenCarController::FollowGearStick);
    drivetrain->autoReverse = !module->ShowsGearStick->Value();
}

void TouchScreenCarController::OnTargetGearChanged(const int& forwardGear) {
    // There is no neutral here: anything below Forward is reverse, so with the default targets the
    // result is 0 or 2.
    inputTargetGear = forwardGear < KordynSteeringInput::Forward ? targetReverseValue : targetForwardValue;
    if (!canDrive) inputTargetGear = neutralGear;
}

void TouchScreenCarController::SetTargetGear(int gear) {
    using Input = KordynSteeringInput;
    // Goes before the assignment below, because the property's handler knows only forward and
    // reverse and would turn a target of 3 into 2.
    if (inputs && gear != neutralGear)
        inputs->targetGear->SetValue(gear == targetReverseValue ? Input::Reverse : Input::Forward);
    inputTargetGear = gear;
}

// Either way of reversing takes the car over in the direction and the gear that it has.
void TouchScreenCarController::FollowGearStick(const bool& isShown) {
    drivetrain->autoReverse = !isShown;
    if (isShown)
        inputTargetGear = reverse ? targetReverseValue : targetAutomaticValue;
    else
        reverse = inputs->targetGear->Value() < KordynSteeringInput::Forward;
}

Kordyn::DriverInput TouchScreenCarController::GetInput() {
    ConnectIfPlayers();
    // Asking for the gear that is already in keeps an unconnected car from shifting.
    if (!inputs) return {.targetGear = drivetrain->gear};

    Kordyn::DriverInput wanted = {.throttle = inputs->throttleInput->Value() * Clock::TimeScale(),
                                  .brake = inputs->brakeInput->Value(),
                                  .steer = inputs->steerInput->Value(),
                                  .handbrake = inputs->handbrakeInput->Value(),
                                  .startEngine = inputs->startEngineInput->Value(),
                                  .targetGear = ChooseGear()};
    // Either the car's own flag or the shared property is enough to hold it.
    bool isHeld = !canDrive || !CanDriveProperty->Value();
    if (isHeld) {
        wanted.handbrake = 1;
        wanted.throttle = 0;
        // The brake would otherwise engage reverse and become the throttle.
        if (drivetrain->autoReverse) wanted.brake = 0;
    }
    if (isHeld || !PlayerInput::Instance().UseRemote()) SpeedControl->SetValue(false);
    // With the defaults, a throttle of 1 becomes 0.3 above 58 km/h, while 0.2 stays as it is.
    if (limitSpeed && drivetrain->velo * Kordyn::kmhPerMetreASecond > speedLimit)
        wanted.throttle = std::min(wanted.throttle, limitedThrottleValue);
    return wanted;
}

// With the defaults, a stick at a velo of 10 takes 0.12 + 0.008 * 10 = 0.2 seconds to steer out.
float TouchScreenCarController::SecondsToSteer(bool isReturning) const {
    if (input.LastDevice() != InputDevice::Gamepad) return CarController::SecondsToSteer(isReturning);
    return stickSteerTime + (isReturning ? veloSteerReleaseTime : stickVeloSteerTime) * velo;
}

int TouchScreenCarController::ChooseGear() {
    if (drivetrain->autoReverse) {
        // For a gear stick that appears.
        inputs->targetGear->SetValue(reverse ? KordynSteeringInput::Reverse : KordynSteeringInput::Forward);
        return drivetrain->gear;
    }
    // Neutral is never kept as a choice: once canDrive is true again, this fetches the direction
    // back from the property.
    if (!canDrive || inputTargetGear == neutralGear) OnTargetGearChanged(inputs->targetGear->Value());
    if (inputTargetGear > targetForwardValue) {
        // A car that was put somewhere else is in neutral, which the gearbox never leaves by itself.
        return std::max(drivetrain->gear, targetForwardValue);
    }
    // A forward target is asked for until gear 2 is in and the change is over. That call still
    // returns 2; from the next one on the gearbox chooses.
    int gear = inputTargetGear;
    if (gear == targetForwardValue && gear == drivetrain->gear && !drivetrain->changingGear)
        inputTargetGear = targetAutomaticValue;
    return gear;
}

} // namespace Steering
