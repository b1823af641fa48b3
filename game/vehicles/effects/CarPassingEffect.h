#pragma once

#include "engine/physics/RigidBody.h"

namespace engine {
class AudioSource;
class BoxCollider;
} // namespace engine

namespace Kordyn {

// Plays the audio source on its object when the player's car rushes past something that enters the trigger
// box there.
class CarPassingEffect final : public engine::Component {
    DESCRIBED(CarPassingEffect)

public:
    engine::LayerMask layerMaskObjects; // of what is heard
    float speedThreshold = 100;         // km/h between the two for full loudness
    float volumeMultiplier = 0.5f;
    float pitchMultiplier = 0.5f; // for each unit of volume

    engine::Handle<engine::AudioSource> Source() const;

    void OnStarted() override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;

private:
    float SpeedFactor(const engine::Handle<engine::RigidBody>& other) const;

    engine::Handle<engine::RigidBody> playerBody; // none on the cars of others
    engine::Handle<engine::RigidBody> lastBody;
    engine::Handle<engine::BoxCollider> box;
};

} // namespace Kordyn
