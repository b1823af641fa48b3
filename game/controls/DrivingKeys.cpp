/*
 * Turns keys and gamepad into the input values of the player's car, frame by frame. It reads the
 * axes, settles whether keys or screen controls are in use, writes the four shared properties, and
 * then works the horn and the switches. What it last wrote and whether it holds the horn are
 * remembered, so that letting go is passed on once and idle keys do not disturb other writers.
 */
#include "game/controls/DrivingKeys.h"

#include "engine/input/Input.h"
#include "engine/scene/Application.h"
#include "game/common/Moment.h"
#include "game/controls/ControlOrder.h"
#include "game/controls/SteeringInputs.h"
#include "game/controls/SteeringModule.h"
#include "game/controls/TouchScreenCarController.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/missions/zones/ResetCarPosition.h"

namespace Steering {

using namespace engine;
using Lotmark::GameplayCommands;
using Lotmark::ResetCarPosition;

namespace {

bool KeysAreForTheCar(const SteeringModule& module) {
    return application.HasFocus() && !module.DraggableUI->Value() && Lotmark::Moment::IsAtWheel();
}

bool HasFingerComeDown() {
    return input.LastDevice() == InputDevice::Finger && input.IsPressedAnywhere();
}

} // namespace

DESCRIBE(DrivingKeys) {
    c.Base<Component>().Order(Hook::Frame, ControlOrder::keys);
}

void DrivingKeys::OnStarted() {
    controller = Get<TouchScreenCarController>();
}

void DrivingKeys::OnFrame() {
    Handle<SteeringModule> module = SteeringModule::Instance();
    if (!module || !controller || !controller->Inputs()) return;
    // Done here and not in OnStarted, because the controller may have no inputs yet at that point.
    if (!throttle) Bind(*controller->Inputs());

    bool isHeard = KeysAreForTheCar(*module);
    // Keys that are not heard read as neutral, so a pedal held when the window loses the focus is
    // released and does not stick.
    Axes axes = isHeard ? ReadAxes() : Axes();
    // Keys go first: a finger brings the screen controls back only in a frame in which all axes
    // are neutral.
    if (axes != Axes())
        module->UsesScreenControls->SetValue(false);
    else if (HasFingerComeDown())
        module->UsesScreenControls->SetValue(true);

    bool isLocked = module->InputEnabled->Value();
    Write(isLocked ? Axes() : axes);
    if (isHeard && !isLocked && input.ButtonWentDown("Cruise")) controller->SpeedControl->SetValue(true);
    // Called even when the keys are not heard, so that a held horn falls silent then.
    HoldHorn(isHeard && input.IsButtonHeld("Horn"));
    if (isHeard) WorkSwitches();
}

void DrivingKeys::Bind(const ISteeringInput& inputs) {
    throttle = inputs.PropertyOf<float>("throttleInput");
    brake = inputs.PropertyOf<float>("brakeInput");
    steer = inputs.PropertyOf<float>("steerInput");
    handbrake = inputs.PropertyOf<float>("handbrakeInput");
}

void DrivingKeys::OnDisabled() {
    // Also works before Bind, while the properties are still null: nothing but neutral values has
    // been written by then, so Write returns at once.
    Write({});
    HoldHorn(false);
}

DrivingKeys::Axes DrivingKeys::ReadAxes() {
    return {input.Axis("Throttle"), input.Axis("Brake"), BendSteer(input.Axis("Horizontal")),
            input.Axis("Handbrake")};
}

// Keys at rest write their neutral values once, and then leave the properties to others.
void DrivingKeys::Write(const Axes& axes) {
    // With the throttle held, it writes each frame. The frame of release writes 0 once, and the
    // frames after it stop here, so values from the screen controls stay.
    if (axes == Axes() && written == Axes()) return;
    written = axes;
    throttle->SetValue(axes.throttle);
    brake->SetValue(axes.brake);
    steer->SetValue(axes.steer);
    handbrake->SetValue(axes.handbrake);
}

void DrivingKeys::HoldHorn(bool isHeld) {
    // Acts only on a change of the keys' own state, so idle keys do not stop a horn that something
    // else has sounded.
    if (std::exchange(holdsHorn, isHeld) == isHeld) return;
    if (isHeld)
        GameplayCommands::PlayCarHorn();
    else
        GameplayCommands::StopCarHorn();
}

// Each acts on the press alone; a held key would otherwise toggle in every frame.
void DrivingKeys::WorkSwitches() {
    if (input.ButtonWentDown("BlinkLeft")) GameplayCommands::BlinkersLeft();
    if (input.ButtonWentDown("BlinkRight")) GameplayCommands::BlinkersRight();
    if (input.ButtonWentDown("Lights")) GameplayCommands::ToggleHeadLights();
    if (input.ButtonWentDown("Siren")) GameplayCommands::ToggleSiren();
    if (input.ButtonWentDown("Reset") && ResetCarPosition::Instance())
        ResetCarPosition::Instance()->ResetToNearestTrafficPoint();
}

} // namespace Steering
