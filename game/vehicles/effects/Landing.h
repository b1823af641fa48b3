#pragma once

#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
class RigidBody;
} // namespace engine

namespace Kordyn {
class Axles;
}

namespace Nembrio::Audio {
class ICoreAudioSource;
}

namespace Lotmark {

// Lets one hear, see and feel how the car on its object comes down after a jump.
class Landing final : public engine::Component {
    DESCRIBED(Landing)

public:
    std::string soundKey; // of the audio configuration
    engine::Handle<engine::ParticleSystem> dust;

    void OnStarted() override;
    void OnPhysicsStep() override;

private:
    void Land(float fall);

    engine::Handle<Kordyn::Axles> axles;
    engine::Handle<engine::RigidBody> body;
    engine::Ref<Nembrio::Audio::ICoreAudioSource> sound;
    float secondsInAir = 0;
    float fall = 0; // m/s in the last step without ground
};

} // namespace Lotmark
