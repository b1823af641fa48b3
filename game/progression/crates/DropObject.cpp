/*
 * Ends a fall at the first contact: the body turns kinematic, its solid boxes are disabled, and
 * the trigger's object becomes active.
 */
#include "game/progression/crates/DropObject.h"

#include "engine/physics/BoxCollider.h"
#include "engine/physics/RigidBody.h"
#include "game/world/triggers/TriggerObject.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DropObject) {
    c.Base<Component>().FIELD(trigger);
}

void DropObject::OnContactEnter(const Contact&) {
    // Sets the flag and reads its old value, so later contacts change nothing.
    if (std::exchange(isDropped, true)) return;
    Get<RigidBody>()->SetKinematic(true);
    for (const Handle<BoxCollider>& box : Object().GetAllBelow<BoxCollider>()) {
        if (!box->IsTrigger()) box->SetEnabled(false);
    }
    trigger->Object().SetActive(true);
}

} // namespace Lotmark
