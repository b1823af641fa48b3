/*
 * Takes down the pose and motion of an object, works out poses between two samples, and gives them
 * back. Pose and motion return separately, through Place and SetGoing, so an object can be shown
 * at a moment without being set moving.
 */
#include "game/rewind/recorders/BodyRecord.h"

#include "engine/base/Maths.h"
#include "engine/physics/RigidBody.h"
#include "engine/scene/Transform.h"

namespace Lotmark {

using namespace engine;

BodyRecord BodyRecord::Of(const Transform& object, const RigidBody* body) {
    return {object.Position(), object.Rotation(), body ? body->Velocity() : Vector3(),
            body ? body->AngularVelocity() : Vector3()};
}

BodyRecord BodyRecord::Towards(const BodyRecord& next, float progress, float seconds) const {
    constexpr float longestStride = 25; // metres between two samples; further, it was put elsewhere
    // At 10 metres a second, 0.1 seconds add 1 metre. Blending over a leap of 30 metres would draw
    // the object through places where it never was.
    if (progress == 0 || Distance(position, next.position) > longestStride)
        return {position + velocity * seconds, rotation, velocity, angularVelocity};
    return {Lerp(position, next.position, progress), Lerp(rotation, next.rotation, progress), velocity,
            angularVelocity};
}

void BodyRecord::Place(Transform& object, RigidBody* body) const {
    if (!body) return object.SetPose(position, rotation);
    body->SetPosition(position);
    body->SetRotation(rotation);
}

void BodyRecord::SetGoing(RigidBody& body) const {
    body.SetVelocity(velocity);
    body.SetAngularVelocity(angularVelocity);
}

} // namespace Lotmark
