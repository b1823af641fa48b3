/*
 * Counts the calls a Witness gets and keeps the details the tests ask for.
 */
#include "tests/engine/physics/PhysicsTest.h"

namespace engine {

DESCRIBE(Witness) {
    c.Name("Witness").Base<Component>();
}

void Witness::OnContactEnter(const Contact& contact) {
    // Later contacts are counted but must not overwrite the speed and impulse of the first.
    if (contactEnters++ > 0) return;
    impactSpeed = contact.relativeVelocity.Length();
    impulse = contact.impulse.Length();
}

void Witness::OnContactExit(const Contact& contact) {
    ++contactExits;
    // True when the other side no longer exists at the exit.
    lostOther = !contact.object && !contact.body;
}

void Witness::OnTriggerEnter(Handle<Collider>) {
    ++triggerEnters;
    if (onEnter) onEnter();
}

void Witness::OnTriggerExit(Handle<Collider>) {
    ++triggerExits;
    if (onExit) onExit();
}

} // namespace engine
