/*
 * Runs games against several server processes that are linked by NATS nodes, and checks that
 * players meet again in one room after a server ends or hangs, or after NATS has been gone. The
 * measure is one query, which names the room while a given number of players drive in it. Guests
 * act through Do, or through Begin and Finish where the games have to play on at the same time. A
 * loss is announced first, then caused, and then the reunion is waited for and timed.
 */
#include "engine/online/RoomClient.h"
#include "engine/online/link/KeyPair.h"
#include "framework/networking/Networking.h"
#include "tests/app/session/RoomTest.h"
#include "tests/support/NatsNodes.h"

namespace Lotmark::Multiplayer {
namespace {

using namespace engine;

class LongWaitSeveralServers : public RoomTest {
public:
    // In place of the one server that was named at the start.
    static void UseRegions(const Path& content) {
        // The folder goes in front of those already there, and the server named earlier is dropped
        // so that the list in the folder decides.
        folders.content.insert(folders.content.begin(), content);
        online::chosenServer.reset();
    }
    // The name of the room while so many drive in it; otherwise empty.
    static std::string SharedRoom(int players = 2) {
        const online::RoomClient* client = Nembrio::Networking::Client();
        const online::Room* room = client && !client->IsOffline() ? client->Current() : nullptr;
        // The count has to match exactly: with three players in the room, SharedRoom(2) is empty
        // and SharedRoom(3) gives the name. Having no client, being offline or lacking a car gives
        // the empty answer too.
        return room && room->ActivePlayers() == players && RoomCars::GetLocalCar() && Car() ? room->name : "";
    }
};

TEST_F(LongWaitSeveralServers, TwoGamesMoveOnTogetherWhenTheirServerEnds) {
    using namespace std::chrono_literals;
    Begin();
    online::NatsNodes nodes(folders.data / "nats");
    nodes.StartAll();
    const Path key = folders.data / "server.key", content = folders.data / "content";
    online::KeyPair::OfFile(key); // with NATS no server makes one
    online::ServerProcess first(key, {}, 0, nodes.Arguments()), second(key, {}, 0, nodes.Arguments());
    auto list = [&](const std::string& addresses) {
        // The text lands between two quotes, so a caller with several addresses supplies the
        // quotes and comma between them: A", "B becomes ["A", "B"].
        WriteText(content / "Online/regions.json", R"({"eu": [")" + addresses + R"("]})");
    };
    UseRegions(content);
    player.KeepToWallClock();

    // At first each knows one server, so the room is on the first and the other player has to be sent there.
    list(first.Address().Text());
    PressDrive();
    WaitForLevel();
    WaitForRoom(player);
    list(second.Address().Text());
    SecondPlayer other(player, second.Address());
    other.Do(
        [](Guest& he) {
            he.Begin();
            UseRegions(he.text);
            he.PressDrive();
            he.WaitForLevel();
            WaitForRoom(he.player);
        },
        content.string());
    list(first.Address().Text() + R"(", ")" + second.Address().Text());
    player.WaitUntil("both in one room", [] { return !SharedRoom().empty(); });

    Expect("DisconnectByServerLogic");
    other.Do([](Guest& he) { he.Expect("DisconnectByServerLogic"); });
    online::Time end = online::SteadyNow();
    first.End(SIGTERM);
    // The loss is waited for first: right after the server's end the old room may still look
    // shared, and the second wait would pass at once.
    auto meetsAgain = [](Player& who) {
        who.WaitUntil("the loss", [] { return SharedRoom().empty(); });
        who.WaitUntil("the room anew", [] { return !SharedRoom().empty(); });
        WaitForRoom(who);
    };
    // Both games must wait side by side, since neither sees two players until the other is back.
    other.Begin([meetsAgain](Guest& he) {
        meetsAgain(he.player);
        return SharedRoom();
    });
    meetsAgain(player);
    EXPECT_EQ(other.Finish(), SharedRoom());
    std::cout << "both drive again after " << (online::SteadyNow() - end) / 1ms << " ms" << std::endl;
    EXPECT_LT((online::SteadyNow() - end) / 1ms, 10'000);

    Vector3 from = Car()->Transform().Position();
    player.Hold("Throttle", 2);
    EXPECT_GT(CarDistanceTo(from), 1);
}

// Three friends, each of whom has joined by a server of his own.
class LongWaitThreeGames : public LongWaitSeveralServers {
protected:
    void TearDown() override {
        others.clear();
        LongWaitSeveralServers::TearDown();
    }

    void Gather() {
        Begin();
        nodes.emplace(folders.data / "nats").StartAll();
        const Path key = folders.data / "server.key";
        online::KeyPair::OfFile(key); // with NATS no server makes one
        for (int i = 0; i < 3; ++i) servers.emplace_back(key, Path(), 0, nodes->Arguments());
        // We take servers[0] and the guests take servers[1] and servers[2], yet all three must end
        // in one room.
        online::chosenServer = servers[0].Address();
        player.KeepToWallClock();
        PressDrive();
        WaitForLevel();
        WaitForRoom(player);
        for (int i : {1, 2}) others.emplace_back(player, servers[i].Address()).DriveOff();
        ExpectReunion("the start");
    }
    // A player whom a busy machine has held up hurries afterwards, so his own seconds are too short.
    void WaitForServers(int seconds) {
        const online::Time end = online::SteadyNow() + std::chrono::seconds(seconds);
        player.WaitUntil("the time", [end] { return online::SteadyNow() >= end; });
    }
    static void Meet(Player& who) {
        // This limit lies above the 45 s allowed in ExpectReunion, so that a late reunion can
        // still be timed and reported.
        who.WaitUntil(
            "all three", [] { return !SharedRoom(3).empty(); }, 90);
    }
    void ExpectReunion(const char* what) {
        const online::Time start = online::SteadyNow();
        for (int i : {0, 1}) others[i].Begin([](Guest& he) { Meet(he.player); });
        Meet(player);
        for (int i : {0, 1}) others[i].Finish();
        const auto seconds = (online::SteadyNow() - start) / std::chrono::seconds(1);
        std::cout << "together " << seconds << " s after " << what << std::endl;
        EXPECT_LE(seconds, 45);
    }
    void ExpectLoss(const char* cause) {
        Expect(cause);
        for (SecondPlayer& other : others) other.Do([](Guest& he) { he.Expect(he.text); }, cause);
    }

    std::optional<online::NatsNodes> nodes;
    std::deque<online::ServerProcess> servers;
    std::deque<SecondPlayer> others; // the friends come first
};

// We are on a mission when NATS is back.
TEST_F(LongWaitThreeGames, ThatWerePartedMeetAgainAndNobodyLeavesHisMission) {
    Gather();
    AddLevel("first", "Docks");
    Play("first");
    ExpectLoss("DisconnectByServerLogic");
    nodes->KillAll();
    servers[0].Restart();
    WaitForServers(20);
    EXPECT_FALSE(SharedRoom(1).empty()) << "he has company without NATS";
    nodes->StartAll();
    // Noted while we are alone. The friends have to come to us, so level, room and seat must be
    // the same afterwards.
    const std::string room = SharedRoom(1);
    const int seat = Nembrio::Networking::myID();
    ExpectReunion("the return of NATS");
    EXPECT_TRUE(LevelName() == "first" && SharedRoom(3) == room && Nembrio::Networking::myID() == seat);
    GameplayCommands::LeaveMissionAndLoadLevel0();
    WaitForLevel();

    ExpectLoss("DisconnectByClientTimeout");
    // A stopped process keeps its connections but sends nothing, so this loss shows by silence and
    // not by a word from the server.
    kill(servers[0].Id(), SIGSTOP);
    WaitForServers(25);
    kill(servers[0].Id(), SIGCONT);
    ExpectReunion("the server's hang");
}

// Two strangers in a room of their own have a free seat for each of them.
TEST_F(LongWaitThreeGames, MeetAgainBesideStrangersWhoStayWhereTheyAre) {
    Gather();
    for (int i = 0; i < 2; ++i) {
        // Our room's name is read here and handed over before he drives off, so that he avoids it
        // when he gets a room.
        others.emplace_back(player, servers[0].Address())
            .Do([](Guest& he) { Nembrio::Networking::avoidedRoom = he.text; }, SharedRoom(3));
        others.back().DriveOff();
    }
    static int roomsEntered = 0;
    auto countRooms = [] {
        // The static subscription is made at the first call alone; later calls just set the count
        // back. It counts this game's own entries, not those of other players.
        static Subscription counting = Nembrio::Networking::PlayerConnectedEvent.Add(
            [](const auto& who) { roomsEntered += who == Nembrio::Networking::myPlayer(); });
        roomsEntered = 0;
    };
    auto room = [](Guest&) { return SharedRoom(2); };
    const std::string theirs = others[2].Do(room);
    EXPECT_TRUE(!theirs.empty() && others[3].Do(room) == theirs);

    ExpectLoss("DisconnectByServerLogic");
    nodes->KillAll();
    for (online::ServerProcess& server : servers) server.Restart();
    WaitForServers(20);
    // Counting starts after the moves of the outage and before NATS is back. From then on a friend
    // may enter one room at most and a stranger none.
    countRooms();
    for (SecondPlayer& other : others) other.Do([=](Guest&) { countRooms(); });
    nodes->StartAll();
    ExpectReunion("the return of NATS");
    // More time, so that a needless late move would be counted as well.
    WaitForServers(35);
    Meet(player);
    EXPECT_LE(roomsEntered, 1);
    for (int i = 0; i < 4; ++i) EXPECT_LE(others[i].Do([](Guest&) { return roomsEntered; }), i < 2 ? 1 : 0);
    for (int i : {2, 3}) EXPECT_EQ(others[i].Do(room), theirs);
}

} // namespace
} // namespace Lotmark::Multiplayer
