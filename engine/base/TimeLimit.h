#pragma once

#include "engine/base/SimulatedTime.h"

#include <chrono>

namespace engine {

// How long work may go on in one frame. While time is simulated, each look at it passes for a hundredth of a
// millisecond, or for what one step of the work usually takes.
class TimeLimit {
public:
    // Of work behind the loading picture, which still moves.
    static constexpr double whileLoading = 25;

    explicit TimeLimit(double milliseconds, double simulatedLook = 0.01)
        : left(milliseconds), simulatedLook(simulatedLook),
          end(std::chrono::steady_clock::now() + Milliseconds(milliseconds)) {}

    bool IsOver() {
        if (isTimeSimulated) return (left -= simulatedLook) <= 0;
        return std::chrono::steady_clock::now() >= end;
    }

private:
    using Milliseconds = std::chrono::duration<double, std::milli>;

    double left, simulatedLook;
    std::chrono::time_point<std::chrono::steady_clock, Milliseconds> end;
};

} // namespace engine
