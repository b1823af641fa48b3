/*
 * Passes physics contacts and triggers on as vehicle events, and freezes or frees the body. The
 * engine's callback filters, then calls a virtual handler, which raises the event; a subclass can
 * act in between, as Car does to end cruise control.
 */
#include "game/vehicles/entities/Vehicle.h"

#include "engine/physics/Contact.h"
#include "game/common/util/Util.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(Vehicle) {
    c.Base<Component>().FIELD(vehicleBounds);
}

void Vehicle::OnCreated() {
    ignoreCollisionLayer = Layers::Find("IgnoreVehicleCollisions");
    body = Get<RigidBody>();
    pivot = {0, Transform().LocalPosition().y, 0};
}

void Vehicle::CalculateBounds() {
    vehicleBounds = Util::CalculateObjectBounds(Object());
}

// Locks are not counted: one UnlockPhysics undoes several.
void Vehicle::LockPhysics() {
    if (!body) return;
    body->SetKinematic(true);
    body->SetCollisions(false);
}

void Vehicle::UnlockPhysics() {
    if (!body) return;
    body->SetKinematic(false);
    body->SetCollisions(true);
}

void Vehicle::OnContactEnter(const Contact& contact) {
    // A contact without an object counts as a collision; only those with an object on the ignored
    // layer are dropped.
    if (!contact.object || contact.object->Layer() != ignoreCollisionLayer) OnVehicleCollision(contact);
}

void Vehicle::OnTriggerEnter(Handle<Collider> other) {
    if (other) OnVehicleTriggerEnter(this, &other->Object());
}

void Vehicle::OnTriggerExit(Handle<Collider> other) {
    if (other) OnVehicleTriggerExit(this, &other->Object());
}

void Vehicle::OnVehicleCollision(const Contact& contact) {
    VehicleCollision.Raise(contact);
}

void Vehicle::OnVehicleTriggerEnter(Handle<Vehicle> vehicle, Handle<SceneObject> trigger) {
    VehicleTriggerEnter.Raise(vehicle, trigger);
}

void Vehicle::OnVehicleTriggerExit(Handle<Vehicle> vehicle, Handle<SceneObject> trigger) {
    VehicleTriggerExit.Raise(vehicle, trigger);
}

} // namespace Lotmark
