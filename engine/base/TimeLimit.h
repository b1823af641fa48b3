#pragma once

#include "engine/base/SimulatedTime.h"

#include <chrono>

namespace engine {

// How long work may go on in one frame. While time is simulated, each look at it passes for a hundredth of a
// millisecond.
class TimeLimit {
public:
    explicit TimeLimit(double milliseconds)
        : left(milliseconds), end(std::chrono::steady_clock::now() + Milliseconds(milliseconds)) {}

    bool IsOver() {
        if (isTimeSimulated) return (left -= 0.01) <= 0;
        return std::chrono::steady_clock::now() >= end;
    }

private:
    using Milliseconds = std::chrono::duration<double, std::milli>;

    double left;
    std::chrono::time_point<std::chrono::steady_clock, Milliseconds> end;
};

} // namespace engine
