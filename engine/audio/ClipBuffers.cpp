/*
 * Puts short clips into OpenAL buffers, one for each direction, made when first asked for. The
 * clip's decoded samples are given up afterwards, so the other direction has them decoded again.
 */
#include "engine/audio/ClipBuffers.h"

#include "engine/audio/AudioDecoder.h"

namespace engine {

ClipBuffers::~ClipBuffers() {
    for (const auto& [clip, both] : buffers) alDeleteBuffers(2, both.data());
}

std::optional<ALuint> ClipBuffers::Of(const Ref<AudioClip>& clip, bool isBackwards) {
    ALuint& buffer = buffers[clip][isBackwards];
    if (buffer != 0) return buffer;
    const std::vector<std::int16_t>* samples = clip->Whole();
    if (!samples) return std::nullopt;
    alGenBuffers(1, &buffer);
    if (isBackwards) {
        std::vector<std::int16_t> values = *samples;
        Reverse(values, clip->Format().channels);
        FillBuffer(buffer, values, clip->Format());
    } else {
        FillBuffer(buffer, *samples, clip->Format());
    }
    clip->ForgetWhole();
    return buffer;
}

void ClipBuffers::DropUnused() {
    // The handle is null once its clip is gone. OpenAL skips the name 0, so a direction that was
    // never filled needs no test.
    std::erase_if(buffers, [](const auto& entry) {
        if (!entry.first) alDeleteBuffers(2, entry.second.data());
        return !entry.first;
    });
}

} // namespace engine
