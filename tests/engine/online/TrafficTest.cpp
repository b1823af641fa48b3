/*
 * Measures how late and with what gaps snapshots arrive when the line is slow, narrow or loses
 * packets. Every car's state carries the time at which it was written; the observer at the other
 * end takes the delay from it and notes it in the Ear for that pair of players. Begin must come
 * first, as it adds players and cars. Drive then starts the figures afresh and runs the line, so
 * Heard and Longest speak of the last Drive alone.
 */
#include "tests/engine/online/RoomTest.h"

namespace engine::online {

// Three players drive on a pretended line. The first also moves the traffic, and nobody says a word, so that
// only snapshots are on their way.
class TrafficOnALine : public RoomTest {
protected:
    static constexpr int TrafficCars = 20;

    // What one player hears of another.
    struct Ear {
        // The silence is counted from the last snapshot of any car of that player, not for each
        // car.
        void Hear(Time now, Time delay) {
            longestSilence = std::max(longestSilence, now - lastHeard);
            lastHeard = now;
            longestDelay = std::max(longestDelay, delay);
            ++count;
        }

        Time lastHeard{}, longestSilence{}, longestDelay{};
        int count = 0;
    };

    std::int32_t Stamp() const { return std::int32_t(Now() / 1ms); }

    void Begin(const LineFaults& faults) {
        RoomTest::Begin(Stage::Pretended, faults);
        // Everybody must be in before the first car is added, because AddCar makes the others
        // observe it.
        for (int i = 0; i < 3; ++i) drivers.push_back(&Enter());
        for (TestPlayer* driver : drivers)
            for (int cars = driver == drivers.front() ? 1 + TrafficCars : 1; cars > 0; --cars)
                AddCar(*driver);
    }

    void AddCar(TestPlayer& driver) {
        ViewId view = driver.AddView(false);
        // The stamp makes the state a new one as time goes on, so it is sent at the full rate and
        // not as one at rest.
        driver.Observe(view, 0, {.write = [this](Values& state) { state = {Stamp(), Bytes(90)}; }});
        for (TestPlayer* other : drivers) {
            if (other == &driver) continue;
            // The reference stays good while more pairs are added, since a map does not move its
            // entries.
            auto hear = [this, &ear = ears[{other, &driver}]](const Values& state) {
                ear.Hear(Now(), (Stamp() - state[0].Or(0)) * 1ms);
            };
            // Tries again after each step until the view is known to the other player.
            Await([&] { return other->Observe(view, 0, {.read = hear}); });
        }
    }

    void Drive(Time duration) {
        // Starting from now keeps the time between two drives out of the longest silence.
        for (auto& [ends, ear] : ears) ear = {.lastHeard = Now()};
        Run(duration);
        // Closes the last gap, or a player who fell silent for good would go unnoticed. It adds
        // one to each count.
        for (auto& [ends, ear] : ears) ear.Hear(Now(), {});
    }

    int Heard() const {
        int heard = 0;
        for (const auto& [ends, ear] : ears) heard += ear.count;
        return heard;
    }

    // Of what anybody hears of any other.
    Time Longest(Time Ear::*figure) const {
        Time longest{};
        for (const auto& [ends, ear] : ears) longest = std::max(longest, ear.*figure);
        return longest;
    }

    std::vector<TestPlayer*> drivers;
    std::map<std::pair<TestPlayer*, TestPlayer*>, Ear> ears; // by who hears whom
};

TEST_F(TrafficOnALine, WhomTheServerHasMissedTooLongIsToldOnceHeIsHeardAgain) {
    Begin({.delay = 50ms});
    TestPlayer& missed = *drivers.back();
    // The server no longer hears him, and so the others see his seat fall inactive, while he
    // himself still believes he is connected.
    line->line.faults.muted = line->EndpointOf(missed.carrier);
    Drive(14s);
    EXPECT_EQ(drivers.front()->heard.back(), "activity 3");
    EXPECT_EQ(missed.State(), ConnectionState::Connected);
    line->line.faults.muted = {};
    Drive(1s);
    EXPECT_EQ(missed.heard.back(), "DisconnectByServerLogic");
    EXPECT_EQ(drivers.front()->State(), ConnectionState::Connected);
}

TEST_F(TrafficOnALine, ComesInTimeWhereOnePlayersIsTooNarrow) {
    Begin({.delay = 50ms});
    for (TestPlayer* narrow : {drivers.front(), drivers.back()}) {
        SCOPED_TRACE(narrow->Me());
        // Replaces the whole map, so the line narrowed in the first round is wide again in the
        // second.
        line->line.faults.kilobits = {{line->EndpointOf(narrow->carrier), 100}};
        Drive(1min);
        for (TestPlayer* driver : drivers) driver->FetchTime();
        // The figures are those of this second minute; the first lets the players adapt to the
        // narrow line.
        Drive(1min);
        EXPECT_LE(Longest(&Ear::longestDelay), 1200ms);
        for (TestPlayer* driver : drivers) EXPECT_NEAR(driver->ServerTime(), Stamp(), 20);
    }
}

TEST_F(TrafficOnALine, IsHeldBackOnlyForAMomentWhereTheWayHasBecomeLonger) {
    Begin({.delay = 20ms});
    Drive(1min);
    line->line.faults.delay += 150ms;
    // Time to get used to the longer way. The next Drive discards what was counted here.
    Drive(30s);
    Drive(1min);
    // The first player's 21 cars are heard by two others, which makes 42, and the two single cars
    // by two each, 4 more: 46 streams. At ten a second for a minute that is 27,600, of which 98
    // percent must come.
    constexpr int shown = 2 * (1 + TrafficCars) + 4; // cars, to all together
    EXPECT_GE(Heard(), shown * 10 * 60 * 0.98);
}

class TrafficOnABadLine : public TrafficOnALine, public testing::WithParamInterface<std::chrono::minutes> {
protected:
    void ExpectNobodyDeaf(const LineFaults& faults, Time longestBreak = {}) {
        Begin(faults);
        Random random{5};
        Time longest{};
        // Stops early once a silence has lasted a minute, as the test has failed by then.
        for (Time end = Now() + GetParam(); Now() < end && longest < 1min;) {
            Drive(30s);
            longest = std::max(longest, Longest(&Ear::longestSilence));
            line->line.faults.loss = 1;
            // Between 1 s and longestBreak nothing gets through. The break lies between two
            // drives, so what is measured is how long the silence goes on after it.
            if (longestBreak > 0s) Run(1s + std::chrono::round<Time>((longestBreak - 1s) * random.Value()));
            line->line.faults.loss = faults.loss;
        }
        std::cout << "the longest silence lasted " << longest / 1ms << " ms\n";
        EXPECT_LE(longest, 10s);
    }
};
INSTANTIATE_TEST_SUITE_P(, TrafficOnABadLine, testing::Values(20min));
// These are hours on the pretended clock, under a prefix that lets a filter choose them.
INSTANTIATE_TEST_SUITE_P(LongWait, TrafficOnABadLine, testing::Values(100h));

TEST_P(TrafficOnABadLine, GoesOnWhereOnePacketInTwentyIsLost) {
    ExpectNobodyDeaf({.delay = 50ms, .loss = 0.05f});
}

TEST_P(TrafficOnABadLine, GoesOnWhereOnePacketInTenIsLost) {
    ExpectNobodyDeaf({.delay = 50ms, .loss = 0.1f});
}

TEST_P(TrafficOnABadLine, GoesOnAfterEachSilence) {
    ExpectNobodyDeaf({.delay = 50ms}, 8500ms);
}

} // namespace engine::online
