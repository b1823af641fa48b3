/*
 * Steps a 64-bit state and derives each number from it, so equal seeds give equal sequences; every
 * kind of range draws through Next().
 */
#include "engine/base/Random.h"

#include <bit>
#include <chrono>

namespace engine {

Random& Random::Shared() {
    static Random random(static_cast<uint32_t>(std::chrono::system_clock::now().time_since_epoch().count()));
    return random;
}

void Random::Seed(uint32_t seed) {
    state = seed;
    Next();
    state += seed;
    Next();
}

// A linear generator of 64 bits whose upper bits are mixed down to 32.
uint32_t Random::Next() {
    uint64_t old = state;
    state = old * 6364136223846793005u + 1442695040888963407u;
    // The top five bits of the old state choose how far to rotate, 0 to 31.
    return std::rotr(static_cast<uint32_t>((old >> 18 ^ old) >> 27), static_cast<int>(old >> 59));
}

float Random::Value() {
    // 24 bits fit a float exactly, and dividing by their largest value makes 1 reachable.
    return static_cast<float>(Next() >> 8) / 0xFFFFFF;
}

float Random::Range(float min, float max) {
    float t = Value();
    return min * (1 - t) + max * t;
}

int32_t Random::Range(int32_t min, int32_t max) {
    return max <= min ? min : RangeInclusive(min, max - 1);
}

int32_t Random::RangeInclusive(int32_t min, int32_t max) {
    if (max <= min) return min;
    // In 64 bits, as the full int32_t range has 2^32 values. The product's upper half is the
    // offset: for 6 values, a draw of 0x80000000 gives 3.
    uint64_t count = static_cast<uint64_t>(static_cast<int64_t>(max) - min) + 1;
    return static_cast<int32_t>(min + static_cast<int64_t>(Next() * count >> 32));
}

} // namespace engine
