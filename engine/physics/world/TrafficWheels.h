#pragma once

#include "engine/physics/RoadWheel.h"

namespace engine {

class BodyState;
class PhysicsWorld;

// Drives, brakes and carries all cars that stand on RoadWheels.
class TrafficWheels {
public:
    void Add(RoadWheel& wheel) { all.push_back(&wheel); }
    void Remove(RoadWheel& wheel) { std::erase(all, &wheel); }

    void Press(PhysicsWorld& world, float seconds); // springs, as forces of the coming step
    void Hold(float seconds);                       // tyres, once all other forces have changed the speed

private:
    // A wheel on the ground. Its tyre holds the car by impulses, as much as its load allows.
    struct Tyre {
        RoadWheel* wheel;
        BodyState* body;
        Vector3 point;  // from the centre of mass
        Vector3 normal; // of the ground
        Vector3 forward;
        Vector3 side;
        Vector3 groundVelocity;
        float grip;  // the largest impulse along the ground
        float brake; // the largest impulse of the brake
        float drive; // impulse of the motor
        float alongImpulse = 0;
        float sideImpulse = 0;
    };

    void Press(PhysicsWorld& world, RoadWheel& wheel, BodyState& body, float seconds);
    static void Hold(Tyre& tyre);
    static void Turn(RoadWheel& wheel, float speed, float seconds);

    std::vector<RoadWheel*> all;
    std::vector<Tyre> tyres;
};

} // namespace engine
