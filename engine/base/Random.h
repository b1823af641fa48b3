#pragma once

#include <cstdint>
#include <string_view>

namespace engine {

// Random numbers that depend on the seed alone, not on the machine. Who must repeat a sequence owns a
// generator.
class Random {
public:
    explicit Random(uint32_t seed) { Seed(seed); }
    // The engine's own generator, for everything that need not repeat. Main thread only.
    static Random& Shared();

    void Seed(uint32_t seed);
    uint32_t Next();
    // From 0 to 1, both included.
    float Value();
    // From min to max, both included.
    float Range(float min, float max);
    // From min up to but without max; min when the range is empty.
    int32_t Range(int32_t min, int32_t max);
    // From min to max, both included.
    int32_t RangeInclusive(int32_t min, int32_t max);

private:
    uint64_t state = 0;
};

// A hash of a text that is the same on every machine and in every version.
constexpr uint32_t StableHash(std::string_view text) {
    uint32_t hash = 2166136261u;
    for (char c : text) hash = (hash ^ static_cast<uint8_t>(c)) * 16777619u;
    return hash;
}

} // namespace engine
