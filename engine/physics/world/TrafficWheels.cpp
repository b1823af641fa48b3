/*
 * Carries cars on wheels that are rays with springs, in two passes for each step. Press looks for
 * the ground below the wheels of bodies that are awake, adds the spring's force to the body and
 * notes a Tyre with the impulses the wheel may use. Hold then settles all tyres together and turns
 * the wheels. Press has to come first, since it empties and refills the list that Hold reads, and
 * that list keeps plain pointers to wheels and bodies, which must live until Hold is done.
 */
#include "engine/physics/world/TrafficWheels.h"

#include "engine/physics/PhysicsSettings.h"
#include "engine/physics/world/ColliderWalk.h"
#include "engine/physics/world/PhysicsWorld.h"

namespace engine {

namespace {

constexpr int rounds = 8;          // the wheels of a car hold it together, so each looks at the others again
constexpr float bumpStop = 5;      // a spring pressed too far is this much stiffer
constexpr float standingSpeed = 1; // m/s; below it a braked wheel does not turn on

} // namespace

void TrafficWheels::Press(PhysicsWorld& world, float seconds) {
    tyres.clear();
    for (Entry& entry : all) {
        // A sleeping body takes neither branch: its wheels keep their last contact and spring
        // length, and without a tyre Hold leaves them alone too.
        BodyState* body = world.BodyAbove(entry.wheel->Object());
        if (!body || !body->body.HasCollisions()) {
            entry.wheel->isOnGround = entry.ground.isKnown = false;
        } else if (!body->IsAsleep()) {
            Press(world, entry, *body, seconds);
        }
    }
}

void TrafficWheels::Hold(float seconds) {
    // Each tyre changes the speed of the body that the next one reads, so the rounds bring the
    // impulses closer to a common answer.
    for (int round = 0; round < rounds; ++round) {
        for (Tyre& tyre : tyres) Hold(tyre);
    }
    for (const Tyre& tyre : tyres) {
        Turn(*tyre.wheel, Dot(tyre.body->VelocityFromCentre(tyre.point) - tyre.groundVelocity, tyre.forward),
             seconds);
    }
}

bool TrafficWheels::FindGround(PhysicsWorld& world, Entry& entry, const BodyState& body, RayHit& hit) {
    constexpr float farthest = 0.5f; // metres; what moves more in a step was put elsewhere
    const RoadWheel& wheel = *entry.wheel;
    const Vector3 top = wheel.Transform().Position(), up = wheel.Transform().Up();
    const float length = wheel.radius + wheel.suspensionDistance;
    Ground& ground = entry.ground;
    // The exchange uses the plane up, so the step after a reused plane casts again.
    if (std::exchange(ground.isKnown, false) && Distance(top, ground.from) < farthest) {
        // Solves for the length along -up at which the ray meets the old plane: 0.9 above it with
        // up · normal = 0.9 gives 1. A plane parallel to the ray gives infinity or NaN, which
        // fails the range check below and leads to a real cast.
        hit.distance = Dot(top - wheel.contactPoint, ground.normal) / Dot(up, ground.normal);
        hit.point = top - up * hit.distance;
        hit.normal = ground.normal;
        if (hit.distance >= 0 && hit.distance <= length) return true;
    }

    LayerMask layers = LayersMetBy(wheel.Object().Layer());
    auto accepts = [&](const ColliderState& collider) {
        return !collider.isTrigger && collider.owner != &body && collider.CanCollide() &&
               layers.Contains(collider.layer);
    };
    if (!CastToNearest(world, top, 0, -up, length, false, accepts, hit)) return false;
    // Ground that belongs to a body may move, so its plane is not kept. A reused plane therefore
    // needs no collider, and Press takes its ground as still.
    ground = {hit.normal, top, !hit.collider->Body()};
    return true;
}

// The ray and the spring.
void TrafficWheels::Press(PhysicsWorld& world, Entry& entry, BodyState& body, float seconds) {
    RoadWheel& wheel = *entry.wheel;
    const Transform& transform = wheel.Transform();
    Vector3 up = transform.Up();
    RayHit hit;
    wheel.isOnGround = FindGround(world, entry, body, hit);
    if (!wheel.isOnGround) {
        wheel.springLength = wheel.suspensionDistance;
        return;
    }
    wheel.contactPoint = hit.point;
    float length = hit.distance - wheel.radius;
    wheel.springLength = std::max(length, 0.0f);
    if (body.body.IsKinematic()) return;

    Tyre tyre;
    tyre.wheel = &wheel;
    tyre.body = &body;
    tyre.point = hit.point - body.WorldCentre();
    tyre.normal = hit.normal;
    Handle<RigidBody> ground = hit.collider ? hit.collider->Body() : nullptr;
    tyre.groundVelocity = ground ? ground->VelocityAt(hit.point) : Vector3();
    // With radius 0.3, suspension 0.2 and ground at 0.25, length is -0.05: the spring counts as
    // pressed by 0.2 + 0.05 * 5 = 0.45.
    float pressed = wheel.suspensionDistance - wheel.springLength + std::max(-length, 0.0f) * bumpStop;
    float opening = Dot(body.VelocityFromCentre(tyre.point) - tyre.groundVelocity, up);
    // Never below zero: a spring that opens fast would otherwise pull the car down to the road.
    float load = std::max(0.0f, wheel.springRate * pressed - wheel.damping * opening);
    // Along the normal: else a car that dips would push itself along the road.
    body.force += tyre.normal * load;
    body.torque += Cross(tyre.point, tyre.normal * load);

    Vector3 heading = Quaternion::AngleAxis(wheel.steerAngle, up) * transform.Forward();
    tyre.forward = ProjectOnPlane(heading, tyre.normal).Normalized();
    tyre.side = Cross(tyre.normal, tyre.forward);
    tyre.grip = wheel.grip * load * seconds;
    tyre.brake = wheel.brakeTorque / wheel.radius * seconds;
    tyre.drive = wheel.motorTorque / wheel.radius * seconds;
    tyre.alongYielding = body.YieldingFromCentre(tyre.forward, tyre.point);
    tyre.sideYielding = body.YieldingFromCentre(tyre.side, tyre.point);
    tyres.push_back(tyre);
}

// Takes away the speed sideways, and under the brake lengthwise, as far as grip allows.
void TrafficWheels::Hold(Tyre& tyre) {
    Vector3 slip = tyre.body->VelocityFromCentre(tyre.point) - tyre.groundVelocity;
    float along = tyre.drive;
    if (tyre.brake > 0) {
        // The impulses are totals over all rounds. This is the total that would stop the
        // lengthwise slip, less the motor's share; the brake gives as much of it as it can.
        float held = tyre.alongImpulse - tyre.drive - Dot(slip, tyre.forward) / tyre.alongYielding;
        along += std::clamp(held, -tyre.brake, tyre.brake);
    }
    float side = tyre.sideImpulse - Dot(slip, tyre.side) / tyre.sideYielding;
    float whole = std::hypot(along, side);
    // Both directions share one grip: 300 along and 400 sideways make 500, so a grip of 250 leaves
    // 150 and 200.
    if (whole > tyre.grip) {
        along *= tyre.grip / whole;
        side *= tyre.grip / whole;
    }
    // Earlier rounds have already reached the body, so only the difference is added.
    Vector3 change = tyre.forward * (along - tyre.alongImpulse) + tyre.side * (side - tyre.sideImpulse);
    tyre.alongImpulse = along;
    tyre.sideImpulse = side;
    tyre.body->AddImpulseFromCentre(change, tyre.point);
}

void TrafficWheels::Turn(RoadWheel& wheel, float speed, float seconds) {
    bool isLocked = wheel.brakeTorque > 0 && std::abs(speed) < standingSpeed;
    wheel.spin = isLocked ? 0 : speed / wheel.radius;
    // Kept between -π and π, so that the angle does not lose precision as it grows.
    wheel.turnAngle = std::remainder(wheel.turnAngle + wheel.spin * seconds, 2 * std::numbers::pi_v<float>);
}

} // namespace engine
