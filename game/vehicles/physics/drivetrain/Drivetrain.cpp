/*
 * Carries torque from the engine through clutch, gearbox and differential to the powered wheels.
 * OnFrame waits one frame, then BeginToRun completes the settings and starts the engine; until
 * then OnPhysicsStep does nothing. A step sets clutch and gear from the last step's results, then
 * reads the wheels, burns fuel, turns both shafts and writes the new speed back to the wheels. The
 * methods hand their results on through shared fields such as rpm, netTorqueImpulse and
 * differentialSpeed, so the order of the calls matters.
 */
#include "game/vehicles/physics/drivetrain/Drivetrain.h"

#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/CarDynamics.h"
#include "game/vehicles/physics/CarMaths.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/vehicles/physics/HookOrder.h"
#include "game/vehicles/physics/controllers/CarController.h"
#include "game/vehicles/physics/drivetrain/FuelTank.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(Drivetrain::Transmissions) {
    c.VALUE(RWD).VALUE(FWD).VALUE(AWD).VALUE(XWD);
}

DESCRIBE(Drivetrain) {
    c.Base<Component>().Order(StartOrder::drivetrain).Order(Hook::PhysicsStep, StepOrder::drivetrain);
    c.FIELD(maxPower).FIELD(maxPowerRPM).FIELD(maxTorque).FIELD(maxTorqueRPM).FIELD(minRPM).FIELD(maxRPM);
    c.FIELD(canStall).FIELD(revLimiter).FIELD(revLimiterTime).FIELD(engineInertia);
    c.FIELD(engineFrictionFactor).FIELD(engineOrientation).FIELD(externalMultiplier).FIELD(turbo_maxrpm);
    c.FIELD(transmission).FIELD(gearRatios).FIELD(finalDriveRatio).FIELD(gear).FIELD(drivetrainInertia);
    c.FIELD(differentialLockCoefficient).FIELD(shifter).FIELD(automatic).FIELD(autoReverse);
    c.FIELD(shiftUpRPM).FIELD(shiftDownRPM).FIELD(shiftTime).FIELD(autoClutch).FIELD(engageRPM);
    c.FIELD(disengageRPM).FIELD(fuelConsumptionAtCostantSpeed).FIELD(fuelConsumptionSpeed);
}

void Drivetrain::OnCreated() {
    engineTorqueFromFile = false;
    body = Get<RigidBody>();
    carDynamics = Get<CarDynamics>();
    axles = Get<Axles>();
    carController = carDynamics->carController;
    fuelTanks = Object().GetAllBelow<FuelTank>();
    poweredWheels = axles->rearAxle.wheels;
    rpmNormalizedProperty = DrivingProperties::Tachometer();
}

void Drivetrain::OnStarted() {
    startFrame = Clock::FrameCount();
}

void Drivetrain::OnFrame() {
    if (!isRunning && Clock::FrameCount() > startFrame) BeginToRun();
}

// CalcValues goes first: it may move maxPowerRPM, which becomes the default shift-up point, and it
// finds maxNetTorque, by which CalcClutchTorque sizes the clutch.
void Drivetrain::BeginToRun() {
    isRunning = true;
    CalcValues(1, engineTorqueFromFile);
    if (shiftUpRPM == 0) shiftUpRPM = maxPowerRPM;
    if (shiftTime == 0) shiftTime = 0.5f;
    FindNeutral();
    SetTransmission(transmission);
    if (clutch.maxTorque == 0) CalcClutchTorque();
    SetFuelConsumptionAtConstantSpeed(fuelConsumptionAtCostantSpeed);
    SetFuelConsumptionSpeed(fuelConsumptionSpeed);
    RPMAtSpeedInLastGear = CalcRPMAtSpeedInLastGear(fuelConsumptionSpeed);
    CalcIdleThrottle();
    DisengageClutch();
    StartEngine();
}

void Drivetrain::SetTransmission(Transmissions layout) {
    poweredWheels.clear();
    axles->ForEachAxle([&](Axle& axle) {
        switch (layout) {
        case Transmissions::RWD: axle.powered = &axle == &axles->rearAxle; break;
        case Transmissions::FWD: axle.powered = &axle == &axles->frontAxle; break;
        case Transmissions::AWD: axle.powered = true; break;
        case Transmissions::XWD: break;
        }
        for (const Handle<Wheel>& wheel : axle.wheels) {
            // A wheel that loses its drive would otherwise keep the last impulse and inertia that
            // DriveWheels gave it.
            wheel->lockingTorqueImpulse = wheel->drivetrainInertia = 0;
            wheel->isPowered = axle.powered;
            if (axle.powered) poweredWheels.push_back(wheel);
        }
    });
}

bool Drivetrain::OnGround() const {
    return std::ranges::any_of(poweredWheels, [](const Handle<Wheel>& wheel) { return wheel->onGroundDown; });
}

// Above idle, but too slow for the automatic clutch to close.
void Drivetrain::StartEngine() {
    // With the defaults 1.5 * 1000 rpm is cut to 0.9 * 1500 = 1350 rpm, about 141 rad/s.
    engineAngularVelo = Limit(1.5f * minRPM, 0, 0.9f * engageRPM) * RPM2angularVelo;
}

void Drivetrain::ComeToRest() {
    differentialSpeed = wheelImpulse = throttle = 0;
    // Before BeginToRun the neutral gear has not been looked up yet.
    if (!isRunning) return;
    gear = neutral;
    changingGear = engaging = false;
    DisengageClutch();
    StartEngine();
}

float Drivetrain::Handling() const {
    return carDynamics->handlingMultiplier;
}

bool Drivetrain::IsHeldByAutoBrake() const {
    return carController && carController->autoBrake;
}

void Drivetrain::OnPhysicsStep() {
    if (!isRunning) return;
    if (shifter) automatic = false;
    // DoGearShifting changes the gear further down, so a new gear reaches the shafts one step
    // later.
    ratio = gearRatios.at(std::size_t(gear)) * finalDriveRatio;
    velo = std::abs(Dot(body->Velocity(), Transform().Forward()));
    bool isNearIdle = rpm <= minRPM + 0.05f * maxRPM;
    // Fades as the engine rises above idle: with the defaults 1150 rpm leaves 1 - 150 / 500 = 0.7
    // of the full idle throttle, and above 1300 rpm nothing is left.
    idlethrottle = isNearIdle ? idlethrottleMinRPMDown * (1 - std::max(rpm - minRPM, 0.0f) / 500) : 0;
    currentPower = CalcEnginePower(rpm, true, Handling());
    turbo_rpm =
        std::min(Lerp(turbo_rpm, 2 * rpm * throttle, 4 * FrameTime() * Clock::TimeScale()), turbo_maxrpm);
    turbo_pressure = turbo_rpm / turbo_maxrpm;

    WorkClutch();
    DoGearShifting();
    if (automatic) ChooseGear();

    float wheelSpin = FeelWheels();
    BurnFuel();
    netTorqueImpulse = EngineImpulse();
    LimitEngineSpeed();
    TurnShafts(wheelSpin);
    if (!blockWheels) DriveWheels(wheelSpin);
    RunRevLimiter();
}

// Answers the mean spin of the powered wheels.
float Drivetrain::FeelWheels() {
    // While the wheels are blocked the spin is 0, and wheelImpulse and rotationalInertia keep
    // their last values.
    float spin = 0;
    if (!blockWheels) {
        wheelImpulse = rotationalInertia = 0;
        for (const Handle<Wheel>& wheel : poweredWheels) {
            wheelImpulse += wheel->wheelImpulse;
            rotationalInertia += wheel->rotationalInertia;
            spin += wheel->angularVelocity / float(poweredWheels.size());
        }
    }
    if (rpm < stoppedRpm && startTorque == 0) differentialSpeed = wheelImpulse = 0;
    return spin;
}

void Drivetrain::BurnFuel() {
    fuel = true;
    if (fuelTanks.empty()) return;
    if (RPMAtSpeedInLastGear != 0) {
        // 4.3 litres per 100 km at 130 km/h make 0.00155 litres per second. The haste below counts
        // squared and takes the car for at least 50 km/h fast, so revving at a standstill burns
        // fuel too.
        float referenceLitresPerSecond = fuelConsumptionAtCostantSpeed / 100 * fuelConsumptionSpeed / 3600;
        float haste = std::max(velo * kmhPerMetreASecond, 50.0f) / fuelConsumptionSpeed;
        instantConsumption = referenceLitresPerSecond * haste * haste * throttle * rpm / RPMAtSpeedInLastGear;
    }
    currentConsumption = velo > 1 ? instantConsumption / velo * 100000 : 0;
    fuel = std::ranges::any_of(fuelTanks,
                               [](const Handle<FuelTank>& tank) { return tank && tank->CurrentFuel() != 0; });
}

// The torque is worked out first, so startThrottle acts one step after it is set. Below idle it
// adds throttle, 0.4 at 600 of 1000 rpm, and StarterTorque may then raise it to 1, which is why
// that call comes after it. Below stoppedRpm nothing but the starter turns the engine.
float Drivetrain::EngineImpulse() {
    torque = fuel ? CalcEngineTorque(Handling(), rpm) * (throttle + startThrottle) : 0;
    netTorque = rpm >= stoppedRpm ? torque - CalcEngineFrictionTorque(Handling(), rpm) : 0;
    startThrottle = rpm < minRPM ? 1 - rpm / minRPM : 0;
    startTorque = StarterTorque();
    return (netTorque + startTorque) * FrameTime();
}

// Cranks for 0.1 s and rests for 0.2 s while startEngine is set and the engine is below idle. The
// step that finds the pulse over still gives torque but sets nextStartImpulse, so the next step
// fails the first test and clears startImpulseEnd.
float Drivetrain::StarterTorque() {
    constexpr double pulseSeconds = 0.1, pauseSeconds = 0.2;
    if (!(rpm < minRPM && startEngine && GameTime() > nextStartImpulse)) {
        startImpulseEnd.reset();
        return 0;
    }
    if (!startImpulseEnd) startImpulseEnd = GameTime() + pulseSeconds;
    if (GameTime() > *startImpulseEnd) nextStartImpulse = GameTime() + pauseSeconds;
    startThrottle = 1;
    return fuel ? idleNetTorque : 0;
}

void Drivetrain::LimitEngineSpeed() {
    // Past this speed only a limiter with a time of 0 clips the engine. Otherwise the trigger is
    // set, and RunRevLimiter drops it again in the same step if revLimiter is off.
    float highest = maxRPM * RPM2angularVelo;
    if (engineAngularVelo < highest)
        engineAngularVelo = std::max(engineAngularVelo, canStall ? 0 : minRPM * RPM2angularVelo);
    else if (revLimiter && revLimiterTime == 0)
        engineAngularVelo = highest;
    else
        revLimiterTriggered = true;
    rpm = engineAngularVelo * angularVelo2RPM;
    if (carDynamics->isPlayers) rpmNormalizedProperty->SetValue(rpm / maxRPM);
}

// Coupled, the drag of the clutch slows the engine and, times the ratio, drives the differential.
// Uncoupled, the differential follows the wheels, and the engine's torque rocks the body instead.
void Drivetrain::TurnShafts(float wheelSpin) {
    float scale = Handling() * externalMultiplier;
    Clutch::Shaft crank{engineAngularVelo, engineInertia * scale, netTorqueImpulse};
    Clutch::Shaft drive{differentialSpeed, drivetrainInertia * scale + rotationalInertia, wheelImpulse};
    if (IsCoupled()) {
        clutchDragImpulse = clutch.GetDragImpulse(crank, drive, ratio, FrameTime());
    } else {
        clutchDragImpulse = 0;
        differentialSpeed = wheelSpin;
        if (autoClutch) DisengageClutch();
        body->AddLocalTorque(-engineOrientation * ClampLength(netTorque, 2000));
    }
    engineAngularVelo += (netTorqueImpulse - clutchDragImpulse) / crank.inertia;
    differentialSpeed +=
        (wheelImpulse + clutchDragImpulse * ratio) / (drive.inertia + (IsHeldByAutoBrake() ? 100 : 0));
    // A NaN would spread through DriveWheels into the wheels and stay there.
    if (std::isnan(differentialSpeed)) differentialSpeed = 0;
}

void Drivetrain::DriveWheels(float wheelSpin) {
    float share = 1 / float(poweredWheels.size());
    float shaftInertia = drivetrainInertia * Handling() * externalMultiplier * ratio * ratio;
    float heldInertia = IsHeldByAutoBrake() ? 2 * clutchPosition * shaftInertia : 0;
    // In neutral the ratio is 0 and the division gives infinity, so no wheel is capped. In first
    // gear the defaults give 628 / 16.2 = 39 rad/s.
    float highestSpin = maxRPM * RPM2angularVelo / std::abs(ratio);
    slipRatio = idealSlipRatio = 0;
    for (const Handle<Wheel>& powered : poweredWheels) {
        Wheel& wheel = *powered;
        if (revLimiter) wheel.angularVelocity = std::min(wheel.angularVelocity, highestSpin);
        // Pulls the wheel towards the mean: 2 rad/s too slow, at steps of 0.02 s, gives 2 * 80 *
        // 0.02 = 3.2. It has to be taken before the speed is changed below.
        wheel.lockingTorqueImpulse =
            (wheelSpin - wheel.angularVelocity) * differentialLockCoefficient * FrameTime();
        wheel.drivetrainInertia = heldInertia * share;
        // The same amount for each wheel moves their mean to differentialSpeed but keeps the
        // differences between them, as in a bend.
        wheel.angularVelocity += differentialSpeed - wheelSpin;
        slipRatio += wheel.slipRatio * share;
        idealSlipRatio += wheel.idealSlipRatio * share;
    }
}

// Counts from the trigger until revLimiterTime has passed, about five steps for 0.1 s at 0.02 s
// each. The release is then visible until the next call.
void Drivetrain::RunRevLimiter() {
    revLimiterReleased = false;
    if (!revLimiter) revLimiterTriggered = false;
    if (!revLimiterTriggered) return;
    revLimiterTimer += FrameTime();
    if (revLimiterTimer < revLimiterTime) return;
    revLimiterTimer = 0;
    revLimiterTriggered = false;
    revLimiterReleased = true;
}

} // namespace Kordyn
