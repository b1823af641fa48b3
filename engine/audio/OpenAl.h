/*
 * Brings in OpenAL with its extension functions, and fills buffers with float or 16-bit samples.
 */
#pragma once

#include "engine/audio/AudioClip.h"

#define AL_ALEXT_PROTOTYPES
#include <AL/al.h>
#include <AL/alc.h>
#include <AL/alext.h>

namespace engine {

// Any channel count but one is taken as interleaved stereo. OpenAL copies the values, so they may
// go after the call.
inline void FillBuffer(ALuint buffer, std::span<const float> values, const AudioFormat& format) {
    ALenum layout = format.channels == 1 ? AL_FORMAT_MONO_FLOAT32 : AL_FORMAT_STEREO_FLOAT32;
    alBufferData(buffer, layout, values.data(), ALsizei(values.size_bytes()), format.rate);
}

inline void FillBuffer(ALuint buffer, std::span<const std::int16_t> values, const AudioFormat& format) {
    ALenum layout = format.channels == 1 ? AL_FORMAT_MONO16 : AL_FORMAT_STEREO16;
    alBufferData(buffer, layout, values.data(), ALsizei(values.size_bytes()), format.rate);
}

} // namespace engine
