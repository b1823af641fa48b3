#include "tests/support/EngineTest.h"
#include "tools/pacing/Curve.h"

#include <iostream>

namespace pacing {
namespace {

using PacingTest = engine::EngineTest;

// Of the delivered configuration. Dull are minutes in which nothing new is met, bought or reached.
TEST_F(PacingTest, EverybodyAlwaysHasSomethingToLookForwardTo) {
    constexpr int players = 200; // with 40 chance moved the middle one by minutes
    constexpr double secondCarBy = 25, longestDull = 25, longestHold = 10.5; // minutes of play
    const Economy economy = Economy::Read(engine::folders.FindContent("Core/config.json").value());
    const Measures measures = Measures::Read("tools/pacing/measures.json");
    std::vector<Curve> curves;
    for (const Habit& habit : measures.habits) {
        for (const DrivingSkill& skill : measures.skills) {
            const Curve& curve = curves.emplace_back(economy, measures, skill, habit, players);
            SCOPED_TRACE(habit.name + ", " + skill.name);
            EXPECT_LE(curve.secondCar.value_or(INFINITY), secondCarBy);
            EXPECT_LE(curve.worst.minutes, longestHold) << curve.worst.mission;
            EXPECT_LE(curve.dull, longestDull);
            EXPECT_FALSE(curve.allBought);
        }
    }
    if (HasFailure()) std::cout << Table(curves);
}

} // namespace
} // namespace pacing
