#pragma once

#include "engine/base/Handle.h"
#include "engine/physics/RigidBody.h"

#include <vector>

namespace Kordyn {
class Drivetrain;
class Wheel;
} // namespace Kordyn

namespace Lotmark {

class CompoundVehicle;

// How a vehicle moved just before it was locked, so that it can drive on as if nothing had happened.
class CarMomentum {
public:
    explicit CarMomentum(engine::Handle<CompoundVehicle> moving); // and lets its engine idle

    void GiveBack() const;                // nothing when the vehicle is gone, or was put somewhere else
    float Speed() const { return speed; } // m/s forwards
    static void SetGoing(CompoundVehicle& standing, float speed);

private:
    struct BodyMotion {
        engine::Handle<engine::RigidBody> body;
        engine::Vector3 velocity;
        engine::Vector3 angularVelocity;
    };
    struct WheelSpin {
        engine::Handle<Kordyn::Wheel> wheel;
        float angularVelocity = 0;
    };

    engine::Handle<CompoundVehicle> vehicle;
    engine::Vector3 place;
    float speed = 0;
    std::vector<BodyMotion> bodies;
    std::vector<WheelSpin> wheels;
    engine::Handle<Kordyn::Drivetrain> drivetrain;
    int gear = 0;
    float engineSpin = 0; // radians per second
};

} // namespace Lotmark
