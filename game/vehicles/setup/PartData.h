#pragma once

#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/TireParameters.h"

// The blocks of a physics profile that a part can replace. A field means what the one of its name means in
// the component that gets it. What a block does not name is 0, so write each in full.
namespace Kordyn {

struct LotmarkPartData {
    std::string partTypeId;
    bool available = false; // body, engine and transmission are applied only with it
};

struct BodyData : LotmarkPartData {
    float weight = 0; // kg
    float drag = 0;
    float angularDrag = 0;
    float weightRepartition = 0; // front share
    engine::Vector3 centerOfMass;
    float inertiaFactor = 1;
    float dragCoefficent = 0;
    float dragArea = 0; // m²
};

struct EngineData : LotmarkPartData {
    float maxPower = 0; // CV
    float maxPowerRPM = 0;
    float maxTorque = 0; // N·m
    float maxTorqueRPM = 0;
    float minRPM = 0;
    float maxRPM = 0; // 0: where the torque table ends
    bool revLimiter = false;
    float revLimiterTime = 0;
    float engineInertia = 0;
    float engineFrictionFactor = 0;
    engine::Vector3 engineOrientation;
    bool canStall = false;
    float fuelConsumptionAtCostantSpeed = 0; // litres per 100 km
    float fuelConsumptionSpeed = 0;          // km/h
    // Rpm and torque. The engine runs by its two peaks all the same.
    std::vector<engine::Vector2> torqueRPMValues;
};

struct TransmissionData : LotmarkPartData {
    Drivetrain::Transmissions transmissionType = Drivetrain::Transmissions::RWD;
    float finalDriveRatio = 0;
    float drivetrainInertia = 0;
    float differentialLockCoefficient = 0;
    bool shifter = false;
    bool automatic = false;
    bool autoReverse = false;
    float shiftDownRPM = 0;
    float shiftUpRPM = 0;
    float shiftTime = 0;
    float clutchMaxTorque = 0; // the drivetrain works out its own
    bool autoClutch = false;
    float engageRPM = 0;
    float disengageRPM = 0;
    std::vector<float> gearRatios = std::vector<float>(22); // reverse, 0 for neutral, first ...
};

struct BrakesData : LotmarkPartData {
    float frontRearBrakeBalance = 0; // front shares
    float frontRearHandBrakeBalance = 0;
};

struct SuspensionsData : LotmarkPartData {
    float suspensionTravel = 0;
    float suspensionRate = 0;
    float bumpRate = 0;
    float reboundRate = 0;
    float fastBumpFactor = 0;
    float fastReboundFactor = 0;
    float camber = 0;
    float antiRollBarRate = 0;
    float maxSteeringAngle = 0;
};

struct TiresData : LotmarkPartData {
    Tires tireType = Tires::competition_front;
    float forwardGripFactor = 0;
    float sidewaysGripFactor = 0;
    float tiresPressure = 0;
    float optimalTiresPressure = 0;
};

struct WheelBrakesData : LotmarkPartData {
    float brakeFrictionTorque = 0;
    float handbrakeFrictionTorque = 0;
};

struct WheelData : LotmarkPartData {
    float mass = 0;
    float radius = 0; // both radii are for information: a wheel is as large as its mesh
    float rimRadius = 0;
    float width = 0;
};

struct WingsData : LotmarkPartData {
    float dragCoefficient = 0;
    int angleOfAttack = 0;
    float area = 0;
};

} // namespace Kordyn
