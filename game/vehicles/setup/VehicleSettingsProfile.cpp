/*
 * Describes a vehicle's tuning for reflection, from the small blocks up to the profile that holds
 * them. Each block lists its own fields, Data gathers the blocks of one difficulty, and the
 * profile adds its id, its name and the list of Data. The part blocks, such as BodyData and
 * EngineData, are only named here as fields. A new member needs an entry in the matching
 * description, or reflection will not know it.
 */
#include "game/vehicles/setup/VehicleSettingsProfile.h"

namespace Kordyn {

// The blocks that derive from BaseData get this field through Base<BaseData>() and do not list it
// again.
DESCRIBE(BaseData) {
    c.FIELD(available);
}

// Has no base: AxlesData does not derive from BaseData and so has no available field of its own.
DESCRIBE(VehicleSettingsProfile::AxlesData) {
    c.FIELD(name).FIELD(suspensionsData).FIELD(brakeData).FIELD(tiresData).FIELD(leftWheelData);
    c.FIELD(rightWheelData);
}

DESCRIBE(VehicleSettingsProfile::ControllerTypeData) {
    c.Base<BaseData>().FIELD(controller);
}

DESCRIBE(VehicleSettingsProfile::ControllersData) {
    c.Base<BaseData>().FIELD(smoothInput).FIELD(throttleTime).FIELD(throttleReleaseTime);
    c.FIELD(maxThrottleInReverse).FIELD(topSpeedInReverse).FIELD(brakesTime).FIELD(brakesReleaseTime);
    c.FIELD(steerTime).FIELD(steerReleaseTime).FIELD(veloSteerTime).FIELD(veloSteerReleaseTime);
    c.FIELD(steerCorrectionFactor).FIELD(steerAssistance).FIELD(steerAssistanceMinVelocity).FIELD(TCS);
    c.FIELD(TCSThreshold).FIELD(TCSMinVelocity).FIELD(ABS).FIELD(ABSThreshold).FIELD(ABSMinVelocity);
    c.FIELD(ESP).FIELD(ESPStrength).FIELD(ESPMinVelocity);
}

DESCRIBE(VehicleSettingsProfile::ArcaderData) {
    c.Base<BaseData>().FIELD(minVelocity).FIELD(overallStrength).FIELD(COGHelperStrength);
    c.FIELD(torqueHelperStrength).FIELD(gripHelperStrength);
}

DESCRIBE(VehicleSettingsProfile::FuelTanksData) {
    c.Base<BaseData>().FIELD(tankCapacity).FIELD(currentFuel).FIELD(tankWeight).FIELD(fuelDensity);
}

DESCRIBE(VehicleSettingsProfile::ForceFeedbackData) {
    c.Base<BaseData>().FIELD(enabled).FIELD(factor).FIELD(multiplier).FIELD(smoothingFactor);
    c.FIELD(clampValue).FIELD(invertForceFeedback);
}

// Every limit is spread over three plain fields: limit, bounciness and contact distance. All three
// have to be listed for each of the four limits.
DESCRIBE(VehicleSettingsProfile::JointsData) {
    c.Base<BaseData>().FIELD(anchor).FIELD(axis).FIELD(autoConfigureConnectedAnchor).FIELD(connectedAnchor);
    c.FIELD(swingAxis).FIELD(twistLimitSpringSpring).FIELD(twistLimitSpringDamper);
    c.FIELD(lowTwistLimitLimit).FIELD(lowTwistLimitBounciness).FIELD(lowTwistLimitContactDistance);
    c.FIELD(highTwistLimitLimit).FIELD(highTwistLimitBounciness).FIELD(highTwistLimitContactDistance);
    c.FIELD(swingLimitSpringSpring).FIELD(swingLimitSpringDamper).FIELD(swing1LimitLimit);
    c.FIELD(swing1LimitBounciness).FIELD(swing1LimitContactDistance).FIELD(swing2LimitLimit);
    c.FIELD(swing2LimitBounciness).FIELD(swing2LimitContactDistance).FIELD(enableProjection);
    c.FIELD(projectionDistance).FIELD(projectionAngle).FIELD(enableCollision).FIELD(enablePreprocessing);
}

// The first five fields of the block's own are for the front and the next five repeat them for the
// rear, so a change to one set usually concerns the other.
DESCRIBE(VehicleSettingsProfile::BikeData) {
    c.Base<BaseData>().FIELD(useSphereCastFront).FIELD(staticFenderModelFront);
    c.FIELD(rearFenderRotationFront).FIELD(rearFenderRotationPositionFront).FIELD(bumpStopForceFactorFront);
    c.FIELD(useSphereCastRear).FIELD(staticFenderModelRear).FIELD(rearFenderRotationRear);
    c.FIELD(rearFenderRotationPositionRear).FIELD(bumpStopForceFactorRear).FIELD(useWheelie);
    c.FIELD(disableOnSteer).FIELD(useOnAllGears).FIELD(wheelieStopForce).FIELD(maxWheelieAngle);
    c.FIELD(wheelieCenterOfMass).FIELD(DoWheelie).FIELD(chassisVerticalLean);
    c.FIELD(chassisForwardHorizontalLean).FIELD(chassisReverseHorizontalLean);
}

// axlesData, wingsData and fuelTanksData are lists, and the other blocks occur once in each
// difficulty.
DESCRIBE(VehicleSettingsProfile::Data) {
    c.FIELD(name).FIELD(bodyData).FIELD(engineData).FIELD(transmissionData).FIELD(brakeData);
    c.FIELD(axlesData).FIELD(wingsData).FIELD(controllerTypeData).FIELD(controllersData).FIELD(arcaderData);
    c.FIELD(fuelTanksData).FIELD(forceFeedbackDara).FIELD(jointsData).FIELD(bikeData);
}

// Unlike the nested blocks, which are plain structs, the profile is itself a Described object and
// names that as its base.
DESCRIBE(VehicleSettingsProfile) {
    c.Base<engine::Described>().FIELD(id).FIELD(displayName).FIELD(data);
}

} // namespace Kordyn
