/*
 * Fits the general wheel to a bike. Most overrides fall back on Wheel and add to it: the ground is
 * sought with a ball instead of a ray, and HubHeight allows for the ball's higher start. After
 * each wheel movement the fender and handlebar are turned to match, the handlebar from the
 * rotation stored in OnStarted.
 */
#include "game/vehicles/physics/bikes/BikeWheel.h"

#include "game/vehicles/physics/Axles.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(BikeWheel) {
    c.Base<Wheel>();
    c.FIELD(useSphereCast).FIELD(steeringBar).FIELD(bumpStopForceFactor);
    c.FIELD(fenderModel).FIELD(staticFenderModel).FIELD(rearFenderRotation).FIELD(rearFenderRotationPosition);
}

void BikeWheel::OnStarted() {
    Wheel::OnStarted();
    // Taken before any steering is applied, as CalcWheelMovement multiplies the steering onto this
    // rotation instead of adding it to the current one.
    if (steeringBar) steeringBarRotation = steeringBar->Transform().LocalRotation();
}

Vector3 BikeWheel::SuspensionAxis() const {
    return Approximately(camber, 0) ? Vector3::Up() : Wheel::SuspensionAxis();
}

bool BikeWheel::FindGround() {
    if (!useSphereCast) return Wheel::FindGround();
    float rake = Sin(Transform().LocalRotation().x) * (suspensionTravel + radius);
    Vector3 from = pos + Vector3::Up() * (suspensionTravel / 2 + radius) + Transform().Forward() * rake;
    return SphereCast(from, radiusLoaded, -up, suspensionTravel + radiusLoaded, groundFilter, hitDown);
}

// The ball starts half the travel higher than a ray would, and so does the wheel that it stands for.
float BikeWheel::HubHeight() const {
    return Wheel::HubHeight() + (useSphereCast ? suspensionTravel / 2 : 0);
}

bool BikeWheel::HasTraction() const {
    // The first rear wheel answers for the whole bike, so a front wheel reports its state too.
    const std::vector<Handle<Wheel>>& rear = axles->rearAxle.wheels;
    return !rear.empty() && rear.front()->onGroundDown;
}

float BikeWheel::SuspensionForce(float springCompression) {
    // Never negative: a fast rebound must not let the damper pull the bike down to the ground.
    return std::max(SpringAndDamperForce(springCompression), 0.0f);
}

void BikeWheel::CalcWheelMovement() {
    Wheel::CalcWheelMovement();
    if (fenderModel) MoveFender();
    if (steeringBar) steeringBar->Transform().SetLocalRotation(steeringBarRotation * Steered());
}

void BikeWheel::MoveFender() {
    engine::Transform& fender = fenderModel->Transform();
    Vector3 hub = model->Transform().LocalPosition();
    bool swings = IsRear() && rearFenderRotation;
    if (swings || !staticFenderModel) fender.SetLocalPosition(hub);
    if (!swings) return fender.SetLocalRotation(Steered());
    Vector3 arm = hub - rearFenderRotationPosition;
    // With an arm of 0.1 up and 0.5 back the fender tilts by about 11 degrees; the absolute length
    // keeps the angle within 90 either way.
    fender.SetLocalAngles({ToDegrees(Atan2(arm.y, std::abs(arm.z))), 0, 0});
}

} // namespace Kordyn
