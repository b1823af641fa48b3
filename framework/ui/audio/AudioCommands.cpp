/*
 * Plays a sound by its key, or the predefined button click, from static methods that are
 * registered by name for control events. Both do nothing while Core has no audio service.
 */
#include "framework/ui/audio/AudioCommands.h"

#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/ui/audio/IPredefinedSounds.h"

namespace Nembrio::Audio {

using namespace engine;

DESCRIBE(SoundParameter) {
    c.Formerly("Nembrio.Audio.AudioParam").Base<Events::EventParameterComponent>();
    c.FIELD(soundKey).Formerly("audioKey");
}
DESCRIBE(AudioCommands) {
    c.METHOD(Play).METHOD(PlayPredefinedButtonSound);
}

void AudioCommands::Play(Handle<SoundParameter> soundParameter) {
    if (Core::Audio()) Core::Audio()->Play(soundParameter->soundKey);
}

void AudioCommands::PlayPredefinedButtonSound() {
    // The service itself gives null while it has no configuration loaded.
    const IPredefinedSounds* sounds = Core::Audio() ? Core::Audio()->PredefinedSounds() : nullptr;
    if (sounds) sounds->ButtonClick().Play();
}

} // namespace Nembrio::Audio
