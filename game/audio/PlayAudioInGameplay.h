#pragma once

#include "engine/scene/Component.h"

namespace engine {
class AudioSource;
}
namespace Nembrio::Audio {
enum class SoundType;
}
namespace Nembrio::States {
class State;
}

namespace Lotmark {

class FollowCarTransform;

// Plays the engine's sources below its object while the player drives, as loud as the settings want effects.
class PlayAudioInGameplay final : public engine::Component {
    DESCRIBED(PlayAudioInGameplay)

public:
    engine::Handle<FollowCarTransform> followCarTransform; // if set, it waits until that has the car

    void PlayAudios();
    void TryPlayAudios(); // in the gameplay state only
    void StopAudios();

    void OnCreated() override;

private:
    struct Audio {
        engine::Handle<engine::AudioSource> source;
        float initialVolume;
    };

    void OnStateChanged(engine::Ref<Nembrio::States::State> previous,
                        engine::Ref<Nembrio::States::State> state);
    void OnMutedAudioType(Nembrio::Audio::SoundType type, bool muted);
    bool IsGameplay(const engine::Ref<Nembrio::States::State>& state) const;
    bool IsListenerAttached() const;
    void PlayOnceHeard();

    std::vector<Audio> audios;
    std::string gameplayStateName;
    bool shouldBeStopped = false;
    engine::Subscription waitingForCar;
};

} // namespace Lotmark
