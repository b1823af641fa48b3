#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/ui/audio/DynamicAudioListener.h"

namespace Nembrio::Audio {

// Owns the object that carries the listener, and makes a new one when that went down with its target.
class DynamicAudioListenerService final : public CoreService, public DynamicAudioListener {
    DESCRIBED(DynamicAudioListenerService)

public:
    void Reset() override;
    void BindToObject(engine::Handle<engine::SceneObject> target, bool resetTransform = true) override;

protected:
    void Initialize() override;
    void Deinitialize() override;

private:
    void EnsureListener();

    engine::Handle<engine::SceneObject> pivRel;
};

} // namespace Nembrio::Audio
