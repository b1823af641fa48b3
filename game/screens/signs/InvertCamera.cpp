/*
 * Follows the shared InvertCamera setting while enabled, and applies its present value at once
 * instead of waiting for a change.
 */
#include "game/screens/signs/InvertCamera.h"

#include "engine/audio/AudioListener.h"
#include "engine/render/Camera.h"
#include "game/common/properties/SharedProperties.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(InvertCamera) {
    c.Base<Component>().FIELD(scaleVector);
}

void InvertCamera::OnEnabled() {
    auto setting = SharedProperties::InvertCamera();
    following = setting->ValueChanged.Add({this, &InvertCamera::Invert});
    Invert(setting->Value());
}

void InvertCamera::Invert(const bool& value) {
    Handle<Camera> camera = Get<Camera>();
    if (!camera) return;
    camera->SetProjectionFactor(value ? Matrix4::Scale(scaleVector) : Matrix4::Identity());
    // Mirroring one axis reverses the winding of triangles, so without this the front faces would
    // be culled.
    camera->invertsCulling = value;
    AudioListener::SetMirrored(value);
}

void InvertCamera::OnDisabled() {
    following.End();
    // The listener's mirroring is not tied to this object, so it has to be undone here.
    AudioListener::SetMirrored(false);
}

} // namespace Lotmark
