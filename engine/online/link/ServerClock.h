#pragma once

#include "engine/online/wire/Protocol.h"

#include <optional>

namespace engine::online {

// How far the server's clock is ahead of ours, by the fastest of five probes: that one was held up least.
class ServerClock {
public:
    // What is known stays until the new probes are back.
    void MeasureAnew(Time now) {
        if (!nextProbe) round = {.start = *(nextProbe = now)};
    }

    // None when it needs no more.
    std::optional<Time> NextProbe() const { return nextProbe; }
    void NoteProbe(Time now) {
        // Quickly at first, and then slowly enough for a line that is down.
        nextProbe = now + std::chrono::milliseconds(++round.probes < 2 * Answers ? 10 : 50);
    }

    void NoteAnswer(Time asked, Time servers, Time now) {
        if (!nextProbe || asked < round.start || asked > now) return;
        if (now - asked < round.fastest) {
            round.fastest = now - asked;
            round.lead = servers - (asked + now) / 2;
        }
        if (++round.answers < Answers) return;
        lead = round.lead;
        nextProbe.reset();
    }

    std::optional<Time> Lead() const { return lead; }

private:
    static constexpr int Answers = 5;
    struct Round {
        Time start{};
        int probes = 0;
        int answers = 0;
        Time fastest = Time::max();
        Time lead{};
    };

    Round round;
    std::optional<Time> nextProbe;
    std::optional<Time> lead;
};

} // namespace engine::online
