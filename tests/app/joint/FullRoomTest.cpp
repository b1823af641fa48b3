#include "engine/online/link/LinkCarrier.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/world/MultiplayerTrafficCarController.h"
#include "tests/app/joint/JointTest.h"
#include "tests/app/session/SecondPlayer.h"

#include <ctime>

// Eight whole games in one room, on a bad line.
namespace Lotmark::Joint {
namespace {

using namespace engine;

constexpr int seats = 8;

// What one game holds of its room at one moment. Cars stand under the ids of their views.
struct RoomAsSeen {
    std::array<int, seats> players{}; // in rising order
    int master = 0;
    std::array<Vector3, 256> trafficCars{}; // the origin for one that is not there
};

RoomAsSeen LookAtRoom() {
    RoomAsSeen seen;
    std::size_t count = 0;
    for (const auto& each : Net::players()) seen.players.at(count++) = each->actorID();
    std::ranges::sort(seen.players);
    seen.master = Net::GetMasterClient()->actorID();
    for (const auto& car : Multiplayer::RoomCars::TrafficCars()) {
        if (car->Object().IsActive())
            seen.trafficCars.at(std::size_t(car->view->viewID())) = car->Transform().Position();
    }
    return seen;
}

// From place to place by the rules. Whoever gets stuck, or has lost the room for a moment because the machine
// held his game up, begins anew at his next place.
void Cruise(Guest& he, double seconds) {
    online::LinkCarrier::longestFrame = std::chrono::minutes(1); // he may look for a way out for so long
    constexpr const char* places[] = {"Bakery",     "Hotel", "School", "Market",
                                      "TownSquare", "Depot", "Station"};
    const double end = GameTime() + seconds;
    he.driver.keepsRules = true;
    he.driver.leavesWheel = [end] { return GameTime() > end; };
    for (std::size_t next = std::size_t(Net::myID()); GameTime() < end; ++next) {
        const std::string place = places[next % std::size(places)]; // on the lane before its door
        try {
            he.driver.DriveTo(place);
        } catch (const PlayerFailure&) {
            RoomTest::WaitForRoom(he.player);
            PutCarAt(Places::Find(place)->Transform());
        }
    }
}

class LongWaitFullRoom : public RoomTest {
protected:
    LongWaitFullRoom() { hasBadLine = true; }

    void TearDown() override {
        others.clear();
        RoomTest::TearDown();
    }

    // The first of the others comes before us, so that he is the master.
    void Gather() {
        Begin();
        StartServer();
        player.KeepToWallClock();
        others.emplace_back(player, Address()).DriveOff();
        PressDrive();
        WaitForLevel();
        WaitForRoom(player);
        while (others.size() < seats - 1) others.emplace_back(player, Address()).DriveOff();
    }
    // For five minutes, or for CRUISE_SECONDS.
    void AllCruise() {
        const char* wanted = std::getenv("CRUISE_SECONDS");
        const double seconds = wanted ? std::atoi(wanted) : 300;
        for (SecondPlayer& other : others) other.Begin([seconds](Guest& he) { Cruise(he, seconds); });
        for (SecondPlayer& other : others) other.Finish();
    }
    // A game that a busy machine holds back sees the traffic where it was.
    void ExpectOneRoom(int players) {
        for (SecondPlayer& other : others) {
            int together = 0, cars = 0;
            for (int tries = 0; tries < 20 && together <= cars * 0.9; ++tries) {
                player.Wait(1);
                std::tie(together, cars) = CompareWith(other, players);
            }
            EXPECT_GT(cars, 8);
            EXPECT_GT(together, cars * 0.9);
        }
    }
    // Cars of the traffic that both have in the same place, and all.
    std::pair<int, int> CompareWith(SecondPlayer& other, int players) {
        const RoomAsSeen his = other.Do([](Guest&) { return LookAtRoom(); }), ours = LookAtRoom();
        EXPECT_EQ(std::ranges::count_if(ours.players, [](int id) { return id > 0; }), players);
        EXPECT_EQ(ours.players, his.players);
        EXPECT_EQ(ours.master, his.master);
        int cars = 0, together = 0;
        for (std::size_t id = 0; id < ours.trafficCars.size(); ++id) {
            if (ours.trafficCars[id] == Vector3()) continue;
            ++cars;
            together += Distance(ours.trafficCars[id], his.trafficCars[id]) < 12;
        }
        return {together, cars};
    }
    // Milliseconds of this game's processor time for a frame, in the cheapest of 25 stretches: others who
    // keep the machine busy make the rest dearer.
    double CostOfFrame() {
        const int frames = 20;
        std::clock_t least = std::numeric_limits<std::clock_t>::max();
        for (int i = 0; i < 25; ++i) {
            const std::clock_t began = std::clock();
            player.Step(frames);
            least = std::min(least, std::clock() - began);
        }
        return 1e3 * double(least) / CLOCKS_PER_SEC / frames;
    }

    std::deque<SecondPlayer> others;
};

TEST_F(LongWaitFullRoom, EightGamesAgreeForTenMinutesThoughTheirMasterIsKilled) {
    Gather();
    ExpectOneRoom(seats);
    AllCruise();
    ExpectOneRoom(seats);
    others.front().Kill();
    others.pop_front();
    AllCruise();
    ExpectOneRoom(seats - 1);
    const double together = CostOfFrame();

    // Four of them race.
    Join(player, sprint);
    for (int i = 0; i < 3; ++i) others[i].Do([](Guest& he) { Join(he.player, sprint); });
    player.Wait(1);
    for (int i = 0; i < 3; ++i) others[i].Begin([](Guest& he) { he.player.WaitUntil("green", IsUnderWay); });
    player.Press("StartTogether");
    player.WaitUntil("green", IsUnderWay);
    for (int i = 0; i < 3; ++i) others[i].Finish();
    for (int i = 0; i < 3; ++i) {
        others[i].Begin([i](Guest& he) {
            he.player.Wait(0.3 * i); // who finishes at the same moment has no order
            PassGates(he.player, 0, CountGates());
        });
    }
    player.Wait(1);
    PassGates(player, 0, CountGates());
    for (int i = 0; i < 3; ++i) others[i].Finish();
    player.Wait(2);
    EXPECT_EQ(MissionLeaderboard::Contestants().size(), 4u);
    for (int i = 0; i < 3; ++i) EXPECT_EQ(Standings(), others[i].Do([](Guest&) { return Standings(); }));
    BackToTown(player);

    others.clear();
    player.Wait(15);
    const double alone = CostOfFrame();
    std::cout << Format("{0:F2} ms a frame with six others, {1:F2} alone\n", together, alone);
    EXPECT_LT(together - alone, 1);
}

} // namespace
} // namespace Lotmark::Joint
