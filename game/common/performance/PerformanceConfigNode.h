#pragma once

#include <optional>
#include <string>

namespace Performance {

// How much of the town's life a machine can afford.
struct PerformanceTier {
    std::string ID = {};
    int maxPedestrians = 10;
    int maxTrafficCars = 10;
    int maxBirds = 20;
};

// Knows the tier in force.
class PerformanceConfigNode {
public:
    inline static std::optional<PerformanceTier> currentTier;

    static PerformanceTier CurrentTier() { return currentTier.value_or(PerformanceTier()); }
    static void SetTier(const std::string& tierID); // "Lowest" to "Ultra"; it chooses the picture's quality
};

} // namespace Performance
