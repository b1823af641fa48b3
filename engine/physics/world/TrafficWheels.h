#pragma once

#include "engine/physics/Queries.h"
#include "engine/physics/RoadWheel.h"

namespace engine {

class BodyState;
class PhysicsWorld;

// Drives, brakes and carries all cars that stand on RoadWheels.
class TrafficWheels {
public:
    void Add(RoadWheel& wheel) { all.push_back({&wheel, {}}); }
    void Remove(RoadWheel& wheel) {
        std::erase_if(all, [&](const Entry& entry) { return entry.wheel == &wheel; });
    }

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
        float grip;          // the largest impulse along the ground
        float brake;         // the largest impulse of the brake
        float drive;         // impulse of the motor
        float alongYielding; // metres per second that an impulse of 1 gives the car there
        float sideYielding;
        float alongImpulse = 0;
        float sideImpulse = 0;
    };

    // The plane that a wheel's last ray has met. It holds for one step more, so every second ray is saved.
    struct Ground {
        Vector3 normal;
        Vector3 from; // the ray's beginning
        bool isKnown = false;
    };
    struct Entry {
        RoadWheel* wheel;
        Ground ground;
    };

    void Press(PhysicsWorld& world, Entry& entry, BodyState& body, float seconds);
    static bool FindGround(PhysicsWorld& world, Entry& entry, const BodyState& body, RayHit& hit);
    static void Hold(Tyre& tyre);
    static void Turn(RoadWheel& wheel, float speed, float seconds);

    std::vector<Entry> all;
    std::vector<Tyre> tyres;
};

} // namespace engine
