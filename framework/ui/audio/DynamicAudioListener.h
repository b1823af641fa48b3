#pragma once

#include "framework/core/services/ICoreService.h"

namespace engine {
class SceneObject;
}

namespace Nembrio::Audio {

// The one place from which sounds in the world are heard: `Core::GetService<DynamicAudioListener>()`.
class DynamicAudioListener : public virtual ICoreService {
public:
    // Back to the origin, in the framework's own scene. It also goes there when its target is destroyed.
    virtual void Reset() = 0;
    // Makes the listener a child of the target: right on it, or with the local pose that it had before.
    virtual void BindToObject(engine::Handle<engine::SceneObject> target, bool resetTransform = true) = 0;
};

} // namespace Nembrio::Audio
