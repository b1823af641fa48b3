/*
 * Keeps a list of the colliders inside and makes its calls when that list goes from empty to
 * filled and back.
 */
#include "game/world/props/TriggerActivator.h"

#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TriggerActivator) {
    c.Base<Component>().FIELD(playerTag).FIELD(onEnter).FIELD(onExit);
}

void TriggerActivator::OnTriggerEnter(Handle<Collider> other) {
    if (!other || (!playerTag.empty() && other->Object().Tag() != playerTag)) return;
    // Removes an earlier entry for the same collider, so that none is counted twice.
    Forget(other);
    collidersInside.push_back(other);
    if (collidersInside.size() > 1) return;
    onEnter.Run();
    // After a quick exit and return the old watch may still be waiting out its second.
    StopRoutines();
    Start(MissTheVanished());
}

void TriggerActivator::OnTriggerExit(Handle<Collider> other) {
    if (collidersInside.empty()) return;
    Forget(other);
    if (collidersInside.empty()) onExit.Run();
}

// No exit is told for a car that was taken away in here.
Routine TriggerActivator::MissTheVanished() {
    while (!collidersInside.empty()) {
        co_await Seconds(1);
        // Null matches no live collider, so only vanished or inactive ones are dropped; if none
        // remain, onExit runs.
        OnTriggerExit(nullptr);
    }
}

void TriggerActivator::Forget(const Handle<Collider>& left) {
    std::erase_if(collidersInside, [&](const Handle<Collider>& inside) {
        return !inside || !inside->IsActive() || inside == left;
    });
}

} // namespace Lotmark
