#pragma once

#include "engine/audio/AudioClip.h"

namespace engine {

// What a voice plays. Samples are counted in the order of playing here: backwards, 0 is the clip's last one.
struct Playback {
    Ref<AudioClip> clip;
    int from = 0;
    bool isBackwards = false;
    bool loops = false;
};

} // namespace engine
