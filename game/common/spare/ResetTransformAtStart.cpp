/*
 * Resets its object's pose and scale in the world once at the start, then hangs it back under its
 * parent.
 */
#include "game/common/spare/ResetTransformAtStart.h"

#include "engine/scene/Transform.h"

namespace Lotmark::Utilities {

using namespace engine;

DESCRIBE(ResetTransformAtStart) {
    c.Base<Component>();
}

void ResetTransformAtStart::OnStarted() {
    Handle<SceneObject> parent = Object().Parent();
    // Without a parent, the local scale is the scale in the world.
    Object().SetParent(nullptr);
    Transform().SetPose({}, {});
    Transform().SetLocalScale({1, 1, 1});
    Object().SetParent(parent);
}

} // namespace Lotmark::Utilities
