/*
 * Places the children of one object half a unit before a camera on creation, and destroys another
 * component's object when that starts. An object without children logs an error and stays.
 */
#include "game/common/spare/MaterialLoader.h"

#include "engine/render/Camera.h"
#include "engine/scene/SceneObject.h"
#include "framework/core/logging/Log.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MaterialLoader) {
    c.Base<Component>();
}

DESCRIBE(MaterialLoaderCameraView) {
    c.Base<Component>().FIELD(cam);
}

void MaterialLoader::OnStarted() {
    if (Object().Children().empty())
        return Nembrio::Log::Error("[MaterialLoader] Are you missing set materials?");
    Object().Destroy();
}

void MaterialLoaderCameraView::OnCreated() {
    if (!cam) return Nembrio::Log::Error("[MaterialLoader] Cannot seting up cam");
    const engine::Transform& eye = cam->Transform();
    for (const Ref<SceneObject>& quad : Object().Children()) {
        quad->Transform().SetPosition(eye.Position() + eye.Forward() * 0.5f);
        quad->Transform().LookAt(eye.Position());
        // LookAt sets the whole rotation, so this turn has to come after it.
        quad->Transform().Turn({-90, 0, 180});
    }
}

} // namespace Lotmark
