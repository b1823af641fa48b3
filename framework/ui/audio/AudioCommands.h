#pragma once

#include "framework/core/events/EventParameterComponent.h"

namespace Nembrio::Audio {

// Names a sound for AudioCommands::Play.
class SoundParameter : public Events::EventParameterComponent {
    DESCRIBED(SoundParameter)

public:
    std::string soundKey;
};

// Sounds for the events of controls:
// <call class="Nembrio.Audio.AudioCommands" method="PlayPredefinedButtonSound"/>
class AudioCommands : public engine::Described {
    DESCRIBED(AudioCommands)

public:
    static void Play(engine::Handle<SoundParameter> soundParameter);
    static void PlayPredefinedButtonSound();
};

} // namespace Nembrio::Audio
