#pragma once

#include "game/world/roads/LaneKinds.h"
#include "game/world/roads/TrafficLight.h"

namespace TrafficSystem {

// The lights of a crossroad as a function of time. A cycle gives green and yellow to one pair of arms and
// ends with yellow and red for the other pair, whose turn is next. Bottom and Top have the even cycles.
struct LightCycle {
    static constexpr int phases = 3;

    float green, yellow, third; // seconds

    // The number of the phase at a time, counted through all cycles.
    std::int64_t StepAt(double time) const;
    double TimeLeftAt(double time) const; // in its phase
    static LightState StateAt(std::int64_t step, CrossroadSide side);
};

} // namespace TrafficSystem
