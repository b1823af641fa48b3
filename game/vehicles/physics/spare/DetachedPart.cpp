/*
 * Takes a part out of the physics once its body has fallen asleep; nothing here switches its
 * collisions back on.
 */
#include "game/vehicles/physics/spare/DetachedPart.h"

#include "engine/physics/Collider.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(DetachedPart) {
    c.Base<Component>().METHOD(Pause);
}

void DetachedPart::Pause(bool isPaused) {
    body->SetKinematic(isPaused);
    if (isPaused)
        body->Sleep();
    else
        body->Wake();
}

void DetachedPart::OnFrame() {
    // Pausing puts the body to sleep too, but also makes it kinematic, which keeps it from being
    // retired here.
    if (!body->HasCollisions() || body->IsKinematic() || !body->IsAsleep()) return;
    body->SetCollisions(false);
    body->SetUsesGravity(false);
    if (Handle<Collider> collider = Get<Collider>()) collider->SetEnabled(false);
}

} // namespace Kordyn
