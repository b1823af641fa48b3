#pragma once

#include "engine/scene/Component.h"

namespace Lotmark {

// Switches the flashing lights of an emergency vehicle. It stands on the object of the sound controller.
class SirenLights : public engine::Component {
    DESCRIBED(SirenLights)

public:
    engine::Handle<engine::SceneObject> sirenLights; // active while they flash

    void Play();
    void Stop();
    bool IsPlaying() const;

    void OnCreated() override;
};

} // namespace Lotmark
