#pragma once

#include "engine/base/Vector3.h"
#include "engine/scene/Component.h"

namespace engine {
class ParticleSystem;
}

namespace Nembrio::Audio {
class ICoreAudioSource;
}

namespace Lotmark {

// A hedge: it rustles and sheds leaves while the player's car pushes through. All hedges share one sound.
class PlayParticleOnCollision final : public engine::Component {
    DESCRIBED(PlayParticleOnCollision)

public:
    engine::Handle<engine::ParticleSystem> particle; // without one, the first below
    bool moveParticlesToCollision = false;
    engine::Vector3 moveOffset;
    std::string audioToPlay;
    float minSpeedToTrigger = 3; // metres per second

    static bool IsSoundPlaying();

    void OnStarted() override;
    void OnContactEnter(const engine::Contact& contact) override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override { OnTriggerStay(other); }
    void OnTriggerStay(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider>) override { Calm(); }
    void OnDisabled() override { Calm(); }

private:
    void Shed(const engine::Vector3& place);
    void Rustle(bool loops);
    void Calm();

    static engine::Ref<Nembrio::Audio::ICoreAudioSource> audioSource;
    bool isPlaying = false;
};

} // namespace Lotmark
