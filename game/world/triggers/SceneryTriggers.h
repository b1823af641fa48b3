#pragma once

#include "game/world/triggers/TriggerVisitors.h"

namespace engine {
class AudioClip;
class ClipPlayer;
class ParticleSystem;
} // namespace engine
namespace Nembrio::Effects {
class Effect;
}

// Things beside the road that answer a passing car.

namespace Lotmark {

class TriggerObject;

// A text that fades in while the player is in a trigger. The effect stands beside the label below it.
class TextTrigger final : public engine::Component {
    DESCRIBED(TextTrigger)

public:
    engine::Handle<TriggerObject> trigger;

    void OnStarted() override;

private:
    void FadeIn(engine::Handle<engine::Collider> visitor);
    void FadeOut(engine::Handle<engine::Collider> visitor);

    engine::Handle<Nembrio::Effects::Effect> fontAnimation;
};

// Sets off fireworks each time a car comes into its empty zone. It plays the AudioSource of its object.
class FireworksTrigger final : public engine::Component {
    DESCRIBED(FireworksTrigger)

public:
    engine::Handle<engine::ParticleSystem> fireworksAnim1, fireworksAnim2;
    // One by chance, but never the last of several.
    std::vector<engine::Ref<engine::AudioClip>> fireworksSounds;

    void OnCreated() override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override { inZone.Leave(*this, other); }

private:
    void PutOut();
    void Bang();

    TriggerVisitors inZone;
};

// Lowers a crane's load while something passes under it.
class BridgeTrigger final : public engine::Component {
    DESCRIBED(BridgeTrigger)

public:
    void OnStarted() override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

private:
    engine::Handle<engine::ClipPlayer> craneAnim; // with the clips "idle", "down" and "up"
};

} // namespace Lotmark
