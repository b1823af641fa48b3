/*
 * Plays the sound whose key the configuration gives to a role, by passing that key to the audio
 * service.
 */
#include "framework/ui/audio/PredefinedSounds.h"

#include "engine/reflect/Describe.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IAudioService.h"

namespace Nembrio::Audio {

using namespace engine;

DESCRIBE(PredefinedSound) {
    c.FIELD(key);
}
DESCRIBE(PredefinedSounds) {
    c.FIELD(buttonClick);
}

void PredefinedSound::Play() const {
    if (key.empty()) {
        Log::Error("PredefinedSound you're trying to play is undefined in the Audio Config Node.");
        return;
    }
    // The nullptr selects the overload that takes a callback, so this does not call itself.
    Play(nullptr);
}

void PredefinedSound::Play(Delegate<void()> playbackEnded) const {
    Core::Audio()->Play(key, {.playbackEnded = std::move(playbackEnded)});
}

} // namespace Nembrio::Audio
