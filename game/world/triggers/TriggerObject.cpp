#include "game/world/triggers/TriggerObject.h"

#include "engine/physics/Collider.h"
#include "game/common/util/Util.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(TriggerObject) {
    c.Base<Component>().FIELD(playerTag);
}

void TriggerObject::OnTriggerEnter(Handle<Collider> other) {
    if (activeCollider || !isCurrentPlayerVehicle(*other)) return;
    TriggerEnter.Raise(other);
    activeCollider = other;
}

void TriggerObject::OnTriggerExit(Handle<Collider> other) {
    if (!activeCollider || activeCollider != other) return;
    TriggerExit.Raise(other);
    activeCollider = nullptr;
}

bool TriggerObject::isCurrentPlayerVehicle(const Collider& collider) const {
    return Util::RootOf(collider.Object()).Tag() == playerTag;
}

} // namespace Lotmark
