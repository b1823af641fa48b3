/*
 * Copies the velocity of the body on the same object into a field in each frame; the object must
 * have a body.
 */
#include "game/vehicles/physics/spare/ExposeRigidbodyVelocity.h"

#include "engine/physics/RigidBody.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(ExposeRigidbodyVelocity) {
    c.Base<Component>().FIELD(velo);
}

void ExposeRigidbodyVelocity::OnFrame() {
    velo = Get<RigidBody>()->Velocity();
}

} // namespace Kordyn
