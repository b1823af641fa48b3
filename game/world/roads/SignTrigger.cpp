/*
 * Turns the collider events of the player's compound vehicle into one entry and one exit for a
 * sign's volume, and hands these on to the sign.
 */
#include "game/world/roads/SignTrigger.h"

#include "engine/physics/Collider.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/traffic/BaseTrafficManager.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(SignTrigger) {
    c.Base<Component>();
}
DESCRIBE(SignStartLineTrigger) {
    c.Base<SignTrigger>();
}
DESCRIBE(SignEndLineTrigger) {
    c.Base<SignTrigger>();
}

void SignTrigger::OnTriggerEnter(Handle<Collider> other) {
    Handle<Lotmark::CompoundVehicle> player = BaseTrafficManager::PlayersVehicle();
    if (!player || other->IsTrigger() ||
        std::ranges::count(player->vehicles, other->GetAbove<Lotmark::Vehicle>()) == 0)
        return;
    // Handles that have gone null would keep the size above one, and the next entry would be
    // missed.
    std::erase(inside, nullptr);
    inside.push_back(other);
    if (inside.size() == 1) OnEnter();
}

void SignTrigger::OnTriggerExit(Handle<Collider> other) {
    std::size_t gone =
        std::erase_if(inside, [&](const Handle<Collider>& part) { return !part || part == other; });
    // Needs something removed by this very call, so that a foreign collider leaving an empty
    // volume reports no exit.
    if (gone > 0 && inside.empty()) OnExit();
}

void SignStartLineTrigger::OnEnter() {
    // OnTriggerEnter has already made sure that there is a player's vehicle.
    if (BaseTrafficManager::PlayersVehicle()->HasDrivenInto(Object())) sign->OnStartLineEnter();
}

} // namespace TrafficSystem
