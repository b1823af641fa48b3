#pragma once

#include "engine/base/Random.h"
#include "engine/online/link/Endpoint.h"
#include "engine/online/wire/Protocol.h"

#include <map>

namespace engine::online {

// What a line does to each packet, in each direction.
struct LineFaults {
    Time delay{};
    Time jitter{}; // up to so much more, which may change their order
    float loss = 0;
    Time blackout{}; // nothing passes for so long at the end of each period
    Time blackoutPeriod = std::chrono::minutes(1);
    std::uint32_t seed = 1;
};

// Packets on their way, delayed and lost as the seed has it.
class BadLine {
public:
    struct Packet {
        Endpoint from, to;
        Bytes bytes;
    };

    BadLine(const LineFaults& faults, Time now) : faults(faults), random(faults.seed), start(now) {}

    void Put(const Endpoint& from, const Endpoint& to, ByteView bytes, Time now) {
        bool isDark = (now - start) % faults.blackoutPeriod >= faults.blackoutPeriod - faults.blackout;
        if (isDark || (faults.loss > 0 && random.Value() <= faults.loss)) return;
        Time due = now + faults.delay + std::chrono::round<Time>(faults.jitter * random.Value());
        packets.emplace(due, Packet{from, to, {bytes.begin(), bytes.end()}});
    }

    std::optional<Time> NextArrival() const {
        if (packets.empty()) return {};
        return packets.begin()->first;
    }
    std::optional<Packet> TakeArrived(Time now) {
        if (NextArrival().value_or(Time::max()) > now) return {};
        return std::move(packets.extract(packets.begin()).mapped());
    }

    LineFaults faults;

private:
    Random random;
    Time start;
    std::multimap<Time, Packet> packets;
};

} // namespace engine::online
