#pragma once

#include "engine/scene/SceneObject.h"

namespace TrafficSystem {
class CrossroadSegment;
}

namespace Lotmark {

// A place on the ground and a heading.
struct GroundPose {
    engine::Vector3 place;
    float yaw = 0; // radians from +z towards +x

    static GroundPose Of(const engine::SceneObject& object);
    engine::Vector3 Forward() const;
    engine::Vector3 Right() const;
    // After so many metres, negative for backwards, on a circle of this curvature: 1 / radius, positive to
    // the right.
    GroundPose After(float metres, float curvature = 0) const;
};

float FlatDistance(const engine::Vector3& a, const engine::Vector3& b);
float YawOf(const engine::Vector3& direction);
float TurnBetween(float fromYaw, float toYaw); // the short way, in radians

// A point of the line that the middle of the rear axle is to follow.
struct WayPoint {
    GroundPose pose;                                      // of the car, also when it backs
    float curvature = 0;                                  // that its wheels are set for
    float limit = std::numeric_limits<float>::infinity(); // m/s
    bool isInJunction = false;
    bool isStopLine = false;
    engine::Handle<TrafficSystem::CrossroadSegment> lights = nullptr; // at a stop line; none: a stop sign
};

// What is driven from one standstill to the next.
struct Leg {
    std::vector<WayPoint> points; // a metre apart at most
    bool isBackwards = false;

    void HeadAlongPoints(); // works out headings and curvatures from the places
};

} // namespace Lotmark
