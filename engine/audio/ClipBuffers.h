#pragma once

#include "engine/audio/OpenAl.h"

namespace engine {

// The short clips as one device holds them, shared by its voices.
class ClipBuffers {
public:
    ClipBuffers() = default;
    ClipBuffers(const ClipBuffers&) = delete;
    ~ClipBuffers();

    // None while the clip is still being decoded.
    std::optional<ALuint> Of(const Ref<AudioClip>& clip, bool isBackwards);
    void DropUnused();

private:
    std::unordered_map<Handle<AudioClip>, std::array<ALuint, 2>> buffers; // forwards, backwards; 0 is none
};

} // namespace engine
