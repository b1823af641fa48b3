/*
 * Counters the roll of a traffic car at each physics step by comparing the spring travel of the
 * two wheels on each axle.
 */
#include "game/world/traffic/TrafficCarAntiRollBar.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(TrafficCarAntiRollBar) {
    c.Base<Component>().FIELD(frontLeft).FIELD(frontRight).FIELD(backLeft).FIELD(backRight).FIELD(antiRoll);
}

namespace {

// From 0, fully pressed, to 1.
float TravelOf(const RoadWheel& wheel, const Vector3& up) {
    if (!wheel.IsOnGround()) return 1;
    return (Dot(wheel.Transform().Position() - wheel.ContactPoint(), up) - wheel.Radius()) /
           wheel.SuspensionDistance();
}

} // namespace

void TrafficCarAntiRollBar::OnPhysicsStep() {
    if (body->IsAsleep()) return;
    Level(*frontLeft, *frontRight);
    Level(*backLeft, *backRight);
}

void TrafficCarAntiRollBar::Level(const RoadWheel& left, const RoadWheel& right) {
    Vector3 up = left.Transform().Up();
    // With travels of 0.8 left and 0.3 right and antiRoll at 5000, the force is 2500: the left
    // side, further out, is pushed down and the right one up.
    Vector3 force = up * ((TravelOf(left, up) - TravelOf(right, up)) * antiRoll);
    if (left.IsOnGround()) body->AddForceAt(-force, left.Transform().Position());
    if (right.IsOnGround()) body->AddForceAt(force, right.Transform().Position());
}

} // namespace TrafficSystem
