/*
 * Checks two judgements at a crossroad: whether the blinkers suited the turn, and whether the car
 * might pass the light. The manoeuvres are described relative to the arm of entry and then tried
 * from all four arms, so that a rule tied to one side would show. A verdict has three values:
 * right, wrong, or none where there is nothing to judge.
 */
#include "game/world/gps/CrossroadRules.h"

#include <gtest/gtest.h>

namespace TrafficSystem::GPS::CrossroadRules {
namespace {

constexpr Blinkers off{}, left{true, false}, right{false, true}, both{true, true};
constexpr std::optional<bool> up = true, down = false, nothing;

TEST(CrossroadRules, BlinkersAreJudgedByTheTurnFromEveryArm) {
    enum Exit { Back, Right, Straight, Left }; // arms from the one of entry
    // place is the arm where the car ends up and heading the arm it points to; they differ in a
    // wide turn. turnedRight is negative for a turn to the left.
    struct Case {
        const char* name;
        Exit place, heading;
        float turnedRight;
        Blinkers atEntry, atExit;
        std::optional<bool> verdict;
        bool cancels;
        bool isDriveway = false;
    };
    const Case cases[] = {
        {"left, signalled", Left, Left, -1, left, left, up, true},
        {"right, signalled", Right, Right, 1, right, right, up, true},
        {"left, no signal", Left, Left, -1, off, off, down, true},
        {"right, wrong signal", Right, Right, 1, left, left, down, true},
        {"signalled late", Left, Left, -1, off, left, up, true},
        {"signal ended in the turn", Left, Left, -1, left, off, up, false},
        {"hazard lights", Right, Right, 1, both, both, nothing, true},
        {"straight on", Straight, Straight, 0, off, off, nothing, false},
        {"straight on with a signal", Straight, Straight, 0, left, left, down, false},
        {"straight on, signal for the next turn", Straight, Straight, 0, off, right, nothing, false},
        {"a wide turn that leaves straight ahead", Straight, Left, -0.8f, left, left, up, false},
        {"out of a driveway, still turning", Straight, Straight, -0.24f, left, left, up, false, true},
        {"the same with the wrong signal", Straight, Straight, -0.24f, right, right, down, false, true},
        {"straight on, a little askew, with a signal", Straight, Straight, -0.24f, left, left, down, false},
        {"a cut corner", Back, Back, 0.5f, right, right, up, true},
        {"backed out", Back, Straight, 0, left, left, nothing, false},
    };
    for (CrossroadSide from : AllSides) {
        // Counts on round the crossroad: arm 3 going Straight gives (3 + 2) % 4 = 1.
        auto arm = [&](Exit exit) { return CrossroadSide((int(from) + exit) % 4); };
        for (const Case& c : cases) {
            BlinkersVerdict got = JudgeBlinkers({from, arm(c.place), arm(c.heading), c.isDriveway},
                                                c.turnedRight, c.atEntry, c.atExit);
            EXPECT_EQ(got.isRight, c.verdict) << c.name;
            EXPECT_EQ(got.cancels, c.cancels) << c.name;
        }
    }
}

TEST(CrossroadRules, OnRedOnlyTheRightTurnIsAllowed) {
    using enum CrossroadSide;
    // Seen from Left, Bottom is the right turn, Right is straight on and Top the left turn; ending
    // up at Left itself gets no verdict.
    EXPECT_EQ(JudgeLight({Left, Bottom, Bottom}, true), up);
    EXPECT_EQ(JudgeLight({Left, Right, Right}, true), down);
    EXPECT_EQ(JudgeLight({Left, Top, Top}, true), down);
    EXPECT_EQ(JudgeLight({Left, Top, Top}, false), up);
    EXPECT_EQ(JudgeLight({Left, Left, Right}, true), nothing);
}

} // namespace
} // namespace TrafficSystem::GPS::CrossroadRules
