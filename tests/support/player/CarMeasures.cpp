/*
 * Measures a vehicle from its colliders and axles, and tests whether it would fit at a place or
 * meet somebody there. The constructor takes the sizes once, from the car as it stands; the other
 * methods combine them with the body's present pose or a given one. Poses refer to the rear axle
 * and the test boxes to the middle of the body, so each test first moves along the heading by the
 * distance between them.
 */
#include "tests/support/player/CarMeasures.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Queries.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Layers.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/physics/Axles.h"
#include "game/vehicles/physics/wheels/Wheel.h"
#include "game/world/props/PhysicalObstacle.h"

namespace Lotmark {

using namespace engine;

namespace {

// How far the solid parts of a body reach from its object in a direction.
float ReachOf(const SceneObject& car, const Vector3& direction) {
    const Vector3 origin = car.Transform().Position();
    float reach = 0;
    // The point of a collider nearest to a place 100 m off is about its furthest in that
    // direction. Triggers and parts of other bodies are left out. The direction must have length
    // 1.
    for (const Handle<Collider>& collider : car.GetAllBelow<Collider>()) {
        if (collider->IsTrigger() || collider->Body() != car.Get<RigidBody>()) continue;
        reach = std::max(reach, Dot(collider->ClosestPoint(origin + direction * 100) - origin, direction));
    }
    return reach;
}

// A truck and its trailers stand below one object.
QueryFilter AllBut(const Handle<SceneObject>& car) {
    Handle<CompoundVehicle> vehicle = car->Get<CompoundVehicle>();
    return {.triggers = false, .ignore = vehicle && !vehicle->Trailers().empty() ? car->Parent() : car};
}

} // namespace

CarMeasures::CarMeasures(SceneObject& vehicle) : car(&vehicle) {
    const Transform& transform = vehicle.Transform();
    const Kordyn::Axles& axles = *vehicle.Get<Kordyn::Axles>();
    auto placeOf = [&](const Kordyn::Axle& axle) {
        return transform.ToLocal(axle.wheels.front()->Transform().Position()).z;
    };
    rearAxle = placeOf(axles.rearAxle);
    wheelbase = placeOf(axles.frontAxle) - rearAxle;
    lock = ToRadians(axles.frontAxle.maxSteeringAngle);
    float front = ReachOf(vehicle, transform.Forward());
    float back = ReachOf(vehicle, -transform.Forward());
    // With a reach of 2.5 to the front and 1.9 to the back, the middle is 0.3 ahead of the object;
    // with the axle at -1.3, it is 1.6 ahead of the axle.
    middle = (front - back) / 2 - rearAxle;
    halfSize = {ReachOf(vehicle, transform.Right()), (ReachOf(vehicle, transform.Up()) + 0.5f) / 2,
                (front + back) / 2};
}

GroundPose CarMeasures::Pose() const {
    const RigidBody& body = *car->Get<RigidBody>();
    return GroundPose{body.Position(), YawOf(body.Rotation() * Vector3::Forward())}.After(rearAxle);
}

GroundPose CarMeasures::PoseIn(const GroundPose& bay) const {
    return bay.After(-middle);
}

bool CarMeasures::Fits(GroundPose& pose, float room, float floor) const {
    RayHit ground;
    const QueryFilter groundOnly = {LayerMask::Of({"Chanks"}), false};
    // The ray runs from 2 m above the middle of the body to 3 m below it. Without ground there the
    // pose stays as it was.
    if (!Raycast(pose.After(middle).place + Vector3::Up() * 2, Vector3::Down(), 5, groundOnly, ground))
        return false;
    pose.place.y = ground.point.y;
    Quaternion rotation =
        Quaternion::LookRotation(ProjectOnPlane(pose.Forward(), ground.normal), ground.normal);
    // The box lies along the slope with its underside at `floor` above the ground, so a kerb lower
    // than that does not touch it.
    return !OverlapBox(ground.point + ground.normal * (floor + halfSize.y), halfSize + Vector3{room, 0, room},
                       rotation, AllBut(car));
}

bool CarMeasures::MeetsBody(const GroundPose& pose, float room) const {
    std::array<Handle<Collider>, 8> found;
    // The box reaches from 1 m behind the nose to 1 m ahead of it, and from 0.4 to 1.6 m above the
    // pose.
    int count =
        OverlapBox(pose.After(middle + halfSize.z).place + Vector3::Up(), {halfSize.x + room, 0.6f, 1},
                   Quaternion::AngleAxis(ToDegrees(pose.yaw), Vector3::Up()), AllBut(car), found);
    // What stands in the streets is a body while he is near, but it lets nobody wait. Nor does a ghost.
    static const int ghosts = Layers::Find("Ghost");
    return std::any_of(found.begin(), found.begin() + count, [](const Handle<Collider>& other) {
        return other->Body() && other->Object().Layer() != ghosts && !other->GetAbove<PhysicalObstacle>();
    });
}

} // namespace Lotmark
