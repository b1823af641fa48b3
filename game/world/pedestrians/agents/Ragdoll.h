#pragma once

#include "engine/scene/SceneObject.h"

namespace Lotmark {

// Switches a person between walking, with his animator and the colliders outside of `hips`, and falling, with
// the bodies and colliders of his bones.
void SetRagdoll(engine::SceneObject& person, const engine::Handle<engine::SceneObject>& hips, bool isFalling);

} // namespace Lotmark
