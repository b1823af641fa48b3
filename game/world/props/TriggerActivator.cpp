#include "game/world/props/TriggerActivator.h"

#include "engine/physics/Collider.h"
#include "engine/scene/SceneObject.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TriggerActivator) {
    c.Base<Component>().FIELD(playerTag).FIELD(onEnter).FIELD(onExit);
}

void TriggerActivator::OnTriggerEnter(Handle<Collider> other) {
    if (!other || other->Object().Tag() != playerTag) return;
    Forget(other);
    collidersInside.push_back(other);
    if (collidersInside.size() == 1) onEnter.Run();
}

void TriggerActivator::OnTriggerExit(Handle<Collider> other) {
    if (std::ranges::count(collidersInside, other) == 0) return;
    Forget(other);
    if (collidersInside.empty()) onExit.Run();
}

// Also those of a car that was destroyed in here: they never leave.
void TriggerActivator::Forget(const Handle<Collider>& left) {
    std::erase_if(collidersInside, [&](const Handle<Collider>& inside) {
        return !inside || !inside->IsActive() || inside == left;
    });
}

} // namespace Lotmark
