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
    std::optional<Endpoint> muted = {}; // nothing that leaves here passes
    // What somebody's line takes a second each way, by his endpoint. The rest queues up.
    std::map<Endpoint, int> kilobits = {};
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
        if (isDark || from == faults.muted || (faults.loss > 0 && random.Value() <= faults.loss)) return;
        Time due = LeavesQueue(from, to, bytes.size(), now) + faults.delay +
                   std::chrono::round<Time>(faults.jitter * random.Value());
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
    Time LeavesQueue(const Endpoint& from, const Endpoint& to, std::size_t bytes, Time now) {
        auto narrow = faults.kilobits.find(faults.kilobits.contains(from) ? from : to);
        if (narrow == faults.kilobits.end()) return now;
        Time& isFree = queueEnds[{from, to}];
        return isFree = std::max(isFree, now) + Time(bytes * 8000 / narrow->second);
    }

    Random random;
    Time start;
    std::map<std::pair<Endpoint, Endpoint>, Time> queueEnds;
    std::multimap<Time, Packet> packets;
};

} // namespace engine::online
