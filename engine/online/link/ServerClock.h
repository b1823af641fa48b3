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
        nextProbe.reset();
        if (!IsKnownBetter(now)) known = {round.lead, round.fastest / 2, now};
    }

    std::optional<Time> Lead() const { return known ? std::optional(known->lead) : std::nullopt; }

private:
    // Where the line is busy, probes wait longer on one way than on the other. Then an earlier round tells
    // more, as long as it may still be true.
    bool IsKnownBetter(Time now) const {
        constexpr int DriftPart = 10'000; // clocks part by less than this part of the time that has passed
        const Time error = round.fastest / 2;
        return known && known->error + (now - known->time) / DriftPart < error &&
               std::chrono::abs(known->lead - round.lead) <= error;
    }

    static constexpr int Answers = 5;
    struct Round {
        Time start{};
        int probes = 0;
        int answers = 0;
        Time fastest = Time::max();
        Time lead{};
    };

    struct Measure {
        Time lead, error, time;
    };

    Round round;
    std::optional<Time> nextProbe;
    std::optional<Measure> known;
};

} // namespace engine::online
