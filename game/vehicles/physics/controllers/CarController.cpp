/*
 * Turns a driver's wishes into commands for wheels and drivetrain, at two rates. OnFrame stores
 * the input of the derived class, lets cruise control replace the throttle and picks gear and
 * direction. OnPhysicsStep then moves throttle, brake and steering towards those wishes, lets the
 * assists correct them, and hands them over. The assists share maxThrottle, which is reset in each
 * step and applied by LimitThrottle after them.
 */
#include "game/vehicles/physics/controllers/CarController.h"

#include "engine/input/Input.h"
#include "framework/core/Core.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/CarMaths.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/vehicles/physics/HookOrder.h"
#include "game/vehicles/physics/controllers/ISteeringSettings.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

namespace {

constexpr float standstill = 0.5f; // m/s; below it a car counts as standing

float MovePedal(float now, float wanted, float pressSeconds, float releaseSeconds) {
    // The times are for the full way: with 0.1 seconds and a frame of 0.02 the pedal moves 0.2 at
    // a call, so five calls press it fully.
    return MoveTowards(now, wanted, FrameTime() / (wanted > now ? pressSeconds : releaseSeconds));
}

} // namespace

DESCRIBE(ISteeringSettings) {}

DESCRIBE(CarController) {
    c.Base<Component>().Order(StartOrder::controller).Order(Hook::PhysicsStep, StepOrder::controller);
    c.FIELD(smoothInput).FIELD(throttleTime).FIELD(throttleReleaseTime).FIELD(maxThrottleInReverse);
    c.FIELD(topSpeedInReverse).FIELD(brakesTime).FIELD(brakesReleaseTime).FIELD(steerTime);
    c.FIELD(steerReleaseTime).FIELD(veloSteerTime).FIELD(veloSteerReleaseTime).FIELD(steerCorrectionFactor);
    c.FIELD(steerAssistance).FIELD(SteerAssistanceMinVelocity).FIELD(TCS).FIELD(TCSThreshold);
    c.FIELD(externalTCSThreshold).FIELD(TCSMinVelocity).FIELD(ABS).FIELD(ABSThreshold);
    c.FIELD(ABSMinVelocity).FIELD(ESP).FIELD(ESPStrength).FIELD(ESPMinVelocity).FIELD(autoHandBrake);
    c.FIELD(autoHandBrakeSpeedLimit);
}

void CarController::OnStarted() {
    body = Get<RigidBody>();
    cardynamics = Get<CarDynamics>();
    drivetrain = Get<Drivetrain>();
    axles = Get<Axles>();
    if (cardynamics->controller == CarDynamics::Controller::external) cardynamics->UseController(this);

    // Needs cardynamics, which tells whether this is the player's car.
    BindProperties();
    if (Ref<ISteeringSettings> settings = Core::GetService<ISteeringSettings>()) {
        settings->ReverseSteering()->ValueChanged.Add(this, &CarController::SetReverseSteering);
        // The event tells of changes, so the present value has to be read once here.
        reverseSteering = settings->ReverseSteering()->Value();
    }
}

void CarController::BindProperties() {
    using Flag = Nembrio::SmartProperty<bool>;
    SpeedControl = cardynamics->isPlayers ? DrivingProperties::Tempomat() : Make<Flag>(false);
    SpeedControl->ValueChanged.Add(this, &CarController::SetSpeedLimit);
    // The player's flag is shared and may still be on; a newly bound car begins without cruise
    // control.
    SpeedControl->SetValue(false);
    CanDriveProperty = cardynamics->isPlayers ? DrivingProperties::CanDrive() : Make<Flag>(true);
}

// Its throttle would move a standing car off, and turn a reversing one round.
void CarController::SetSpeedLimit(const bool& isOn) {
    cruiseThrottle = 0;
    if (isOn) limitSpeedValue = reverse || velo <= standstill ? 0 : velo;
}

// The throttle follows the missing speed softly, and learns what slope and drag ask for.
void CarController::ControlSpeed() {
    constexpr float perMissingSpeed = 0.4f, learned = 0.25f; // for each m/s, and for each metre
    if (CruiseSpeed() == 0 || body->IsKinematic()) return;   // a held car goes on later as it did
    const float missing = limitSpeedValue - velo;
    // Clamping the learned part keeps it from piling up on a hill too steep to hold. At 18 m/s
    // with 20 wanted, a frame of 0.02 seconds adds 0.01 to it, while the missing speed itself
    // gives 0.8 of throttle.
    cruiseThrottle = Clamp01(cruiseThrottle + learned * missing * FrameTime());
    throttleInput = Clamp01(cruiseThrottle + perMissingSpeed * missing);
}

int CarController::GearAfter(bool isShiftedUp, bool isShiftedDown) const {
    return drivetrain->gear + int(isShiftedUp) - int(isShiftedDown);
}

bool CarController::AsksForCruise() const {
    return cardynamics->isPlayers && input.ButtonWentDown("Cruise");
}

void CarController::OnFrame() {
    if (AsksForCruise()) SpeedControl->SetValue(true);
    DriverInput wanted = GetInput();
    throttleInput = wanted.throttle;
    brakeInput = wanted.brake;
    steerInput = wanted.steer;
    handbrakeInput = wanted.handbrake;
    clutchInput = wanted.clutch;
    startEngineInput = wanted.startEngine;
    // Must come before ControlSpeed, which writes throttleInput itself: afterwards, cruise control
    // would take its own throttle for the driver's foot and switch itself off.
    if (throttleInput > 0 || brakeInput > 0 || handbrakeInput > 0) SpeedControl->SetValue(false);
    ControlSpeed();

    // Before it runs, the gearbox does not know which gear is which.
    if (drivetrain->IsRunning()) {
        if (wanted.targetGear != drivetrain->gear) drivetrain->Shift(wanted.targetGear);
        ChooseDirection();
    }
    // Set after ChooseDirection may have swapped the pedals, so in automatic reverse brakeKey
    // stands for the throttle pedal.
    brakeKey = brakeInput > 0;
    accelKey = throttleInput > 0;
}

// With automatic reverse, the brake pedal drives a standing car backwards and the throttle then brakes it.
void CarController::ChooseDirection() {
    if (!drivetrain->automatic || !drivetrain->autoReverse) {
        reverse = false;
        return;
    }
    auto engage = [this](bool backwards, int gear) {
        reverse = backwards;
        // Shifts on a change of gear alone, so a pedal held down does not ask for the same gear
        // again in each frame.
        if (drivetrain->gear != gear) drivetrain->Shift(gear);
    };
    if (brakeInput > 0 && velo <= standstill) engage(true, drivetrain->firstReverse);
    // Comes second, so the throttle wins if both pedals are pressed at a standstill. A car
    // reversing at 8 m/s stays in reverse and is braked by the throttle pedal; at 5 m/s first gear
    // is engaged.
    if (throttleInput > 0 && velo <= 5) engage(false, drivetrain->first);
    if (reverse) std::swap(throttleInput, brakeInput);
}

void CarController::OnPhysicsStep() {
    float oldSteering = steering;
    velo = cardynamics->velo;
    veloKmh = velo * kmhPerMetreASecond;
    FollowInput();
    Assist();
    LimitThrottle();
    brake = Clamp01(brake);
    // Steering assistance can overshoot full lock, so the clamp comes before deltaSteering is
    // taken and before the wheels get either value.
    steering = std::clamp(steering, -1.0f, 1.0f);
    deltaSteering = steering - oldSteering;

    autoBrake = autoHandBrake && drivetrain->velo < autoHandBrakeSpeedLimit && throttleInput <= 0.2f &&
                brakeInput <= 0.2f && CruiseSpeed() == 0;
    if (autoBrake) {
        throttle = 0;
        // Overwrites the driver's wish until the next OnFrame reads it again. Cruise control is
        // excluded above, or the handbrake would work against it.
        handbrakeInput = 1;
    }
    HandOver();
}

void CarController::FollowInput() {
    // An automatic gearbox lifts the throttle while it changes gear; with a manual one that is
    // left to the driver.
    float wantedThrottle = drivetrain->changingGear && drivetrain->automatic ? 0 : throttleInput;
    if (!smoothInput) {
        throttle = wantedThrottle;
        brake = brakeInput;
        steering = steerInput;
        return;
    }
    throttle = MovePedal(throttle, wantedThrottle, throttleTime, throttleReleaseTime);
    brake = MovePedal(brake, brakeInput, brakesTime, brakesReleaseTime);
    SmoothSteer(reverseSteering ? -steerInput : steerInput);
}

float CarController::SecondsToSteer(bool isReturning) const {
    // With the default times, full lock takes 0.1 seconds at a standstill and 1.1 seconds at 20
    // m/s.
    return isReturning ? steerReleaseTime + veloSteerReleaseTime * velo : steerTime + veloSteerTime * velo;
}

// Slower at speed, and in real time when the game is slowed down.
void CarController::SmoothSteer(float wanted) {
    // The time scale is a divisor below, so steering rests when the game is paused or nearly so.
    if (Clock::TimeScale() <= 0.05f) return;
    bool isReturning = (wanted - steering) * steering < 0;
    float rate = 1 / SecondsToSteer(isReturning);
    // Only when the driver steers to the other side: from 0.6 to -0.2 with a factor of 1 the rate
    // grows by 1.4.
    if (wanted * steering < 0)
        rate *= 1 + std::abs(std::abs(steering) - std::abs(wanted)) * steerCorrectionFactor;
    steering = MoveTowards(steering, wanted, rate * FrameTime() / Clock::TimeScale());
}

void CarController::Assist() {
    bool isForward = drivetrain->ratio > 0;
    bool isOnGround = drivetrain->OnGround();
    maxThrottle = 1;
    TCSTriggered = ESPTriggered = ABSTriggered = false;

    if (steerAssistance && isForward && veloKmh > SteerAssistanceMinVelocity)
        SteerAssistance();
    else
        steerTimer = 0;
    if (!isOnGround) return;
    bool isPulling = drivetrain->clutch.GetClutchPosition() >= 0.9f && throttle > drivetrain->idlethrottle;
    // TCS goes before ESP, because it sets maxThrottle while ESP subtracts from what is left.
    if (TCS && isForward && isPulling && veloKmh > TCSMinVelocity) DoTCS();
    if (ESP && isForward && veloKmh > ESPMinVelocity) DoESP();
    if (ABS && brake > 0 && veloKmh > ABSMinVelocity) DoABS();
}

// Takes lock away as the tyres near their limit, and steers against the slide beyond it.
void CarController::SteerAssistance() {
    float slip = 0;
    for (const Handle<Wheel>& wheel : axles->allWheels) slip += wheel->lateralSlip;
    slip /= float(axles->NumberOfAllWheels());
    float maxSteer = std::clamp(1 - std::abs(slip), -1.0f, 1.0f);
    if (steerTimer <= 1) {
        steerTimer += FrameTime();
        // Fades the limit in over the first second, so that the steering does not jump when the
        // car passes the minimum speed.
        maxSteer = LerpUnclamped(1, maxSteer, steerTimer);
    }
    // A mean slip of 0.4 leaves 0.6 of the lock. At 1.3 the limit is -0.3, and the wheels get 0.15
    // of lock against the sign of the slip, whatever the driver steers.
    float allowed = maxSteer > 0 ? ClampLength(steering, maxSteer) : Sign(slip) * maxSteer / 2;
    steering = LerpUnclamped(allowed, steering, 40 * FrameTime() * cardynamics->fixedTimeStepScalar);
}

void CarController::DoTCS() {
    float slip = 0;
    // Longitudinal slip keeps its sign, so a braked wheel, whose slip is negative, does not count
    // as spinning; sideways slip counts in both directions.
    for (const Handle<Wheel>& wheel : drivetrain->poweredWheels)
        slip = std::max({slip, wheel->longitudinalSlip, std::abs(wheel->lateralSlip)});
    // With both thresholds at 0, throttle is first cut at a slip of 1.1; a slip of 1.5 allows half
    // and 2 allows none.
    float allowed = Clamp01(2 - (slip - TCSThreshold - externalTCSThreshold));
    TCSTriggered = allowed <= 0.9f;
    if (TCSTriggered) maxThrottle = allowed;
}

// Brakes the front wheel on the side to which the car drifts.
void CarController::DoESP() {
    // At a crawl the direction of the velocity says too little about a drift.
    if (velo <= 1) return;
    Vector3 up = Transform().Up();
    Vector3 course = ProjectOnPlane(body->Velocity(), up).Normalized();
    // The signed angle in radians between heading and course. Rounding can carry the product just
    // past 1, where Asin has no result, hence the clamp.
    float drift = Asin(std::clamp(Dot(Cross(Transform().Forward(), course), up), -1.0f, 1.0f));
    if (std::abs(drift) <= 0.1f) return;
    float correction = std::abs(drift) * ESPStrength;
    if (const Handle<Wheel>& wheel = drift < 0 ? axles->frontAxle.leftWheel : axles->frontAxle.rightWheel)
        wheel->brake = Clamp01(brake + correction);
    // A drift of 0.2 with a strength of 2 takes 0.4 off the throttle and adds as much brake, but
    // the throttle limit stays at idle or above.
    maxThrottle = std::max(maxThrottle - correction, drivetrain->idlethrottle);
    ESPTriggered = true;
}

void CarController::DoABS() {
    for (const Handle<Wheel>& wheel : axles->allWheels) {
        ABSTriggered = -wheel->longitudinalSlip >= ABSThreshold + 1;
        // A wheel that slips too much is let go entirely for this step and braked again once its
        // slip has fallen, so the brake pulses.
        wheel->brake = ABSTriggered ? 0 : brake;
    }
}

float CarController::ThrottleInReverse() const {
    constexpr float fading = 4; // km/h before the top speed
    if (topSpeedInReverse == 0) return maxThrottleInReverse;
    // With a top speed of 20 km/h the throttle is whole up to 16, half at 18 and gone at 20.
    return maxThrottleInReverse * Clamp01((topSpeedInReverse - veloKmh) / fading);
}

void CarController::LimitThrottle() {
    bool isForward = drivetrain->gearRatios.at(std::size_t(drivetrain->gear)) > 0;
    if (drivetrain->revLimiterTriggered)
        throttle = 0;
    else if (drivetrain->revLimiterReleased)
        throttle = throttleInput;
    else
        throttle = Limit(throttle, drivetrain->idlethrottle, isForward ? maxThrottle : ThrottleInReverse());
}

void CarController::HandOver() {
    bool isRegulated = ABS && veloKmh > ABSMinVelocity && brakeInput > 0;
    for (const Handle<Wheel>& wheel : axles->allWheels) {
        // While ABS regulates, DoABS has already set each wheel's brake, and writing here would
        // undo that.
        if (!isRegulated) wheel->brake = brake;
        wheel->handbrake = handbrakeInput;
        wheel->steering = steering;
        wheel->deltaSteering = deltaSteering;
    }
    drivetrain->throttle = throttle;
    drivetrain->startEngine = startEngineInput;
    // With an automatic clutch and the pedal untouched, the position is left alone. Pedal and
    // clutch run opposite ways: 0.3 pressed leaves it 0.7 closed.
    if (clutchInput != 0 || !drivetrain->autoClutch) drivetrain->clutch.SetClutchPosition(1 - clutchInput);
}

} // namespace Kordyn
