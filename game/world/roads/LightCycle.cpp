/*
 * Computes phase and light from the time alone, with no stored progress, so that even a negative
 * time has its step and light.
 */
#include "game/world/roads/LightCycle.h"

namespace TrafficSystem {

using namespace engine;

std::int64_t LightCycle::StepAt(double time) const {
    double total = double(green) + yellow + third;
    double cycle = std::floor(time / total);
    double within = time - cycle * total;
    // With 10, 3 and 2 seconds, time 27 lies 12 into cycle 1, which gives step 3 + 1 = 4.
    return std::int64_t(cycle) * phases + (within > green + yellow ? 2 : within > green ? 1 : 0);
}

double LightCycle::TimeLeftAt(double time) const {
    const double ends[] = {green, double(green) + yellow, double(green) + yellow + third};
    double within = time - std::floor(time / ends[2]) * ends[2];
    // The min keeps a rounding error from carrying the search past the last end.
    return *std::ranges::lower_bound(ends, std::min(within, ends[2])) - within;
}

LightState LightCycle::StateAt(std::int64_t step, CrossroadSide side) {
    using enum LightState;
    constexpr LightState round[2 * phases] = {Green, Yellow, Red, Red, Red, YellowAndRed};
    // Step 4 at Right gives (4 + 3) % 6 = 1, Yellow; step -1 at Bottom wraps to 5, YellowAndRed.
    std::int64_t place = (step + int(side) % 2 * phases) % (2 * phases);
    return round[place < 0 ? place + 2 * phases : place];
}

} // namespace TrafficSystem
