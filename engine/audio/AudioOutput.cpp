/*
 * Passes each call on to the one AudioMixer, so that callers need not know the mixer.
 */
#include "engine/audio/AudioOutput.h"

#include "engine/audio/AudioMixer.h"

namespace engine {

void AudioOutput::Use(Kind kind) {
    AudioMixer::Get().Use(kind);
}

bool AudioOutput::HasCard() {
    return AudioMixer::Get().HasCard();
}

std::vector<float> AudioOutput::TakeCaptured() {
    return AudioMixer::Get().TakeCaptured();
}

} // namespace engine
