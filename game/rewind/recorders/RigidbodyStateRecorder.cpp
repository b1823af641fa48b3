/*
 * Takes a loose thing back along its samples and lets it move on from there. For the rewind its
 * body is made kinematic, so that physics does not pull against the places it is given. `shown`
 * holds the moment on display and is empty outside a rewind, or when something else carries the
 * thing.
 */
#include "game/rewind/recorders/RigidbodyStateRecorder.h"

#include "engine/physics/RigidBody.h"
#include "engine/scene/Scene.h"
#include "engine/scene/Transform.h"
#include "game/world/props/PhysicalObstacle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(RigidbodyStateRecorder) {
    c.Base<IntervalRecorder>();
}

void RigidbodyStateRecorder::SetRecordValue(RigidbodyStateRecord& record) {
    Handle<RigidBody> body = Get<RigidBody>();
    record.body = BodyRecord::Of(Transform(), body.Get());
    record.isLoose = body && !body->IsKinematic();
}

void RigidbodyStateRecorder::StartRewind(float time) {
    bool isCarried = Object().Parent() && Object().Parent()->GetAbove<RigidBody>();
    if (isCarried) return; // it goes back with what carries it
    IntervalFrameRecorder::StartRewind(time);
    shown = Records().Newest();
    if (Handle<RigidBody> body = Get<RigidBody>()) body->SetKinematic(true);
}

void RigidbodyStateRecorder::SetObjectState(const Sampled<RigidbodyStateRecord>& moment) {
    if (!shown) return;
    const auto& [record, next, progress, seconds] = moment;
    shown->body = record.body.Towards(next.body, progress, seconds);
    // Hit between samples at 2.0 s and 2.1 s, a cone counts as loose at 2.05 s, since the blend
    // has already moved it.
    shown->isLoose = record.isLoose || (progress > 0 && next.isLoose);
    bool isThere =
        shown->body.position == Transform().Position() && shown->body.rotation == Transform().Rotation();
    if (!isThere) shown->body.Place(Transform(), Get<RigidBody>().Get());
}

void RigidbodyStateRecorder::StopRewind(float time) {
    IntervalFrameRecorder::StopRewind(time);
    std::optional<RigidbodyStateRecord> then = std::exchange(shown, std::nullopt);
    // What was not loose at that moment keeps the kinematic body that StartRewind gave it.
    if (!then || !then->isLoose) return;
    // An obstacle that has come to rest since then has given its body up.
    if (Handle<PhysicalObstacle> obstacle = Get<PhysicalObstacle>(); obstacle && obstacle->IsActive()) {
        obstacle->Init();
        obstacle->TurnPhysics(true, false);
        obstacle->TurnPhysics(false, false); // until it lies still again
    }
    Handle<RigidBody> body = Get<RigidBody>();
    if (!body) return;
    // It must be free before SetGoing, as a kinematic body does not take a speed.
    body->SetKinematic(false);
    then->body.SetGoing(*body);
}

} // namespace Lotmark
