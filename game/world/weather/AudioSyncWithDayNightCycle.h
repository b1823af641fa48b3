#pragma once

#include "engine/scene/Component.h"

namespace engine {
class AudioSource;
}

namespace Lotmark::Weather {

// Lets the sound beside it play in the morning, or else from noon to sunrise.
class AudioSyncWithDayNightCycle final : public engine::Component {
    DESCRIBED(AudioSyncWithDayNightCycle)

public:
    bool playOnNight = false;
    float muteSpeed = 3; // volume per second

    void OnCreated() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void FollowTimeOfDay();
    engine::Routine FadeTo(float volume);

    engine::Handle<engine::AudioSource> audioSource;
    float baseVolume = 1;
};

} // namespace Lotmark::Weather
