/*
 * Raises one event with the route's id when a collider on the Vehicle layer enters, then stays
 * silent until ResetObjectState.
 */
#include "game/world/roads/TrafficGroupTrigger.h"

#include "engine/physics/Collider.h"
#include "engine/scene/Layers.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(TrafficGroupTrigger) {
    c.Base<Component>().FIELD(trafficGroupID);
}

void TrafficGroupTrigger::OnTriggerEnter(Handle<Collider> other) {
    // The layer test comes first, so other objects that enter do not use up the one shot.
    if (other->Object().Layer() != Layers::Find("Vehicle") || std::exchange(wasVisited, true)) return;
    Fired.Raise(trafficGroupID);
}

} // namespace TrafficSystem
