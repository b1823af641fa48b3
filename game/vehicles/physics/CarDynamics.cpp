/*
 * Links the settings of a car with its moving parts. At creation it finds the body, axles and
 * drivetrain and chooses a controller; at the start it places the centre of mass and copies the
 * axle settings into the wheels. Each physics step then takes the centre of mass from its marker,
 * balances the anti-roll bars and turns the wheel loads into the figures that others read. Wheels
 * work from their own copies, so a changed axle setting counts only after the matching Set method
 * has run again.
 */
#include "game/vehicles/physics/CarDynamics.h"

#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/HookOrder.h"
#include "game/vehicles/physics/controllers/AxisCarController.h"
#include "game/vehicles/physics/controllers/IControllerUser.h"
#include "game/vehicles/physics/controllers/MobileCarController.h"
#include "game/vehicles/physics/controllers/MouseCarController.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/drivetrain/FuelTank.h"
#include "game/vehicles/physics/extras/SteeringWheel.h"
#include "game/vehicles/physics/wheels/Skidmarks.h"
#include "game/vehicles/physics/wheels/Wheel.h"

namespace Kordyn {

using namespace engine;

namespace {

constexpr float tunedStep = 0.02f; // seconds

// Averages whichever wheel field is passed, be it load, side force or slip. An axle without wheels
// gives 0 instead of a division by zero.
float Mean(const std::vector<Handle<Wheel>>& wheels, float Wheel::*value) {
    float sum = 0;
    for (const Handle<Wheel>& wheel : wheels) sum += *wheel.*value;
    return wheels.empty() ? 0 : sum / float(wheels.size());
}

// A share of a half or more gives the axle its whole torque.
void ShareBrakes(const Axle& axle, float brakeShare, float handbrakeShare) {
    // Moving the balance off the middle weakens one end and never strengthens the other. At 0.65
    // the front gets min(1.3, 1) = 1 and the rear 2 * 0.35 = 0.7 of its own torque; at 0.5 both
    // get all of it.
    for (const Handle<Wheel>& wheel : axle.wheels) {
        wheel->brakeFrictionTorque = axle.brakeFrictionTorque * std::min(2 * brakeShare, 1.0f);
        wheel->handbrakeFrictionTorque = axle.handbrakeFrictionTorque * std::min(2 * handbrakeShare, 1.0f);
    }
}

// The two forces cancel out, so the bar shifts load across the axle without adding any.
// Compressions of 0.6 and 0.4 at a rate of 10000 give 2000 on the left and -2000 on the right. An
// axle that lacks a wheel is skipped.
void TwistAntiRollBar(const Axle& axle) {
    if (!axle.leftWheel || !axle.rightWheel) return;
    float force = (axle.leftWheel->compression - axle.rightWheel->compression) * axle.antiRollBarRate;
    axle.leftWheel->antiRollBarForce = force;
    axle.rightWheel->antiRollBarForce = -force;
}

} // namespace

DESCRIBE(IControllerUser) {}

DESCRIBE(CarDynamics::Controller) {
    c.VALUE(axis).VALUE(mouse).VALUE(mobile).VALUE(external);
}

DESCRIBE(CarDynamics) {
    // Starts after the axles, whose lists it reads, and before the wheels. Within a step it
    // follows controllers, wheels and drivetrain, so it measures what they have just left.
    c.Base<Component>().Order(StartOrder::dynamics).Order(Hook::PhysicsStep, StepOrder::dynamics);
    c.FIELD(controller).FIELD(centerOfMass).FIELD(inertiaFactor).FIELD(frontRearWeightRepartition);
    c.FIELD(frontRearBrakeBalance).FIELD(frontRearHandBrakeBalance);
    c.FIELD(transitionDamperVelo).FIELD(dampAbsRoadVelo).FIELD(handlingMultiplier).FIELD(tiresMultiplier);
    c.FIELD(airDensity).FIELD(enableForceFeedback).FIELD(skidmarks).FIELD(physicMaterials);
}

void CarDynamics::OnCreated() {
    body = Get<RigidBody>();
    axles = Get<Axles>();
    drivetrain = Get<Drivetrain>();
    // Has to be read before SetCenterOfMass overwrites the body's value at the start.
    originalCenterOfMass = body->CentreOfMass();
    // Comes after the drivetrain is looked up, since UseController hands the driver on to it. The
    // call is virtual, so a derived vehicle makes its own choice here.
    SetController(controller);
    MeasureStep();
}

void CarDynamics::OnStarted() {
    SetCenterOfMass();
    StartWheels();
}

void CarDynamics::StartWheels() {
    // Multiplies what the body has now, so a second call would apply the factor twice. The three
    // Set calls below work from the axle settings and can be repeated.
    body->SetInertiaTensor(body->InertiaTensor() * inertiaFactor);
    originalMarkerPosition = markerPosition;
    if (!skidmarks) skidmarks = scenes.Find<Skidmarks>();
    axles->ForEachAxle([](Axle& axle) { axle.oldCamber = axle.camber; });
    SetWheelsParams();
    SetBrakes();
    SetTiresType();
}

void CarDynamics::SetCenterOfMass(std::optional<Vector3> position) {
    // Noted before a marker is made, because a new marker's own position must not count: the
    // body's present centre is used then. A position passed in goes before both.
    bool hadMarker = bool(centerOfMass);
    if (!hadMarker) centerOfMass = &Object().CreateChild("COG")->Transform();
    markerPosition = position.value_or(hadMarker ? centerOfMass->LocalPosition() : body->CentreOfMass());
    centerOfMass->SetLocalPosition(markerPosition);
    body->SetCentreOfMass(markerPosition);
    if (hadMarker) deltaCenterOfMass = originalCenterOfMass - markerPosition;
}

void CarDynamics::CopySuspension(const Axle& axle, Wheel& wheel) {
    wheel.suspensionTravel = axle.suspensionTravel;
    wheel.suspensionRate = axle.suspensionRate;
    wheel.bumpRate = axle.bumpRate;
    wheel.reboundRate = axle.reboundRate;
    wheel.fastBumpFactor = axle.fastBumpFactor;
    wheel.fastReboundFactor = axle.fastReboundFactor;
    wheel.pressure = axle.tiresPressure;
    wheel.optimalPressure = axle.optimalTiresPressure;
    wheel.forwardGripFactor = axle.forwardGripFactor;
    wheel.sidewaysGripFactor = axle.sidewaysGripFactor;
    wheel.maxSteeringAngle = axle.maxSteeringAngle;
    wheel.axleWheelsLength = int(axle.wheels.size());
}

void CarDynamics::SetWheelsParams() {
    // The axles are told apart by address, so the lambda must take them by reference; a copy would
    // pass for one of the other axles.
    axles->ForEachAxle([this](const Axle& axle) {
        bool isFront = &axle == &axles->frontAxle, isRear = &axle == &axles->rearAxle;
        for (const Handle<Wheel>& wheel : axle.wheels) {
            // Writes fresh values first, which keeps the factor below from piling up when this
            // method runs again.
            CopySuspension(axle, *wheel);
            if (isFront) wheel->sidewaysGripFactor *= 1.05f;
            // Rear wheels turn against the front ones: a setting of 5 becomes -5.
            if (isRear) wheel->maxSteeringAngle = -axle.maxSteeringAngle;
            wheel->handlingMultiplier = isFront  ? tiresMultiplier
                                        : isRear ? 1.2f * tiresMultiplier
                                                 : handlingMultiplier;
            // Camber is mirrored: a setting of 2 gives 2 on the left and -2 on the right. A listed
            // wheel that is not the right one counts as left.
            float side = wheel == axle.rightWheel ? -1 : 1;
            wheel->camber = side * axle.camber;
            wheel->deltaCamber = side * axle.deltaCamber;
            wheel->axlesNumber = 2 + int(axles->otherAxles.size());
            wheel->InitWheel();
        }
    });
}

void CarDynamics::SetBrakes() {
    // The clamped balance is written back, which keeps the rear share, 1 minus the front one,
    // between 0 and 1 as well.
    frontRearBrakeBalance = Clamp01(frontRearBrakeBalance);
    frontRearHandBrakeBalance = Clamp01(frontRearHandBrakeBalance);
    ShareBrakes(axles->frontAxle, frontRearBrakeBalance, frontRearHandBrakeBalance);
    ShareBrakes(axles->rearAxle, 1 - frontRearBrakeBalance, 1 - frontRearHandBrakeBalance);
    for (const Axle& axle : axles->otherAxles) ShareBrakes(axle, 1, 1);
}

void CarDynamics::SetTiresType() {
    auto load = [this](const Axle& axle, std::string_view gap, std::string_view place) {
        bool isFound = true;
        // The answer depends only on the kind of tyre, so that of the last wheel holds for the
        // whole axle and one warning is enough. An axle without wheels gives none.
        for (const Handle<Wheel>& wheel : axle.wheels) isFound = LoadTiresData(*wheel, axle.tires);
        if (isFound) return;
        Nembrio::Log::WarningFormat(
            "Kordyn: Tires{0}\"{1}\" not found. Using standard tires data on {2} ({3})", gap,
            TextOfValue(ClassOf<Tires>(), &axle.tires), place, Object().Name());
    };
    load(axles->frontAxle, " ", "front axle");
    load(axles->rearAxle, " ", "rear axle");
    for (std::size_t i = 0; i < axles->otherAxles.size(); ++i)
        load(axles->otherAxles[i], "  ", "other axle" + std::to_string(i));
}

bool CarDynamics::LoadTiresData(Wheel& wheel, Tires tires) const {
    const TireParameters* parameters = CanWear(tires) ? TireParameters::Of(tires) : nullptr;
    if (parameters) wheel.tire.Load(*parameters);
    // Runs for a refused kind too, so the ideal slip is worked out for the tyre that the wheel
    // keeps.
    wheel.CalculateIdealSlipRatioIdealSlipAngle();
    return parameters != nullptr;
}

template <class T>
void CarDynamics::SwitchController(bool isWanted) {
    // Only a wanted controller is added when missing; an unwanted one is merely looked up.
    Handle<T> own = isWanted ? Object().GetOrAdd<T>() : Get<T>();
    if (!own) return;
    own->SetEnabled(isWanted);
    if (isWanted) return UseController(own);
    // Leaving the car to an external driver must not leave the last throttle standing, neither in
    // the old controller nor in the drivetrain. Between built-in controllers it stays as it is.
    if (controller != Controller::external) return;
    own->throttle = 0;
    if (drivetrain) drivetrain->throttle = 0;
}

void CarDynamics::SetController(Controller kind) {
    // Set first, because SwitchController reads it to see whether the car goes to an external
    // driver.
    controller = kind;
    SwitchController<AxisCarController>(kind == Controller::axis);
    SwitchController<MouseCarController>(kind == Controller::mouse);
    SwitchController<MobileCarController>(kind == Controller::mobile);
    if (kind == Controller::mouse) carController->smoothInput = false;
    if (kind != Controller::external) return;
    std::vector<Handle<CarController>> all = Object().GetAll<CarController>();
    // The built-in controllers have just been disabled, so the first one still enabled is taken as
    // the external driver. If there is none, the car is left with a null driver.
    auto enabled =
        std::ranges::find_if(all, [](const Handle<CarController>& one) { return one->IsEnabled(); });
    UseController(enabled == all.end() ? nullptr : *enabled);
}

// Call it again when a steering wheel or another user of the controller is added later, since they
// are looked up only here. A null driver is passed on as well.
void CarDynamics::UseController(Handle<CarController> driver) {
    carController = driver;
    if (drivetrain) drivetrain->carController = driver;
    if (Handle<SteeringWheel> steeringWheel = GetBelow<SteeringWheel>())
        steeringWheel->carController = driver;
    for (const Handle<IControllerUser>& user : Object().GetAll<IControllerUser>())
        user->SetCarController(driver);
}

void CarDynamics::OnPhysicsStep() {
    // Without its marker the car skips the whole step, so the bars and all measured values keep
    // their last state.
    if (!centerOfMass) return;
    body->SetCentreOfMass(centerOfMass->LocalPosition());
    MeasureStep();
    axles->ForEachAxle(TwistAntiRollBar);
    MeasureLoad();
    MeasureForceFeedback();
}

void CarDynamics::MeasureStep() {
    // A step of 0.01 s gives 0.02 / 0.01 = 2, and 0.5 for the inverse. The step time must not be
    // zero.
    fixedTimeStepScalar = tunedStep / Clock::StepTime();
    invFixedTimeStepScalar = 1 / fixedTimeStepScalar;
    velo = std::abs(ForwardSpeed());
}

void CarDynamics::MeetSpeed() {
    velo = std::abs(ForwardSpeed());
    if (drivetrain) drivetrain->velo = velo; // a towed car has none
    if (carController) carController->velo = velo;
}

float CarDynamics::ForwardSpeed() const {
    // Only the part along the car counts, so a car that slides straight sideways has a speed of 0.
    return Dot(body->Velocity(), Transform().Forward());
}

void CarDynamics::MeasureLoad() {
    normalForceF = Mean(axles->frontAxle.wheels, &Wheel::normalForce);
    normalForceR = Mean(axles->rearAxle.wheels, &Wheel::normalForce);
    // With no load on either axle, as in a jump, the last share stays. Loads of 3000 in front and
    // 2000 behind give 0.6.
    if (float both = normalForceF + normalForceR; both != 0)
        frontRearWeightRepartition = RoundTo(normalForceF / both, 2);
    if (normalForceR != 0) loadRatio = normalForceF / normalForceR;
    // The split for axles one unit ahead of and behind the origin: z = 0.2 gives 1.2 / 0.8 = 1.5.
    // At z = 1 the divisor would be zero, so the old ratio is kept.
    if (markerPosition.z != 1) restingLoadRatio = (1 + markerPosition.z) / (1 - markerPosition.z);
    float expected = Lerp(restingLoadRatio, 1, 0.25f);
    // A resting ratio of 1.5 gives an expected 1.375. A measured 1.5 then yields 1.25, cut to 1,
    // while 0.75 yields 1.375 - 0.625 = 0.75. Before the rear first bears load the ratio is 0,
    // which gives the lower limit.
    factor = std::clamp(expected - std::abs(expected - loadRatio), 0.25f, 1.0f);
}

void CarDynamics::MeasureForceFeedback() {
    // Cleared before the check, so that switching the feedback off leaves no old force behind.
    forceFeedback = 0;
    if (!enableForceFeedback) return;
    int steered = 0;
    for (const Handle<Wheel>& wheel : axles->allWheels) {
        // Wheels that can't steer are left out of the count too, or they would thin out the mean.
        if (wheel->maxSteeringAngle == 0) continue;
        forceFeedback += wheel->Mz;
        ++steered;
    }
    if (steered > 0) forceFeedback /= float(steered);
}

float CarDynamics::GetCentrifugalAccel() const {
    return Mean(axles->allWheels, &Wheel::Fy) / body->Mass();
}

float CarDynamics::SlipVelo() const {
    return Mean(axles->allWheels, &Wheel::slipVelo);
}

bool CarDynamics::AllWheelsOnGround() const {
    return axles->NumberOfWheelsOnGround() > 0;
}

void CarDynamics::FixPhysics() {
    body->SetDetection(CollisionDetection::Discrete);
    // For a body whose centre is back where the colliders put it, this leads to the marker: with
    // 0.4 from the colliders and a marker at 0.1, 0.4 - 0.3 = 0.1. Each call subtracts again.
    body->SetCentreOfMass(body->CentreOfMass() - deltaCenterOfMass);
}

Vector3 CarDynamics::BoundingSize(std::span<const Handle<Collider>> colliders) {
    int wheelLayer = Layers::Find("Wheel");
    Vector3 size;
    for (const Handle<Collider>& collider : colliders) {
        if (collider->Object().Layer() != wheelLayer && !collider->Get<FuelTank>())
            size += collider->Bounds().size;
    }
    return size;
}

float CarDynamics::RoundTo(float value, int precision) {
    float scale = 1;
    for (int i = 0; i < precision; ++i) scale *= 10;
    // 0.625 to two places becomes 62.5, then 62, and so 0.62. A precision of zero or less rounds
    // to whole numbers.
    return std::nearbyint(value * scale) / scale;
}

} // namespace Kordyn
