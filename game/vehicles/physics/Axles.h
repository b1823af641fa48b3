#pragma once

#include "engine/scene/Component.h"
#include "game/vehicles/physics/wheels/TireParameters.h"

namespace Kordyn {

class Wheel;

// The settings that the wheels of one axle share. CarDynamics hands them out.
struct Axle {
    engine::Handle<Wheel> leftWheel; // either may be missing
    engine::Handle<Wheel> rightWheel;
    std::vector<engine::Handle<Wheel>> wheels; // those that are there, left first
    bool powered = false;                      // chooses the driven axles of an XWD transmission

    float suspensionTravel = 0.2f; // m
    float suspensionRate = 20000;  // N/m
    float bumpRate = 4000;         // N·s/m
    float reboundRate = 4000;
    float fastBumpFactor = 0.3f; // share of these rates at high damper speeds
    float fastReboundFactor = 0.3f;
    float antiRollBarRate = 10000;    // N for each metre that the two springs differ
    float brakeFrictionTorque = 1500; // N·m
    float handbrakeFrictionTorque = 0;
    float maxSteeringAngle = 0; // degrees
    float camber = 0;           // degrees, up to 10 either way
    float deltaCamber = 0;
    float oldCamber = 0; // at the start

    Tires tires = Tires::competition_front;
    float forwardGripFactor = 1;
    float sidewaysGripFactor = 1;
    float tiresPressure = 200; // kPa
    float optimalTiresPressure = 200;
};

// Which wheels a car has, axle by axle.
class Axles : public engine::Component {
    DESCRIBED(Axles)

public:
    Axle frontAxle;
    Axle rearAxle;
    std::vector<Axle> otherAxles;
    std::vector<engine::Handle<Wheel>> otherWheels;
    std::vector<engine::Handle<Wheel>> allWheels; // front, rear, others

    virtual void SetWheels();         // fills the lists, after wheels were assigned
    virtual void CheckWheels() const; // warns of missing ones
    int NumberOfAllWheels() const { return int(allWheels.size()); }
    int NumberOfWheelsOnGround() const;

    // Front, rear, others.
    void ForEachAxle(const auto& visitor) {
        visitor(frontAxle);
        visitor(rearAxle);
        for (Axle& axle : otherAxles) visitor(axle);
    }

    void OnCreated() override { SetWheels(); }
    void OnStarted() override { CheckWheels(); }

protected:
    void WarnOfMissing(std::string_view place) const;
};

} // namespace Kordyn
