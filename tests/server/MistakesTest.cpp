/*
 * Starts servers with settings that an operator may get wrong, such as an address that nobody
 * reaches, another region or another key file. The tests wait for a line in a server's log as the
 * sign that the mistake has been noticed, and then measure how long players search and where they
 * end up. The last one does this with a crowd, while one server cannot be reached and another
 * hangs.
 */
#include "tests/server/ClusterTest.h"

namespace engine::online {
namespace {

// What an operator gets wrong, and what his players notice of it.
class LongWaitMistakes : public ClusterTest {
protected:
    // The temporary socket finds a free port and gives it back when it is destroyed, so nobody
    // listens at the address that is returned.
    static std::string FreeAddress() {
        return "127.0.0.1:" + std::to_string(UdpSocket(Endpoint::Loopback()).Own().port);
    }
    bool Says(std::size_t server, const std::string& text) {
        return ReadText(LogFile(server)).value_or("").find(text) != std::string::npos;
    }
};

TEST_F(LongWaitMistakes, AServerThatNobodyReachesSpoilsNoSearch) {
    StartAll();
    AddServer({"--public", FreeAddress()});
    Await([&] { return Says(0, "No answer from") && Says(1, "No answer from"); });
    TestPlayer &lost = At(2), &host = At(0);
    lost.Create({});
    host.Create({});
    ASSERT_TRUE(GetsIn(lost) && GetsIn(host));
    auto search = [&] {
        Time start = Now();
        TestPlayer& player = At(1);
        EXPECT_EQ(FindsAny(player), host.Current() != nullptr);
        return Now() - start;
    };
    for (int i = 0; i < 20; ++i) ExpectWithin("a search", search(), 1s);

    // Only the room on the server that nobody reaches is left. The first search may be sent there
    // and take up to 5 s; the ten after it must not pay for that again.
    for (TestPlayer& player : players)
        if (&player != &lost) player.Disconnect();
    Run(1s);
    ExpectWithin("one tries the shut door", search(), 5s);
    for (int i = 0; i < 10; ++i) ExpectWithin("a search in vain", search(), 1s);
    Await([&] { return Says(2, "Players are not sent here"); });
}

TEST_F(LongWaitMistakes, AnAddressThatStopsWorkingIsLeftOutUntilItWorksAgain) {
    StartAll();
    std::uint16_t port = UdpSocket(Endpoint::Loopback()).Own().port;
    UdpRelay front({"127.0.0.1", port, KeyPair::OfFile(KeyFile()).Public()}, {});
    AddServer({"--public", "127.0.0.1:" + std::to_string(front.Address().port)}, port);
    TestPlayer& host = At(2);
    host.Create({});
    ASSERT_TRUE(GetsIn(host));
    Await([&] { return FindsAny(At(1)); });

    // Only the way to the server is cut: it still runs and its room still stands, so a search is
    // sent there in vain.
    front.isCut = true;
    TestPlayer& unlucky = At(1);
    Time start = Now();
    EXPECT_FALSE(FindsAny(unlucky));
    ExpectWithin("who is sent there comes back", Now() - start, 5s);
    Await([&] { return Says(1, "No answer from"); });

    front.isCut = false;
    Await([&] { return Says(1, "again"); });
    EXPECT_TRUE(FindsAny(unlucky));
}

TEST_F(LongWaitMistakes, AServerSaysWhyItIsAlone) {
    StartAll();
    AddServer({"--region", "ue"});
    Path otherKey = folders.data / "other.key";
    KeyPair::OfFile(otherKey);
    AddServer({"--key", otherKey});
    AddServer({"--public", "127.0.0.1:" + std::to_string(servers[0].Address().port)});
    // Another key is counted before another region. Server 2 sees server 3 with another key and 0,
    // 1 and 4 in other regions; server 3 sees all four others with another key, so none is left to
    // count by region.
    Await([&] {
        return Says(2, "1 with another key file, and 3 of other regions") &&
               Says(3, "4 with another key file, and 0 of other regions") &&
               Says(4, "Another server also says");
    });
    EXPECT_FALSE(Says(1, "alone"));
    EXPECT_THROW(AddServer({"--key", folders.data / "missing.key"}), std::exception);
}

TEST_F(LongWaitMistakes, OneNodeIsEnoughForNames) {
    nodes.StartAlone(0);
    for (int i = 0; i < 2; ++i) AwaitClaims(AddServer({"--nats", nodes.Url(0)}).Address());
    TestPlayer &first = At(0), &second = At(1);
    ASSERT_TRUE(GetsInto("ours", first) && GetsInto("ours", second));
    EXPECT_EQ(second.Me(), 2);
}

// As the game does it: search, and make a room if there is none; or meet a friend under a name.
TEST_F(LongWaitMistakes, AThousandPlayersNoticeNeitherALostServerNorOneThatHangs) {
    constexpr int Players = 999, Good = 3;
    StartAll(Good);
    AddServer({"--public", FreeAddress()});
    AddServer();
    Await(
        [&] { return Says(0, "No answer from") && Says(1, "No answer from") && Says(2, "No answer from"); });
    for (int server : {3, 4}) {
        TestPlayer& host = At(server);
        host.Create({});
        ASSERT_TRUE(GetsIn(host));
    }
    kill(servers[4].Id(), SIGSTOP);

    struct Visit {
        TestPlayer* player;
        Time asked{};
        std::optional<Time> taken = {};
    };
    std::vector<Visit> visits;
    auto look = [&] {
        for (std::size_t i = 0; i < visits.size(); ++i) {
            auto& [player, asked, taken] = visits[i];
            if (taken || player->DetailedState() == ClientState::ConnectingToServer) continue;
            if (player->Current()) {
                taken = Now() - asked;
            } else if (player->DetailedState() == ClientState::InLobby) {
                // Back in the lobby after the first request means that it failed. The clock keeps
                // running from that first one, so failed tries count in the time, and who searched
                // in vain now makes a room.
                bool isFirst = asked == Time();
                if (isFirst) asked = Now();
                if (i % 3 == 0)
                    player->JoinOrCreate("friends " + std::to_string(i / 6), {.visible = false});
                else
                    isFirst ? player->JoinRandom() : player->Create({.capacity = 16});
            }
        }
    };
    while (visits.size() < Players) {
        // Players 0 and 1 dial server 0, 2 and 3 server 1, 4 and 5 server 2. So the friends 0 and
        // 3, or 6 and 9, always come from different servers.
        chosenServer = servers[visits.size() / 2 % Good].Address();
        visits.push_back({&Add()});
        Dial(*visits.back().player);
        for (Time end = Now() + 60ms; Now() < end; look()) Step();
    }
    Await([&] {
        return look(),
               std::ranges::all_of(visits, [](const Visit& visit) { return visit.taken.has_value(); });
    });

    std::vector<Time> times;
    for (const Visit& visit : visits) times.push_back(*visit.taken);
    std::ranges::sort(times);
    std::cout << "half within " << times[Players / 2] / 1ms << " ms, 98 % within "
              << times[Players * 98 / 100] / 1ms << " ms, all within " << times.back() / 1ms << " ms"
              << std::endl;
    // The median stands for the load of the machine: 10 ms would add 200 ms, for limits of 1.2 s
    // and 10.2 s.
    const Time busy = 20 * times[Players / 2]; // others may use the machine too
    EXPECT_LT(times[Players * 98 / 100], 1s + busy);
    EXPECT_LT(times.back(), 10s + busy);
    // The last pair is 990 and 993; player 996 would need a 999, who does not exist, and is left
    // out.
    for (int i = 0; i + 3 < Players; i += 6)
        EXPECT_EQ(visits[i].player->Current()->players.size(), 2u) << "friends " << i / 6;
}

} // namespace
} // namespace engine::online
