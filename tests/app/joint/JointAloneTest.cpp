/*
 * Checks what one game can show without a partner: the order of contestants, the generated routes,
 * a start by hand, an unnamed mission and the rows of the leaderboard. The order is tested on
 * plain objects, while the other tests run a game through the RaceTest fixture. Two tests also
 * print how long their loops took, and no check depends on those numbers.
 */
#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"
#include "game/common/util/DebugSwitches.h"
#include "game/missions/zones/ResetCarPosition.h"
#include "game/multiplayer/missions/MissionPosition.h"
#include "game/multiplayer/missions/MultiplayerMissionUI.h"
#include "game/vehicles/PlayersCar.h"
#include "game/world/roads/TrafficUtils.h"
#include "tests/app/joint/JointTest.h"
#include "tests/app/rewind/RaceTest.h"

#include <ctime>

namespace Lotmark::Joint {
namespace {

using namespace engine;

using JointAloneTest = RaceTest;

// Finite times come first in rising order, so "faster" with 61 beats "slower" with 62.5 although
// it has passed fewer gates. Without a time the higher gate wins, so 1004 at 90 m beats 1003 at 5
// m. After that the shorter distance counts, and equals keep the order in which they were added.
TEST(ContestantTest, TimeComesBeforeGatesAndGatesBeforeDistance) {
    MissionLeaderboard::List list;
    for (auto [name, time, gate, metres] : {std::tuple{"far", INFINITY, 1003, 50.f},
                                            {"tied", INFINITY, 1003, 50.f},
                                            {"near", INFINITY, 1003, 5.f},
                                            {"slower", 62.5f, 7, 0.f},
                                            {"further", INFINITY, 1004, 90.f},
                                            {"faster", 61.f, 2, 9.f}}) {
        Contestant& each = *list.emplace_back(Make<Contestant>());
        std::tie(each.name, each.timeOnLastPoint, each.LastPointIndex, each.distanceToNextPoint) =
            std::tuple(name, time, gate, metres);
    }
    std::string order;
    for (const auto& each : MissionLeaderboard::OrderContestantsByPlace(list)) order += each->name + " ";
    EXPECT_EQ(order, "faster slower further near far tied ");
}

TEST_F(JointAloneTest, OfflineNoMarkShowsAndEverySeedGivesARouteThatFitsItsLevel) {
    DriveOff();
    player.Wait(2);
    for (const std::string& id : {sprint, tour, parking, chase}) EXPECT_FALSE(Mark(id)) << id;

    // std::clock counts processor time, not time on the wall. The divisor 400 below is two
    // missions times 200 seeds, and must change with either.
    const std::clock_t begun = std::clock();
    for (auto [id, metres, placeholders] : {std::tuple{sprint, 900.f, 51u}, {tour, 1800.f, 91u}}) {
        for (int seed = 0; seed < 200; ++seed) {
            // The factor spreads the seeds from 0 to 994801, so the routes don't all come from
            // neighbouring numbers.
            const auto route =
                Generator::GenerateMissionData(seed * 4999, *Generator::FindType(id))->waypoints;
            ASSERT_LE(route.size(), placeholders) << id << seed;
            ASSERT_GT(Distance(route.at(0).position, route.at(1).position), 15) << "the grid is in a gate";
            float length = 0;
            for (std::size_t i = 1; i < route.size(); ++i) {
                length += Distance(route[i - 1].position, route[i].position);
                ASSERT_TRUE(TrafficSystem::TrafficUtils::GetClosestTrafficPoint(route[i].position, 0.5f));
            }
            // The sum of straight lines may differ by 15 percent: 765 to 1035 for the sprint, 1530
            // to 2070 for the tour.
            ASSERT_NEAR(length, metres, 0.15f * metres) << id << seed;
        }
    }
    std::printf("%.3f ms a route, with its checks\n",
                1000. * double(std::clock() - begun) / CLOCKS_PER_SEC / 400);
}

TEST_F(JointAloneTest, ATesterJoinsAndStartsByHand) {
    DriveOff();
    auto window = As<Multiplayer::MultiplayerMissionUI>(
        Core::UI()->LoadAndRegisterWindow("Missions/Joint/MultiplayerMissionUI"));
    window->debugOn = window->printMyProperties = true;
    window->debugProperties = "MissionID;Nothing";
    window->Show();
    player.Wait(1);
    EXPECT_FALSE(window->startButton->Object().IsActive());
    EXPECT_EQ(std::ranges::count(window->playerProperties, "MissionStarted"), 1);

    window->RegisterMission(chase);
    // Without a seat the start has to do nothing. The same call succeeds below, once the
    // requirement is lifted and the request to join has been answered.
    window->StartMission();
    EXPECT_FALSE(Manager::IsMissionStarted(chase)) << "he has no slot";
    DebugSwitches::ignoreMissionsRequirements = true; // such as a second player
    window->SendJoinRequest();
    player.Wait(1);
    EXPECT_TRUE(player.Sees("[1] MissionID: joint-chase"));
    window->StartMission();
    player.WaitUntil("green", IsUnderWay);

    // What tows is rewound onto the road, but the others race on.
    player.Hold("Throttle", 6);
    // Taken before the rewind, so a clock that went back with the car would come out smaller than
    // this.
    const float raced = MissionLeaderboard::RaceTime();
    const Handle<CompoundVehicle> car = PlayersCar::Vehicle();
    const Vector3 stuck = car->Transform().Position();
    ResetCarPosition::RewindInsteadOfReset(*car, 5);
    EXPECT_GT(Distance(car->Transform().Position(), stuck), 4);
    EXPECT_GE(MissionLeaderboard::RaceTime(), raced);

    // A level that is left before its end frees the slot too.
    GameplayCommands::LoadLevel0();
    player.Wait(3);
    EXPECT_FALSE(SlotTable::Read(chase) || Manager::IsMissionStarted(chase));
}

TEST_F(JointAloneTest, NobodyGetsASlotInAMissionWithoutAName) {
    DriveOff();
    // The message is raised on the local event, so the handler meets the empty name without a
    // message having to cross the network.
    Net::onMessageReceived.Raise(int(Message::JoinMissionMessage), Net::myID(), std::string(), {});
    EXPECT_FALSE(SlotTable::Read(""));
}

TEST_F(JointAloneTest, ThePlayersRowMovesPastTheGhostsAndBackWithARewind) {
    Enter("ring-race");
    Handle<MissionLeaderboard> board = scenes.Find<MissionLeaderboard>();
    player.Wait(6);
    // Places count from 0, so 2 is the third row, behind both ghosts.
    EXPECT_EQ(board->CurrentPosition(), 2);
    PassGates(player, 0, 2);
    EXPECT_EQ(board->CurrentPosition(), 0);
    EXPECT_EQ(board->positions[0]->playerName->Text(), MissionLeaderboard::Contestants()[0]->name);
    EXPECT_NE(board->positions[1]->playerName->Text(), board->positions[2]->playerName->Text());
    EXPECT_FALSE(board->positions[3]->Object().IsActive());

    constexpr int frames = 100'000;
    const std::clock_t begun = std::clock();
    for (int i = 0; i < frames; ++i) board->OnFrame();
    std::printf("%.3f us a frame\n", 1e6 * double(std::clock() - begun) / CLOCKS_PER_SEC / frames);

    // Rewinding past the gates just taken has to give the two places back.
    GameplayCommands::InstantTimeRewind(3);
    player.Step(3);
    EXPECT_EQ(board->CurrentPosition(), 2);
}

} // namespace
} // namespace Lotmark::Joint
