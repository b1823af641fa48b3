/*
 * Switches the active scene's fog off just before this object's camera draws and restores it right
 * after, so that other cameras keep theirs. Without a camera it does nothing.
 */
#include "pluginmanager/spare/DisableFogPerCamera.h"

#include "engine/render/Camera.h"
#include "engine/render/SceneLook.h"

namespace PM {

using namespace engine;

DESCRIBE(DisableFogPerCamera) {
    c.Base<Component>();
}

void DisableFogPerCamera::OnEnabled() {
    Handle<Camera> camera = Get<Camera>();
    if (!camera) return;
    camera->beforeDrawing.Add(this, &DisableFogPerCamera::TakeFog);
    camera->afterDrawing.Add(this, &DisableFogPerCamera::GiveFogBack);
}

void DisableFogPerCamera::OnDisabled() {
    Handle<Camera> camera = Get<Camera>();
    if (!camera) return;
    camera->beforeDrawing.Remove(this, &DisableFogPerCamera::TakeFog);
    camera->afterDrawing.Remove(this, &DisableFogPerCamera::GiveFogBack);
}

void DisableFogPerCamera::TakeFog(Camera&) {
    // The old state is remembered, as a scene without fog must not gain it in GiveFogBack.
    revertFogState = std::exchange(SceneLook::Active().hasFog, false);
}

void DisableFogPerCamera::GiveFogBack(Camera&) {
    SceneLook::Active().hasFog = revertFogState;
}

} // namespace PM
