/*
 * Checks that a race gives stars, headline and hint according to how many ghosts the player beat.
 * The arrival times of the ghosts are read from the leaderboard, and for each ghost the race is
 * finished once just before it and once just after it. Nothing is driven: FinishAt puts the car
 * from gate to gate while the race clock is held at the wished time. Each finish is followed by
 * Continue and a new start, so the next case begins with a running mission.
 */
#include "game/missions/finish/PrecisionParkingElement.h"
#include "game/missions/finish/VehicleVisualPlacement.h"
#include "game/missions/objectives/GhostRaceObjective.h"
#include "game/multiplayer/missions/MissionLeaderboard.h"
#include "tests/app/career/CareerTest.h"

namespace Lotmark {

namespace {

using namespace engine;

class RaceMedals : public CareerTest, public testing::WithParamInterface<CareerMission> {
protected:
    // From gate to gate, with a clock that stands.
    void FinishAt(float seconds) {
        // The gates have to be passed in the order of their index, which the order of the search
        // need not match.
        std::vector<Handle<Waypoint>> gates = scenes.FindAll<Waypoint>(true);
        std::ranges::sort(gates, {}, [](const Handle<Waypoint>& gate) { return gate->index; });
        for (const Handle<Waypoint>& gate : gates) PlaceAt(GroundPose::Of(gate->Object()), seconds);
        if (auto bay = scenes.Find<PrecisionParkingElement>())
            PlaceAt(GroundPose::Of(*bay->Get<VehicleVisualPlacement>()->CabOutline()), seconds);
        // Gives the mission up to 500 steps to notice the finish, with the clock set again before
        // each one so that no time is added to the result.
        for (int steps = 0; LevelsConfigHelper::LoadedMission()->IsStarted() && steps < 500; ++steps)
            SetClock(seconds), player.Step();
        WaitForResult();
    }
    void PlaceAt(const GroundPose& pose, float seconds) {
        // The small lift keeps the car from starting inside the ground. The yaw is in radians and
        // AngleAxis takes degrees.
        Car()->PlaceAt(pose.place + Vector3::Up() * 0.01f,
                       Quaternion::AngleAxis(ToDegrees(pose.yaw), Vector3::Up()));
        for (int steps = 0; steps < 5; ++steps) SetClock(seconds), player.Step();
    }
};

TEST_P(RaceMedals, WhoBeatsAGhostHasItsMedalAndItsPlace) {
    const std::string& id = GetParam().id;
    ArriveAt(GetParam());
    StartMission(id);
    std::vector<float> arrivals;
    for (const auto& each : MissionLeaderboard::Contestants()) {
        if (!each->player) arrivals.push_back(each->arrival);
    }
    std::ranges::sort(arrivals);
    // Indexed by place, from 0 to 2, so a race may bring at most two ghosts.
    constexpr std::array headlines = {"missions.won", "joint.second", "joint.third"};
    for (std::size_t ghost = 0; ghost < arrivals.size(); ++ghost) {
        for (bool isAhead : {true, false}) {
            // The place is the number of ghosts ahead. For ghost 1, finishing 0.3 s before it
            // gives place 1 and two stars, and 0.3 s after it gives place 2 and one star. This
            // needs arrivals that lie more than 0.3 s apart.
            const std::size_t place = isAhead ? ghost : ghost + 1;
            SCOPED_TRACE(Format("{0} at {1:F1} s, ghost {2}", id, arrivals[ghost], ghost));
            FinishAt(arrivals[ghost] + (isAhead ? -0.3f : 0.3f));
            EXPECT_EQ(Mission(id).GetData().starCount, 3 - int(place));
            EXPECT_TRUE(player.Sees(headlines[place]));
            EXPECT_EQ(player.Sees("missions.timeForGold"), place > 0);
            Continue();
            StartMission(id);
        }
    }
}

INSTANTIATE_TEST_SUITE_P(, RaceMedals,
                         testing::Values(CareerMission{"ring-race", "hatch"},
                                         CareerMission{"hill-climb", "saloon"},
                                         CareerMission{"grand-tour", "coupe"},
                                         CareerMission{"downhill", "bike"},
                                         CareerMission{"two-bridges", "coupe"}),
                         [](const auto& info) { return NameOfTest(info.param); });

} // namespace

} // namespace Lotmark
