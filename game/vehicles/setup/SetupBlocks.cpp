/*
 * Copies the blocks that Setup has chosen into the components of the vehicle, one loader for each
 * kind of block. The loaders read the shared data after parts have been fitted into it, and write
 * through the handles that LoadSetup has stored or through components they look up themselves.
 * Most of what they look up may be absent and is then passed over, but the rigid body, the car
 * dynamics and the axles must exist. Whether a block is available is decided by the caller, not
 * here.
 */
#include "engine/physics/CharacterJoint.h"
#include "framework/core/logging/Log.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/bikes/BikeDynamics.h"
#include "game/vehicles/physics/bikes/BikeWheel.h"
#include "game/vehicles/physics/controllers/CarController.h"
#include "game/vehicles/physics/drivetrain/FuelTank.h"
#include "game/vehicles/physics/extras/AerodynamicResistance.h"
#include "game/vehicles/physics/extras/Arcader.h"
#include "game/vehicles/physics/extras/ForceFeedback.h"
#include "game/vehicles/physics/extras/Wing.h"
#include "game/vehicles/setup/Setup.h"

namespace Kordyn {

using namespace engine;

namespace {

// The block replaces all these values on the axle, zeros included; nothing of the axle's earlier
// suspension settings is mixed in.
void LoadSuspensionData(Axle& axle, const SuspensionsData& from) {
    axle.suspensionTravel = from.suspensionTravel;
    axle.suspensionRate = from.suspensionRate;
    axle.bumpRate = from.bumpRate;
    axle.reboundRate = from.reboundRate;
    axle.fastBumpFactor = from.fastBumpFactor;
    axle.fastReboundFactor = from.fastReboundFactor;
    axle.camber = from.camber;
    axle.antiRollBarRate = from.antiRollBarRate;
    axle.maxSteeringAngle = from.maxSteeringAngle;
}

void LoadTiresData(Axle& axle, const TiresData& from) {
    axle.tires = from.tireType;
    axle.forwardGripFactor = from.forwardGripFactor;
    axle.sidewaysGripFactor = from.sidewaysGripFactor;
    axle.tiresPressure = from.tiresPressure;
    axle.optimalTiresPressure = from.optimalTiresPressure;
}

// An axle may lack a wheel on one side, which is then skipped. Only mass and width are taken over;
// the radii in the block have no effect here.
void LoadWheelData(const Handle<Wheel>& wheel, const WheelData& from) {
    if (!wheel) return;
    wheel->mass = from.mass;
    wheel->width = from.width;
}

// The fields match by name except for SteerAssistanceMinVelocity, which begins with a capital on
// the controller and with a small letter in the profile.
void LoadControllerData(CarController& driver, const VehicleSettingsProfile::ControllersData& from) {
    driver.smoothInput = from.smoothInput;
    driver.throttleTime = from.throttleTime;
    driver.throttleReleaseTime = from.throttleReleaseTime;
    driver.maxThrottleInReverse = from.maxThrottleInReverse;
    driver.topSpeedInReverse = from.topSpeedInReverse;
    driver.brakesTime = from.brakesTime;
    driver.brakesReleaseTime = from.brakesReleaseTime;
    driver.steerTime = from.steerTime;
    driver.steerReleaseTime = from.steerReleaseTime;
    driver.veloSteerTime = from.veloSteerTime;
    driver.veloSteerReleaseTime = from.veloSteerReleaseTime;
    driver.steerCorrectionFactor = from.steerCorrectionFactor;
    driver.steerAssistance = from.steerAssistance;
    driver.SteerAssistanceMinVelocity = from.steerAssistanceMinVelocity;
    driver.TCS = from.TCS;
    driver.TCSThreshold = from.TCSThreshold;
    driver.TCSMinVelocity = from.TCSMinVelocity;
    driver.ABS = from.ABS;
    driver.ABSThreshold = from.ABSThreshold;
    driver.ABSMinVelocity = from.ABSMinVelocity;
    driver.ESP = from.ESP;
    driver.ESPStrength = from.ESPStrength;
    driver.ESPMinVelocity = from.ESPMinVelocity;
}

// Searches from the end for the last row that still has torque. Rows of (1000, 200), (6000, 150)
// and (7000, 0) give 6000, as the closing zero is passed over. The rows must rise in rpm for this
// to be the highest. An empty table, or one without positive torque, gives 0.
float LastRpmWithTorque(const std::vector<Vector2>& table) {
    auto last = std::find_if(table.rbegin(), table.rend(), [](const Vector2& row) { return row.y > 0; });
    return last == table.rend() ? 0 : last->x;
}

} // namespace

void Setup::LoadBodyData() {
    const BodyData& from = data.bodyData;
    RigidBody& body = *Get<RigidBody>();
    body.SetMass(from.weight);
    body.SetDrag(from.drag);
    body.SetAngularDrag(from.angularDrag);
    // The new mass is in place before the tensor is reset and read back, so the limit below works
    // on the reset tensor and not on one set earlier.
    body.ResetInertiaTensor();
    Vector3 inertia = body.InertiaTensor();
    // Keeps the z part at 1 or more: 0.4 becomes 1, while 250 stays. x and y pass unchanged. The
    // limit acts on the tensor before inertiaFactor does.
    body.SetInertiaTensor({inertia.x, inertia.y, std::max(inertia.z, 1.0f)});
    cardynamics->inertiaFactor = from.inertiaFactor; // it scales the tensor when it starts
    cardynamics->frontRearWeightRepartition = from.weightRepartition;
    cardynamics->SetCenterOfMass(from.centerOfMass);
    // A vehicle without this component simply gets no air resistance values; the drag set on the
    // body above is separate from them.
    if (Handle<AerodynamicResistance> air = Get<AerodynamicResistance>()) {
        air->Cx = from.dragCoefficent;
        air->Area = from.dragArea;
    }
}

// Needs a drivetrain, which LoadSetup makes sure of before the call. The same holds for
// LoadTransmissionData.
void Setup::LoadEngineData() {
    const EngineData& from = data.engineData;
    Drivetrain& to = *drivetrain;
    to.engineTorqueFromFile = false;
    to.torqueRPMValues = from.torqueRPMValues;
    to.minRPM = from.minRPM;
    // A limit of 0 means that none is given, and the torque table supplies it. A block with 6500
    // keeps 6500 whatever its table says.
    to.maxRPM = from.maxRPM != 0 ? from.maxRPM : LastRpmWithTorque(from.torqueRPMValues);
    to.maxPower = from.maxPower;
    to.maxPowerRPM = from.maxPowerRPM;
    to.maxTorque = from.maxTorque;
    to.maxTorqueRPM = from.maxTorqueRPM;
    to.canStall = from.canStall;
    to.revLimiter = from.revLimiter;
    to.revLimiterTime = from.revLimiterTime;
    to.engineInertia = from.engineInertia;
    to.engineFrictionFactor = from.engineFrictionFactor;
    to.engineOrientation = from.engineOrientation;
    to.SetFuelConsumptionAtConstantSpeed(from.fuelConsumptionAtCostantSpeed);
    to.SetFuelConsumptionSpeed(from.fuelConsumptionSpeed);
}

void Setup::LoadTransmissionData() {
    const TransmissionData& from = data.transmissionData;
    Drivetrain& to = *drivetrain;
    to.transmission = from.transmissionType;
    // The list is replaced as a whole, so its length changes with it and no ratio of the former
    // gearbox is left behind.
    to.gearRatios = from.gearRatios;
    to.finalDriveRatio = from.finalDriveRatio;
    to.drivetrainInertia = from.drivetrainInertia;
    to.differentialLockCoefficient = from.differentialLockCoefficient;
    to.shifter = from.shifter;
    to.automatic = from.automatic;
    to.autoReverse = from.autoReverse;
    to.shiftUpRPM = from.shiftUpRPM;
    to.shiftDownRPM = from.shiftDownRPM;
    to.shiftTime = from.shiftTime;
    to.clutchMaxTorque = from.clutchMaxTorque;
    to.autoClutch = from.autoClutch;
    to.engageRPM = from.engageRPM;
    to.disengageRPM = from.disengageRPM;
}

// Blocks are handed out in the order in which ForEachAxle visits the axles. Install puts the front
// parts in block 0, the rear parts in block 1 and the others from block 2 on, so the visit has to
// follow that order too, or an axle gets the parts of another.
void Setup::LoadAxlesData() {
    auto next = data.axlesData.begin();
    axles->ForEachAxle([&next](Axle& axle) {
        // The iterator is captured by reference so that it moves on from one axle to the next. It
        // is not compared with the end: Refusal has already turned down a profile with fewer
        // blocks than axles.
        const VehicleSettingsProfile::AxlesData& from = *next++;
        LoadSuspensionData(axle, from.suspensionsData);
        axle.brakeFrictionTorque = from.brakeData.brakeFrictionTorque;
        axle.handbrakeFrictionTorque = from.brakeData.handbrakeFrictionTorque;
        LoadTiresData(axle, from.tiresData);
        LoadWheelData(axle.leftWheel, from.leftWheelData);
        LoadWheelData(axle.rightWheel, from.rightWheelData);
    });
    // The balance belongs to the whole car, so it is set once after the axles, and without asking
    // whether its block is available.
    cardynamics->frontRearBrakeBalance = data.brakeData.frontRearBrakeBalance;
    cardynamics->frontRearHandBrakeBalance = data.brakeData.frontRearHandBrakeBalance;
}

void Setup::LoadWingsData() {
    std::vector<Handle<Wing>> wings = Object().GetAllBelow<Wing>();
    // Uses the same pairing by position as Install, so a wing gets the block into which its part
    // was fitted. With three wings and two blocks the third wing keeps its own values.
    for (std::size_t i = 0; i < std::min(wings.size(), data.wingsData.size()); ++i) {
        wings[i]->dragCoefficient = data.wingsData[i].dragCoefficient;
        wings[i]->angleOfAttack = data.wingsData[i].angleOfAttack;
        wings[i]->area = data.wingsData[i].area;
    }
}

// All controllers found get the same values, so switching between them does not change how the
// input is smoothed or assisted.
void Setup::LoadControllersData() {
    for (const Handle<CarController>& driver : Object().GetAll<CarController>())
        LoadControllerData(*driver, data.controllersData);
}

void Setup::LoadArcaderData() {
    Handle<Arcader> arcader = Get<Arcader>();
    if (!arcader) return;
    arcader->minVelocity = data.arcaderData.minVelocity;
    arcader->overallStrength = data.arcaderData.overallStrength;
    arcader->COGHelperStrength = data.arcaderData.COGHelperStrength;
    arcader->torqueHelperStrength = data.arcaderData.torqueHelperStrength;
    arcader->gripHelperStrength = data.arcaderData.gripHelperStrength;
}

// Tanks and blocks are paired in order. With two tanks and one block the first tank is filled in,
// then the warning ends the loop and the second keeps its values. Blocks left over are ignored
// without a message.
void Setup::LoadFuelTanksData() {
    auto from = data.fuelTanksData.begin();
    for (const Handle<FuelTank>& tank : Object().GetAllBelow<FuelTank>()) {
        if (from == data.fuelTanksData.end())
            return Nembrio::Log::Warning("There is more fuel tanks in car then in settings profile");
        tank->SetTankCapacity(from->tankCapacity);
        tank->SetCurrentFuel(from->currentFuel);
        tank->SetTankWeight(from->tankWeight);
        tank->SetFuelDensity(from->fuelDensity);
        ++from;
    }
}

void Setup::LoadForceFeedBackData() {
    Handle<ForceFeedback> feedback = Get<ForceFeedback>();
    if (!feedback) return;
    const VehicleSettingsProfile::ForceFeedbackData& from = data.forceFeedbackDara;
    // The switch sits on the car dynamics, not on the component, and stays untouched when there is
    // no ForceFeedback to serve it.
    cardynamics->enableForceFeedback = from.enabled;
    feedback->factor = from.factor;
    feedback->multiplier = from.multiplier;
    feedback->smoothingFactor = from.smoothingFactor;
    feedback->clampValue = from.clampValue;
    feedback->invertForceFeedback = from.invertForceFeedback;
}

void Setup::LoadJointData() {
    const VehicleSettingsProfile::JointsData& from = data.jointsData;
    // An existing joint is taken over rather than joined by another, so loading a second time
    // changes the same joint.
    CharacterJoint& joint = *Object().GetOrAdd<CharacterJoint>();
    joint.anchor = from.anchor;
    joint.axis = from.axis;
    joint.autoConfigureConnectedAnchor = from.autoConfigureConnectedAnchor;
    // The profile's connected anchor counts only when the joint is not told to work it out itself;
    // otherwise the present one is left alone.
    if (!from.autoConfigureConnectedAnchor) joint.connectedAnchor = from.connectedAnchor;
    joint.swingAxis = from.swingAxis;
    joint.twistLimitSpring = {from.twistLimitSpringSpring, from.twistLimitSpringDamper};
    joint.swingLimitSpring = {from.swingLimitSpringSpring, from.swingLimitSpringDamper};
    // The three values of a limit are, in order, the limit itself, its bounciness and its contact
    // distance. The same order holds for the three limits that follow.
    joint.lowTwistLimit = {from.lowTwistLimitLimit, from.lowTwistLimitBounciness,
                           from.lowTwistLimitContactDistance};
    joint.highTwistLimit = {from.highTwistLimitLimit, from.highTwistLimitBounciness,
                            from.highTwistLimitContactDistance};
    joint.swing1Limit = {from.swing1LimitLimit, from.swing1LimitBounciness, from.swing1LimitContactDistance};
    joint.swing2Limit = {from.swing2LimitLimit, from.swing2LimitBounciness, from.swing2LimitContactDistance};
    joint.enableProjection = from.enableProjection;
    joint.projectionDistance = from.projectionDistance;
    joint.projectionAngle = from.projectionAngle;
    joint.allowsCollision = from.enableCollision;
    joint.enablePreprocessing = from.enablePreprocessing;
}

void Setup::LoadBikeData() {
    // The cast gives nothing for a vehicle that is not a bike, and the block is then ignored even
    // if the profile marks it as available.
    Handle<BikeDynamics> bike = As<BikeDynamics>(cardynamics);
    if (!bike) return;
    const VehicleSettingsProfile::BikeData& from = data.bikeData;
    // A bike's wheels are looked for on the left side of the axles. One that is missing or of
    // another kind is skipped, and the rest of the block is still applied.
    if (Handle<BikeWheel> wheel = As<BikeWheel>(axles->frontAxle.leftWheel)) {
        wheel->useSphereCast = from.useSphereCastFront;
        wheel->staticFenderModel = from.staticFenderModelFront;
        wheel->rearFenderRotation = from.rearFenderRotationFront;
        wheel->rearFenderRotationPosition = from.rearFenderRotationPositionFront;
        wheel->bumpStopForceFactor = from.bumpStopForceFactorFront;
    }
    if (Handle<BikeWheel> wheel = As<BikeWheel>(axles->rearAxle.leftWheel)) {
        wheel->useSphereCast = from.useSphereCastRear;
        wheel->staticFenderModel = from.staticFenderModelRear;
        wheel->rearFenderRotation = from.rearFenderRotationRear;
        wheel->rearFenderRotationPosition = from.rearFenderRotationPositionRear;
        wheel->bumpStopForceFactor = from.bumpStopForceFactorRear;
    }
    bike->useWheelie = from.useWheelie;
    bike->disableOnSteer = from.disableOnSteer;
    bike->useOnAllGears = from.useOnAllGears;
    bike->wheelieStopForce = from.wheelieStopForce;
    bike->maxWheelieAngle = from.maxWheelieAngle;
    bike->wheelieCenterOfMass = from.wheelieCenterOfMass;
    bike->DoWheelie = from.DoWheelie;
    bike->chassisVerticalLean = from.chassisVerticalLean;
    bike->chassisForwardHorizontalLean = from.chassisForwardHorizontalLean;
    bike->chassisReverseHorizontalLean = from.chassisReverseHorizontalLean;
}

} // namespace Kordyn
