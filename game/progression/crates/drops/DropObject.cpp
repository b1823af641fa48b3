/*
 * Shifts a falling crate's mark on the map at random, and on the first contact turns the crate
 * from a moving body into a fixed one with an active trigger.
 */
#include "game/progression/crates/drops/DropObject.h"

#include "engine/base/Random.h"
#include "engine/physics/BoxCollider.h"
#include "engine/physics/RigidBody.h"
#include "game/progression/crates/drops/DropLootCrates.h"
#include "game/world/triggers/TriggerObject.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DropObject) {
    c.Base<Component>().FIELD(trigger).FIELD(navigationPoint).FIELD(parachute);
}

void DropObject::OnCreated() {
    if (!navigationPoint) return;
    float most = DropLootCrates::Config()->maxNavigationCircleOffset;
    Random& random = Random::Shared();
    // With an offset of 5, x and z each lie between -5 and 5, so the mark is at most about 7.1
    // metres off, at a corner of that square.
    navigationPoint->Transform().SetLocalPosition({random.Range(-most, most), 0, random.Range(-most, most)});
}

void DropObject::OnContactEnter(const Contact&) {
    if (std::exchange(isDropped, true)) return;
    // A kinematic body no longer falls, which matters because the solid boxes that held it up are
    // switched off next.
    Get<RigidBody>()->SetKinematic(true);
    for (const Handle<BoxCollider>& box : Object().GetAllBelow<BoxCollider>()) {
        if (!box->IsTrigger()) box->SetEnabled(false);
    }
    if (parachute) parachute->SetActive(false);
    trigger->Object().SetActive(true);
}

} // namespace Lotmark
