/*
 * Turns the animator and the physics of the bones against each other, so that only one of them
 * moves the body.
 */
#include "game/world/pedestrians/agents/Ragdoll.h"

#include "engine/animation/Animator.h"
#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"

namespace Lotmark {

using namespace engine;

void SetRagdoll(SceneObject& person, const Handle<SceneObject>& hips, bool isFalling) {
    if (Handle<Animator> animator = person.GetBelow<Animator>(true)) animator->SetEnabled(!isFalling);
    // Colliders under the hips are on while he falls, the others while he walks. Without hips, all
    // count as the others.
    for (const Handle<Collider>& collider : person.GetAllBelow<Collider>(true))
        collider->SetEnabled(isFalling == (hips && collider->Object().IsBelow(*hips)));
    if (!hips) return;
    for (const Handle<RigidBody>& body : hips->GetAllBelow<RigidBody>(true)) body->SetKinematic(!isFalling);
    hips->SetActive(isFalling);
}

} // namespace Lotmark
