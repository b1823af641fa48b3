#pragma once

#include "game/world/triggers/TriggerVisitors.h"

namespace engine {
class AudioSource;
}
namespace Nembrio::Audio {
class ICoreAudioSource;
}

namespace Lotmark {

// A bollard that sinks for a car which has stopped in its trigger, and rises behind it.
class EntryBollardAnimator final : public engine::Component {
    DESCRIBED(EntryBollardAnimator)

public:
    enum class BollardStartingSetting : std::int32_t { open = 0, closed = 2 };
    // The end at which it stays once it is there.
    enum class AnimationStopSetting : std::int32_t { open = 0, closed = 2, unrestricted = 9 };
    enum class BollardAnimState : std::int32_t { isOpen, isOpening, isClosed, isClosing, isStopped };

    float speedMultiplier = 0.2f; // share of its way per second
    engine::Handle<engine::SceneObject> bollardObject;
    BollardStartingSetting stateOnStart = BollardStartingSetting::closed;
    AnimationStopSetting animationStopState = AnimationStopSetting::unrestricted;
    float stopVelocity = 0.15f; // m/s along each axis
    bool swapEnterExitBehaviour = false;
    float closePosition = 0, openPosition = -0.866f; // local heights
    engine::Handle<engine::AudioSource> sound;       // may be none; it is made to sound from its place

    std::string audioToPlay; // all bollards share one source
    float volume = 0;
    float openPitch = 1, closePitch = 0.8f;
    float fadeOutLenght = 0; // seconds

    // What a rewind has to bring back.
    struct Pose {
        BollardAnimState state = BollardAnimState::isClosed;
        bool hasCarStood = false; // during this opening
        float height = 0;
    };
    Pose Present() const;
    void Show(const Pose& pose);

    BollardAnimState State() const { return bollState; }
    static bool IsSoundPlaying();
    void UpdateSoundVolume();

    void OnStarted() override;
    void OnLateFrame() override;
    void OnTriggerEnter(engine::Handle<engine::Collider> other) override;
    void OnTriggerExit(engine::Handle<engine::Collider> other) override;

private:
    void Restart();
    void RequestOpening();
    void RequestClosing();
    bool MoveTowards(float goal, float pitch); // whether it is there
    void Halt(BollardAnimState state);
    void Hum(float pitch);
    bool IsCarStopped() const;

    static engine::Ref<Nembrio::Audio::ICoreAudioSource> audioSource;

    BollardAnimState bollState = BollardAnimState::isClosed;
    bool firstCheck = false; // see Pose::hasCarStood
    TriggerVisitors collidersInside;
};

} // namespace Lotmark
