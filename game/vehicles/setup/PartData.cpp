/*
 * Lists by name the members of the blocks that a part can put in the place of a profile's, so that
 * they can be reached through their descriptions. The blocks for the separate kinds of part name
 * LotmarkPartData as their base, which brings in partTypeId and available without listing them
 * again. A member added to a struct needs an entry here too, or its description does not know it.
 */
#include "game/vehicles/setup/PartData.h"

namespace Kordyn {

DESCRIBE(LotmarkPartData) {
    c.FIELD(partTypeId).FIELD(available);
}

// The name dragCoefficent is spelled as the member is; WingsData has its own dragCoefficient, so
// the two are not interchangeable.
DESCRIBE(BodyData) {
    c.Base<LotmarkPartData>().FIELD(weight).FIELD(drag).FIELD(angularDrag).FIELD(weightRepartition);
    c.FIELD(centerOfMass).FIELD(inertiaFactor).FIELD(dragCoefficent).FIELD(dragArea);
}

DESCRIBE(EngineData) {
    c.Base<LotmarkPartData>().FIELD(maxPower).FIELD(maxPowerRPM).FIELD(maxTorque).FIELD(maxTorqueRPM);
    c.FIELD(minRPM).FIELD(maxRPM).FIELD(revLimiter).FIELD(revLimiterTime).FIELD(engineInertia);
    c.FIELD(engineFrictionFactor).FIELD(engineOrientation).FIELD(canStall);
    c.FIELD(fuelConsumptionAtCostantSpeed).FIELD(fuelConsumptionSpeed).FIELD(torqueRPMValues);
}

// A new block starts with 22 ratios of zero, unlike the torque table of EngineData, which starts
// empty.
DESCRIBE(TransmissionData) {
    c.Base<LotmarkPartData>().FIELD(transmissionType).FIELD(finalDriveRatio).FIELD(drivetrainInertia);
    c.FIELD(differentialLockCoefficient).FIELD(shifter).FIELD(automatic).FIELD(autoReverse);
    c.FIELD(shiftDownRPM).FIELD(shiftUpRPM).FIELD(shiftTime).FIELD(clutchMaxTorque).FIELD(autoClutch);
    c.FIELD(engageRPM).FIELD(disengageRPM).FIELD(gearRatios);
}

DESCRIBE(BrakesData) {
    c.Base<LotmarkPartData>().FIELD(frontRearBrakeBalance).FIELD(frontRearHandBrakeBalance);
}

DESCRIBE(SuspensionsData) {
    c.Base<LotmarkPartData>().FIELD(suspensionTravel).FIELD(suspensionRate).FIELD(bumpRate);
    c.FIELD(reboundRate).FIELD(fastBumpFactor).FIELD(fastReboundFactor).FIELD(camber);
    c.FIELD(antiRollBarRate).FIELD(maxSteeringAngle);
}

DESCRIBE(TiresData) {
    c.Base<LotmarkPartData>().FIELD(tireType).FIELD(forwardGripFactor).FIELD(sidewaysGripFactor);
    c.FIELD(tiresPressure).FIELD(optimalTiresPressure);
}

DESCRIBE(WheelBrakesData) {
    c.Base<LotmarkPartData>().FIELD(brakeFrictionTorque).FIELD(handbrakeFrictionTorque);
}

DESCRIBE(WheelData) {
    c.Base<LotmarkPartData>().FIELD(mass).FIELD(radius).FIELD(rimRadius).FIELD(width);
}

DESCRIBE(WingsData) {
    c.Base<LotmarkPartData>().FIELD(dragCoefficient).FIELD(angleOfAttack).FIELD(area);
}

} // namespace Kordyn
