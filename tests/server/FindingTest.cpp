/*
 * Checks that players on different servers come into the same room, whether they search, use a
 * name or rejoin, and that a full server passes them on. The servers learn of each other's rooms
 * through NATS, and a client is led to the right one without the test dialing again. Most tests
 * start the cluster, put players on chosen servers and compare room names, player numbers or
 * times. The last ones check what NATS gets to see, what a refused login does, and that memory and
 * names do not pile up.
 */
#include "engine/online/WhyAlone.h"
#include "engine/online/link/Host.h"
#include "server/NatsDirectory.h"
#include "tests/server/ClusterTest.h"

namespace engine::online {
namespace {

class LongWaitFinding : public ClusterTest {
protected:
    void ExpectToMeet(const ServerAddress& first, const ServerAddress& second, Time limit) {
        TestPlayer &a = At(first, Add()), &b = Add();
        a.Create({.properties = {{"C0", 3}}, .filterKeys = {"C0"}});
        ASSERT_TRUE(GetsIn(a));
        int connects = 0;
        // Added before the dial, so the first connection counts too. One in all, with one
        // "joined", means that b's program notices nothing of the move to the other server.
        b.On(b.Connected, [&] { ++connects; });
        At(second, b);
        Time start = Now();
        ASSERT_TRUE(FindsAny(b, {}, {"C0 = 3"}));
        ExpectWithin("with the other", Now() - start, limit);
        EXPECT_EQ(b.Current()->name, a.Current()->name);
        EXPECT_EQ(std::ranges::count(b.heard, "joined"), 1);
        EXPECT_EQ(connects, 1);
        EXPECT_NEAR(a.ServerTime(), b.ServerTime(), 20);

        EXPECT_FALSE(FindsAny(At(second, Add()), {}, {"C0 = 4"}));
        // Versions are kept apart: the search passes over a's room, and even its name leads to a
        // separate room with one player.
        TestPlayer& newer = At(second, Add(), {.version = "2"});
        EXPECT_FALSE(FindsAny(newer));
        ASSERT_TRUE(GetsInto(a.Current()->name, newer));
        EXPECT_EQ(newer.Current()->players.size(), 1u);
    }
};

TEST_F(LongWaitFinding, ARandomJoinFindsTheRoomOfAnotherServer) {
    StartAll();
    ExpectToMeet(servers[0].Address(), servers[1].Address(), 500ms);
    // Waits until the third server can claim names, so that the search below fails because of the
    // region and not because the server is still starting.
    AwaitClaims(AddServer({"--region", "us"}).Address());
    EXPECT_FALSE(FindsAny(At(2)));
}

TEST_F(LongWaitFinding, WhoIsAloneHearsOfThoseOnAnotherServer) {
    StartAll();
    TestPlayer &first = At(0), &second = At(0), &third = At(1);
    auto findsCompany = [&] {
        int found = 0;
        Subscription hearing = third.CompanyFound.Add([&] { ++found; });
        Run(2s);
        third.SeekCompany();
        Run(500ms);
        return found == 1;
    };
    // Both seats are taken, so the third player is counted two others but finds no place. His own
    // room then says "full" as the reason, and no company is announced until a room with a third
    // seat stands.
    first.Create({.capacity = 2});
    ASSERT_TRUE(GetsIn(first) && FindsAny(second));
    Run(2s); // the servers tell each other every second
    int players = 0;
    third.On(third.PlayersCounted, [&](int counted) { players = counted; });
    third.CountPlayers();
    ASSERT_FALSE(FindsAny(third));
    EXPECT_EQ(players, 2);
    third.Create({});
    ASSERT_TRUE(GetsIn(third));
    EXPECT_EQ(third.Current()->Property(0, WhyAloneKey), Value("full"));
    EXPECT_FALSE(findsCompany());
    second.Leave(false);
    first.Leave(false);
    Run(100ms);
    first.Create({.capacity = 3});
    ASSERT_TRUE(GetsIn(first) && FindsAny(second, {}, {.avoided = third.Current()->name}));
    EXPECT_TRUE(findsCompany());
}

TEST_F(LongWaitFinding, AlsoOnABadLine) {
    nodes.StartAll();
    std::deque<UdpRelay> relays;
    for (int i = 0; i < 2; ++i) {
        // The relay needs the server's port and the server needs the relay's address, so a free
        // port is picked before either exists. The temporary socket gives it back at once for the
        // server to take.
        std::uint16_t port = UdpSocket(Endpoint::Loopback()).Own().port;
        relays.emplace_back(ServerAddress{"127.0.0.1", port, KeyPair::OfFile(KeyFile()).Public()},
                            LineFaults{.delay = 50ms, .loss = 0.05f});
        std::string front = "127.0.0.1:" + std::to_string(relays.back().Address().port);
        AwaitClaims(AddServer({"--public", front}, port).Address());
    }
    ExpectToMeet(relays[0].Address(), relays[1].Address(), 3s);
}

TEST_F(LongWaitFinding, ARaceForANameMakesOneRoom) {
    StartAll();
    std::vector<TestPlayer*> racers;
    for (int i = 0; i < 40; ++i) racers.push_back(&Add());
    auto count = [&](ClientState state) {
        return std::ranges::count(racers, state, &TestPlayer::DetailedState);
    };
    for (int round = 0; round < 100; ++round) {
        for (std::size_t i = 0; i < racers.size(); ++i) {
            chosenServer = servers[i % 2].Address();
            Dial(*racers[i]);
        }
        Await([&] { return count(ClientState::InLobby) == 40; });
        for (TestPlayer* racer : racers) racer->JoinOrCreate("race " + std::to_string(round), {});
        Await([&] { return count(ClientState::Joining) == 0; });
        // Each room numbers its players from 1, so a second room would repeat numbers: two rooms
        // of 20 would give only 20 different ones. With a single room of 32 seats, 32 differ and 8
        // racers are back in the lobby.
        std::set<Actor> actors;
        for (TestPlayer* racer : racers)
            if (racer->Current()) actors.insert(racer->Me());
        ASSERT_EQ(actors.size(), 32u) << "round " << round;
        ASSERT_EQ(count(ClientState::InLobby), 8) << "round " << round;
    }
}

TEST_F(LongWaitFinding, ARejoinFindsItsSeatThroughAnyServer) {
    StartAll();
    for (bool isNamed : {false, true}) {
        TestPlayer &a = At(0), &b = Add();
        isNamed ? a.JoinOrCreate("ours", KeepsSeats) : a.Create(KeepsSeats);
        ASSERT_TRUE(GetsIn(a));
        ASSERT_TRUE(GetsInto(a.Current()->name,
                             At(b.relay.emplace(servers[0].Address(), LineFaults()).Address(), b)));
        Actor actor = b.Me();
        Kill(b);
        At(servers[1].Address(), b).Rejoin(a.Current()->name);
        EXPECT_TRUE(GetsIn(b));
        EXPECT_EQ(b.Me(), actor);
        // The room is on server 0 and the rejoin goes through server 1. Number 2 again means that
        // he has his old seat and not a new one.
        EXPECT_EQ(actor, 2);
    }
}

TEST_F(LongWaitFinding, AFullServerSendsPlayersToOneWithSpace) {
    StartAll(3);
    Host full("127.0.0.1:0", KeyFile(), "content/Online/rights.json");
    server::NatsDirectory directory(
        {{nodes.Urls(), nodes.Login(), nodes.Authority()}, "eu", full.Own(), KeyFile()},
        [&] { full.Wake(); });
    full.Rooms().mostPlayers = 0;
    full.Rooms().UseDirectory(directory);
    // The thread's destructor requests a stop and then joins. The callback turns that request into
    // Stop, without which Run would not return and the join would wait forever.
    std::jthread serving([&](std::stop_token stop) {
        std::stop_callback stopping(stop, [&] { full.Stop(); });
        full.Run();
    });
    AwaitClaims(full.AddressOnThisMachine());

    kill(servers[1].Id(), SIGSTOP);
    for (int i = 0; i < 20; ++i) {
        TestPlayer& player = At(full.AddressOnThisMachine(), Add());
        Time start = Now();
        player.Create({.visible = false});
        EXPECT_TRUE(GetsIn(player));
        EXPECT_LT((Now() - start) / 1ms, 1000);
    }

    // Server 1 is still stopped, so now no server has space and the player has to be told so.
    for (int server : {0, 2}) servers[server].End(SIGTERM);
    TestPlayer& late = At(full.AddressOnThisMachine(), Add());
    EXPECT_FALSE(FindsAny(late));
    EXPECT_EQ(late.heard, Lines{"MaxCcuReached"});
}

TEST_F(LongWaitFinding, NatsLearnsNoTextsAndCanDoNoHarm) {
    StartAll();
    Outsider().Subscribe(">");
    Run(200ms);
    // Dots, stars, > and blanks have a meaning in NATS subjects, and a line break ends a line of
    // its protocol. The name is filled up to the longest allowed.
    std::string name = "a.*.> secret\r\n";
    name.resize(limits::Name, '>');
    TestPlayer &a = At(0), &b = At(1);
    ASSERT_TRUE(
        GetsInto(name, a, {.lobby = "secret *", .properties = {{"C0", "secret"}}, .filterKeys = {"C0"}}));
    ASSERT_TRUE(GetsInto(name, b));
    EXPECT_EQ(b.Me(), 2);
    EXPECT_TRUE(FindsAny(At(1), "secret *", {"C0 = 'secret'"}));
    a.Observe(a.AddView(false), 0, {.write = [](Values& values) { values.push_back("secret"); }});
    Run(500ms);

    std::set<std::string> subjects;
    for (const auto& message : Outsider().Take()) {
        EXPECT_EQ((message.subject + message.reply).append(AsText(message.bytes)).find("secret"),
                  std::string::npos);
        subjects.insert({message.subject, message.reply});
    }
    std::erase_if(subjects, [](const std::string& subject) {
        return !subject.starts_with("rooms.") && !subject.starts_with("$KV");
    });
    // Makes sure that the loop below has subjects to send its garbage to.
    EXPECT_GE(subjects.size(), 6u);
    for (std::size_t size : {0, 1, 31, 32, 33, 200, 4000, 100'000})
        for (const std::string& subject : subjects)
            for (Bytes bytes : {SecureRandomBytes(size), Bytes(size, '[')})
                Outsider().Publish({subject, "rooms.reply.x.1", bytes});
    Run(1s);
    EXPECT_TRUE(FindsAny(At(1), "secret *"));
    for (ServerProcess& server : servers) EXPECT_EQ(server.End(SIGTERM), 0);
}

TEST_F(LongWaitFinding, WithWrongCredentialsAServerSaysSoOnceAndServesAlone) {
    StartAll(1);
    WriteText(folders.data / "wrong", "rooms\nguesswork\n");
    AddServer({"--nats-login", folders.data / "wrong"});
    Run(11s);
    TestPlayer& first = At(1);
    first.Create({});
    EXPECT_TRUE(GetsIn(first) && FindsAny(At(1)));
    EXPECT_FALSE(FindsAny(At(0)));
    std::string log = ReadText(LogFile(1)).value_or("");
    // In 11 s there is time to try again, which must not add a second line.
    EXPECT_EQ(std::ranges::count(log, '\n'), 1) << log;
    EXPECT_TRUE(log.find("refuses the credentials") != log.npos && log.find("guesswork") == log.npos) << log;
}

TEST_F(LongWaitFinding, TenMinutesOfComingAndGoingLeaveNothingBehind) {
    StartAll();
    std::vector<TestPlayer*> crowd;
    for (int i = 0; i < 40; ++i) crowd.push_back(&Add());
    Random random(1);
    int visits = 0;
    auto churn = [&](Time duration) {
        for (Time end = Now() + duration; Now() < end; Run(20ms)) {
            TestPlayer& player = *crowd[random.Range(0, 40)];
            player.heard.clear();
            chosenServer = servers[random.Range(0, 2)].Address();
            // Eight visits share a name. Of four visits one is a random join, one creates and two
            // go by name: visit 5 creates in lobby "0", 6 and 7 join or create "0", and 8 searches
            // there, as the name is made before the count goes up.
            std::string name = std::to_string(visits / 8);
            const RoomOptions options{.lobby = name, .capacity = 4, .emptyRoomLife = 2000, .seatTime = 1000};
            if (player.DetailedState() != ClientState::InLobby)
                Dial(player);
            else if (++visits % 4 == 0)
                player.JoinRandom(name);
            else
                visits % 4 == 1 ? player.Create(options) : player.JoinOrCreate(name, options);
        }
    };
    churn(1min);
    std::array before{servers[0].Megabytes(), servers[1].Megabytes()};
    // Shows that the count does see names; otherwise the zero at the end would prove nothing.
    EXPECT_GT(NamesInBucket(), 0);
    churn(9min);
    for (int i = 0; i < 2; ++i) {
        std::cout << visits << " visits, from " << before[i] << " to " << servers[i].Megabytes() << " MB\n"
                  << *ReadText(LogFile(i));
        EXPECT_NEAR(servers[i].Megabytes(), before[i], 5);
        EXPECT_NE(ReadText(LogFile(i))->find(", deliveries "), std::string::npos);
    }
    for (TestPlayer* player : crowd) player->Disconnect();
    Run(20s);
    EXPECT_EQ(NamesInBucket(), 0);
}

} // namespace
} // namespace engine::online
