/*
 * Reduces the comings and goings of vehicle colliders to one entered and one exited call per
 * occupation. The list of colliders tells when the last has left, while isOccupied decides whether
 * a hook is still due.
 */
#include "game/world/triggers/VehicleActionTrigger.h"

#include "engine/physics/Collider.h"
#include "game/common/GameplayEvents.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(VehicleActionTrigger) {
    c.Base<Component>();
}

bool IsOnVehicleLayer(const Collider& collider) {
    return collider.Object().Layer() == Layers::Find("Vehicle");
}

void VehicleActionTrigger::OnCreated() {
    GameplayEvents::GameRestart.Add(this, &VehicleActionTrigger::Restart);
    GameplayEvents::VehicleDestroyed.Add(this, &VehicleActionTrigger::Empty);
}

void VehicleActionTrigger::OnTriggerEnter(Handle<Collider> other) {
    if (!IsOnVehicleLayer(*other)) return;
    inside.Enter(*this, other);
    // The result of Enter is not used: it can be true again during an occupation, when a collider
    // was switched off and on.
    if (!std::exchange(isOccupied, true)) VehicleEnteredTrigger();
}

void VehicleActionTrigger::OnTriggerExit(Handle<Collider> other) {
    if (inside.Leave(*this, other)) Empty();
}

void VehicleActionTrigger::Empty() {
    inside.Clear();
    if (std::exchange(isOccupied, false)) VehicleExitedTrigger();
}

void VehicleActionTrigger::Restart() {
    // With list and flag cleared, exits that arrive later tell nothing.
    inside.Clear();
    if (std::exchange(isOccupied, false)) ResetTriggerState();
}

} // namespace Lotmark
