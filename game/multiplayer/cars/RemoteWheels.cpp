/*
 * Derives rolling, steering and leaning from how far an object has moved since the last frame.
 * OnStarted measures the wheels and records the first place to compare with. OnFrame replaces
 * those records before it can return early, so that a way is never counted twice, and lets Steer
 * settle the angle before the wheels are turned.
 */
#include "game/multiplayer/cars/RemoteWheels.h"

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(RemoteWheels) {
    c.Base<Component>().FIELD(leaning);
}

namespace {

constexpr float leastWaySquared = 0.00001f; // m²
constexpr float followRate = 5;             // per second, of steering and leaning
constexpr float mostLean = 40;              // degrees

} // namespace

void RemoteWheels::OnStarted() {
    float heights = 0;
    for (const Handle<engine::Transform>& part : Object().GetAllBelow<engine::Transform>()) {
        const std::string& name = part->Object().Name();
        if (!name.ends_with("_Wheel")) continue;
        wheels.push_back({part, part->LocalRotation(), name.starts_with('F')});
        Vector3 hub = Transform().ToLocal(part->Position());
        heights += hub.y;
        if (wheels.back().steers) frontAxle = {0, 0, hub.z};
    }
    // The mean height of the hubs over the object's origin, which is taken to lie on the ground:
    // four hubs at 0.35 m give 0.35 m. Otherwise the default stays.
    if (heights > 0) wheelRadius = heights / float(wheels.size());
    lastPosition = Transform().Position();
    lastFrontAxle = Transform().ToWorld(frontAxle);
    lastForward = Transform().Forward();
}

float RemoteWheels::MovedDistanceToWheelAngle(float metres) const {
    // Arc over radius: 0.3 m on a wheel of 0.3 m is 1 rad, or 57.3 degrees.
    return ToDegrees(metres / wheelRadius);
}

void RemoteWheels::OnFrame() {
    Vector3 position = Transform().Position(), front = Transform().ToWorld(frontAxle);
    Vector3 way = position - std::exchange(lastPosition, position);
    Vector3 frontWay = front - std::exchange(lastFrontAxle, front);
    // Comes before the test for standing still, so that a stopped motorbike straightens up. Lean
    // divides by the frame time.
    if (leaning && FrameTime() > 0) Lean(way);
    // About 3 mm in a frame. Below that, the direction of the way would be mostly noise.
    if (way.LengthSquared() <= leastWaySquared) return;

    bool isForward = Dot(Transform().Forward(), way) > 0;
    rolled = std::fmod(rolled + MovedDistanceToWheelAngle(isForward ? way.Length() : -way.Length()), 360.0f);
    Steer(frontWay, isForward);
    for (const Wheel& wheel : wheels) {
        if (wheel.model)
            wheel.model->SetLocalRotation(Quaternion::Euler(rolled, wheel.steers ? lastWheelAngle : 0, 0) *
                                          wheel.rest);
    }
}

// The front wheels point where the front axle goes.
void RemoteWheels::Steer(const Vector3& frontWay, bool isForward) {
    // Turned round in reverse, so that backing straight gives 0 degrees instead of 180.
    Vector3 heading = Transform().DirectionToLocal(isForward ? frontWay : -frontWay);
    float angle = std::clamp(ToDegrees(Atan2(heading.x, heading.z)), -mostSteering, mostSteering);
    lastWheelAngle = Lerp(lastWheelAngle, angle, Clamp01(FrameTime() * followRate));
}

// As far as balances the force of the bend.
void RemoteWheels::Lean(const Vector3& way) {
    constexpr float gravity = 9.81f;
    Vector3 forward = Transform().Forward();
    // For unit vectors the cross product gives the sine of the turn, which for one frame is nearly
    // its angle.
    float turnRate = Cross(std::exchange(lastForward, forward), forward).y / FrameTime();
    float sideways = turnRate * Dot(way, forward) / FrameTime();
    // At 10 m/s and 0.5 rad/s the sideways pull is 5 m/s², so the lean is 27 degrees against the
    // sign of the turn.
    float wanted = std::clamp(-ToDegrees(Atan2(sideways, gravity)), -mostLean, mostLean);
    lean = Lerp(lean, wanted, Clamp01(FrameTime() * followRate));
    leaning->SetLocalAngles({0, 0, lean});
}

} // namespace Lotmark::Multiplayer
