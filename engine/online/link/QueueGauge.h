#pragma once

#include "engine/online/wire/Protocol.h"

#include <algorithm>
#include <utility>

namespace engine::online {

// Tells by a line's round trips whether packets queue up on their way.
class QueueGauge {
public:
    void Note(Time roundTrip, Time now) {
        if (now - began > Memory) {
            before = std::exchange(shortest, Time::max());
            began = now;
        }
        shortest = std::min(shortest, roundTrip);
    }

    // By the shortest of late, since a way may have become longer for good.
    bool IsLong(Time roundTrip) const { return roundTrip - std::min(shortest, before) > LongestQueue; }

private:
    static constexpr Time Memory = std::chrono::seconds(10);
    static constexpr Time LongestQueue = std::chrono::milliseconds(200);

    Time shortest = Time::max(), before = Time::max();
    Time began{};
};

} // namespace engine::online
