/*
 * Finds the named object in the vehicle's model at creation and hangs its own object below it, or
 * takes its place as parent.
 */
#include "game/vehicles/effects/ModelMount.h"

#include "engine/physics/RigidBody.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ModelMount) {
    c.Base<Component>().Order(Hook::Created, -5).FIELD(place).FIELD(carries); // before those that note a pose
}

void ModelMount::OnCreated() {
    Handle<SceneObject> model = GetAbove<RigidBody>()->Object().Child("Model");
    Handle<SceneObject> found = model ? model->FindBelow(place) : nullptr;
    if (!found) return Object().SetActive(false);
    Object().SetLayer(found->Layer(), true);
    Object().SetParent(found, false);
    if (!carries) return;
    // It has to move up beside the found object first, as neither can be below the other at once.
    Object().SetParent(found->Parent(), true);
    found->SetParent(&Object(), true);
    found->SetActive(true);
}

} // namespace Lotmark
