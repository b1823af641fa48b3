/*
 * Works out how loud, how fast and from where a source is heard, without touching the device.
 * HearPlain goes by the stereo pan alone; HearPositional adds distance and Doppler effect, seen
 * from the given ears.
 */
#include "engine/audio/Hearing.h"

#include "engine/audio/AudioSource.h"

namespace engine {

namespace {

constexpr float speedOfSound = 343; // metres per second

float OwnGain(const AudioSource& source) {
    if (source.mute) return 0;
    return Clamp01(source.Volume()) * (source.group ? Clamp01(source.group->volume) : 1);
}

float DistanceGain(RollOff rollOff, float distance, float nearest, float farthest) {
    // Written so that a distance that is not a number is silent too. Tested first, so the farthest
    // distance wins when it is below the nearest.
    if (!(distance < farthest)) return 0;
    if (distance <= nearest) return 1;
    if (rollOff == RollOff::Linear) return InverseLerp(farthest, nearest, distance);
    // Falls as nearest / distance, then to 0 over the last tenth: with 1 and 100, the gain at 95
    // is 1/95 * 0.5.
    return nearest / distance * InverseLerp(farthest, 0.9f * farthest, distance);
}

// Both speeds are along the line from the listener to the source.
float Doppler(float listenerSpeed, float sourceSpeed) {
    // The limits keep the divisor positive. A source leaving at 34.3 is heard by a resting
    // listener at 343 / 377.3, about 0.91 of its speed.
    return (speedOfSound + ClampLength(listenerSpeed, speedOfSound / 2)) /
           (speedOfSound + ClampLength(sourceSpeed, speedOfSound / 2));
}

} // namespace

// A plain sound of one channel stands on a half circle before the listener.
Hearing HearPlain(const AudioSource& source) {
    // Limited first, or the root below could be of a negative number. A pan of 0.6 stands at {0.6,
    // 0, 0.8}.
    float pan = ClampLength(source.stereoPan, 1);
    return {.gain = OwnGain(source),
            .speed = source.Pitch(),
            .place = {pan, 0, std::sqrt(1 - pan * pan)},
            .pan = pan};
}

Hearing HearPositional(const AudioSource& source, const Vector3& place, const Vector3& velocity,
                       const Ears& ears) {
    Vector3 way = place - ears.place;
    Vector3 line = way.Normalized() * source.dopplerLevel;
    float nearest = std::max(source.minDistance, 1.0f);
    Vector3 heard = ears.fromWorld * way;
    if (ears.isMirrored) heard.x = -heard.x;
    return {.gain = OwnGain(source) * DistanceGain(source.rollOff, way.Length(), nearest, source.maxDistance),
            .speed = source.Pitch() * Doppler(Dot(ears.motion.Velocity(), line), Dot(velocity, line)),
            .isPositional = true,
            .place = heard,
            .radius = nearest};
}

} // namespace engine
