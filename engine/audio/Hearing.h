#pragma once

#include "engine/audio/Motion.h"
#include "engine/base/Quaternion.h"

namespace engine {

class AudioSource;

// Where the listener is, and how it moves.
struct Ears {
    Vector3 place;
    Quaternion fromWorld; // turns directions of the world into the listener's
    bool isMirrored = false;
    Motion motion;
};

// How one source reaches the ears.
struct Hearing {
    float gain = 0;
    float speed = 1; // its pitch, bent by the Doppler effect
    bool isPositional = false;
    Vector3 place;    // as the listener sees it
    float radius = 0; // metres within which the sound is all around
    float pan = 0;
};

Hearing HearPlain(const AudioSource& source);
Hearing HearPositional(const AudioSource& source, const Vector3& place, const Vector3& velocity,
                       const Ears& ears);

} // namespace engine
