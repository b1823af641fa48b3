/*
 * Kills, hangs and restarts server processes and NATS nodes, then measures how soon players are
 * back in a room and checks whose room it is. Bystanders talk on a thread of their own beside some
 * tests, to show that a server goes on relaying meanwhile. The friends of the longer tests work in
 * two halves: handlers of client events note what is due and when, and Live does it once the time
 * has come. So nobody dials again, departs or looks for company of his own accord unless a test
 * lets Live run.
 */
#include "engine/base/Format.h"
#include "engine/online/Stays.h"
#include "engine/online/client/LostRoom.h"
#include "engine/online/link/Dialer.h"
#include "tests/server/ClusterTest.h"

#include <future>

namespace engine::online {
namespace {

// Two who talk in a room of their own, on a thread that waits for nothing else.
class Bystanders {
public:
    explicit Bystanders(const ServerAddress& server)
        : thread([this, server](std::stop_token stop) { Talk(server, stop); }) {
        seated.get_future().wait();
    }
    // The thread writes the counters without a lock, so they are read only after the join. Heard
    // must equal sent, so a message that is lost fails the test just as a late one does.
    ~Bystanders() {
        thread.request_stop();
        thread.join();
        std::cout << "bystanders: " << heard << " messages, the latest after " << latest / 1ms << " ms"
                  << std::endl;
        EXPECT_GT(heard, 0u);
        EXPECT_EQ(heard, sent.size());
        EXPECT_LT(latest / 1ms, 500); // a server that waits for a dead node does so for longer
    }

private:
    void Talk(const ServerAddress& server, std::stop_token stop) {
        RoomClient speaker, listener;
        auto run = [&](Time duration) {
            for (Time end = SteadyNow() + duration; SteadyNow() < end; std::this_thread::sleep_for(1ms))
                for (RoomClient* client : {&speaker, &listener}) {
                    client->Update(); // or its line takes it for one that hangs
                    while (client->Dispatch()) {
                    }
                }
        };
        for (RoomClient* client : {&speaker, &listener}) {
            client->Connect({}, DialServers({{"", server}}, folders.data / NewGuid().Text()));
            // Asks again every 100 ms, up to 100 times or some 10 s. If all tries fail, seated is
            // set all the same, and the missing messages show in the destructor.
            for (int i = 0; i < 100 && !client->Current(); ++i, run(100ms))
                client->JoinOrCreate("bystanders", {.visible = false});
        }
        seated.set_value();
        // Matches by position: with two heard so far, the next is taken for sent[2]. That holds as
        // long as calls arrive in order and none is lost; more heard than sent makes at() throw.
        Subscription hearing = listener.Called.Add([&](const std::string&, const Values&) {
            latest = std::max(latest, SteadyNow() - sent.at(heard++));
        });
        for (; !stop.stop_requested(); run(20ms)) {
            sent.push_back(SteadyNow());
            speaker.Call(Target::Others(), "RecivedInput", {1, 1.0f});
            speaker.Flush();
        }
        run(200ms);
    }

    std::promise<void> seated;
    std::vector<Time> sent;
    std::size_t heard = 0;
    Time latest{};
    // Last, because members are initialised in this order and the thread uses the others from its
    // start.
    std::jthread thread;
};

class LongWaitDeaths : public ClusterTest {
protected:
    Time TimeUntilIn(const std::string& name, int server) {
        return TimeUntil(servers[server].Address(),
                         [&](TestPlayer& player) { return GetsInto(name, player); });
    }
    Time TimeUntilFound(int server) {
        return TimeUntil(servers[server].Address(), [&](TestPlayer& player) { return FindsAny(player); });
    }
};

TEST_F(LongWaitDeaths, AServerTakesOnlyItsOwnRoomsAlong) {
    StartAll(3);
    Bystanders bystanders(servers[1].Address());
    TestPlayer &victim = At(0), &dismissed = At(2);
    ASSERT_TRUE(GetsInto("killed", victim) && GetsInto("ended", dismissed));

    EXPECT_EQ(servers[2].End(SIGTERM), 0);
    EXPECT_TRUE(GetsInto("ended", At(1)));
    EXPECT_EQ(dismissed.heard.back(), "DisconnectByServerLogic");

    // SIGKILL leaves no time for a farewell: the victim learns of it only by his timeout, and the
    // name may take up to 8 s until it can be had on server 1.
    servers[0].End(SIGKILL);
    Time death = Now();
    EXPECT_TRUE(GetsInto("killed", At(1)));
    ExpectWithin("who does not know of the death gets in", Now() - death, 8s);
    Await([&] { return victim.heard.back() == "DisconnectByClientTimeout"; });
    // The dead server stands first in the list, so reaching the lobby shows that the dial goes on
    // to the next address.
    victim.Connect({}, DialServers({{"", servers[0].Address()}, {"", servers[1].Address()}}, victim.keyFile));
    Await([&] { return victim.DetailedState() == ClientState::InLobby; });
}

// Each in turn, so that the bucket's leader and the node of each server are among them.
TEST_F(LongWaitDeaths, OneNodeIsHardlyMissed) {
    StartAll();
    Bystanders bystanders(servers[1].Address());
    ASSERT_TRUE(GetsInto("kept", At(0)));
    for (int node = 0; node < NatsNodes::Count; ++node) {
        Time death = Now();
        nodes.Kill(node);
        ExpectWithin("look-ups", TimeUntilFound(1), 1s);
        AwaitClaims(servers[1].Address());
        ExpectWithin("claims", Now() - death, 10s);
        nodes.Start(node);
        Run(6s);
    }
    TestPlayer& last = At(1);
    ASSERT_TRUE(GetsInto("kept", last));
    EXPECT_EQ(last.Current()->players.size(), 2u);
}

TEST_F(LongWaitDeaths, WithoutNatsEachServesAloneUntilItIsBack) {
    StartAll(1);
    Bystanders bystanders(servers[0].Address());
    ASSERT_TRUE(GetsInto("old", At(0)));
    nodes.KillAll();
    AddServer();
    Run(16s); // all claims run out
    EXPECT_TRUE(FindsAny(At(0)) && GetsInto("old", At(0)));
    EXPECT_FALSE(GetsInto("new", At(0)) || FindsAny(At(1)));
    TestPlayer& loner = At(1);
    // A room without a chosen name can be had even now. It is hidden, so that the search through
    // server 1 below can succeed only with the room on server 0.
    loner.Create({.visible = false});
    EXPECT_TRUE(GetsIn(loner));

    Time back = Now();
    nodes.StartAll();
    ExpectWithin("look-ups", TimeUntilFound(1), 10s);
    // The first player of a room is number 1, so that number would mean that the room was made
    // again here instead of being found on server 0.
    TimeUntil(servers[1].Address(), [&](TestPlayer& player) {
        bool isIn = GetsInto("old", player);
        EXPECT_NE(player.Me(), 1) << "a second room of this name";
        return isIn;
    });
    ExpectWithin("old names", Now() - back, 10s);
    AwaitClaims(servers[1].Address());
    ExpectWithin("new names", Now() - back, 25s); // the nodes may need two elections, of up to 9 s each
    Await([&] { return NamesInBucket() == 2; });
}

TEST_F(LongWaitDeaths, AServerThatWakesUpLeavesItsNameToTheNewHolder) {
    StartAll();
    ASSERT_TRUE(GetsInto("name", At(0), {.lobby = "old", .emptyRoomLife = 60'000}));
    kill(servers[0].Id(), SIGSTOP);
    Run(20s);
    TestPlayer& heir = At(1);
    ASSERT_TRUE(GetsInto("name", heir, {.properties = {{"new", true}}}));
    kill(servers[0].Id(), SIGCONT);
    // Asked at once after the waking and again 6 s later, through both servers: each time the name
    // must lead to the heir's room, which the property "new" marks.
    for (Time wait : {0s, 6s}) {
        Run(wait);
        for (int server : {0, 1}) {
            TestPlayer& player = At(server);
            ASSERT_TRUE(GetsInto("name", player));
            EXPECT_EQ(player.Current()->Property(0, "new"), Value(true));
        }
    }
    EXPECT_FALSE(FindsAny(At(1), "old")) << "nobody has waited for that room";
    servers[0].End(SIGTERM);
    // The former holder has ended, and must not have taken along the name that is now the heir's.
    EXPECT_EQ(NamesInBucket(), 1);
}

// Each knows one server, and does what the game does.
class LongWaitFriends : public LongWaitDeaths {
protected:
    struct Friend {
        TestPlayer& player;
        int server;
        std::string room = {};
        std::optional<Time> nextDial = {};
        Time nextLook{};
        Time drive{}; // until he stands, and goes where he was told of others
        std::optional<Time> departure = {};
        bool leavesForStrangers = false;
        std::string avoided = {};
        bool isOnMission = false; // so he leaves no room of his own accord
        // Set on joining and exchanged for false when the loss is counted, so leaving and then
        // losing the line counts once.
        bool isInRoom = false;
        int losses = 0; // of rooms
    };

    void Gather(int count) {
        StartAll(3);
        for (int i = 0; i < count; ++i) Accompany(friends.emplace_back(Add(), i % 3));
        AwaitAllTogether(30s);
    }
    void Accompany(Friend& his) {
        TestPlayer& player = his.player;
        auto joinAny = [&] { player.JoinRandom({}, {.avoided = his.avoided}); };
        auto join = [&, joinAny] {
            if (his.room.empty()) return joinAny();
            if (lostRoom) lostRoom->name = his.room; // else it is that of whom the program lost last
            player.Rejoin(his.room);
        };
        for (auto* inLobby : {&player.Connected, &player.Left}) player.On(*inLobby, join);
        player.On(player.JoinFailed, joinAny);
        // The capacity of 8 is what AreTogether looks for, and the 10 s that an empty room lives
        // are why MeetAt waits for 11 s.
        player.On(player.RandomJoinFailed,
                  [&] { player.Create({.capacity = 8, .emptyRoomLife = 10'000, .seatTime = 20'000}); });
        player.On(player.Joined, [&] {
            his.room = player.Current()->name;
            his.nextLook = Now() + 30s + his.server * 300ms; // in the same second as the others
            his.isInRoom = true;
            if (his.isOnMission) player.SetProperty(player.Me(), StaysKey, true);
        });
        auto expectsOthers = [&](bool areStrangers) {
            return [&, areStrangers] {
                his.departure = Now() + his.drive;
                his.leavesForStrangers = areStrangers;
            };
        };
        player.On(player.FriendsFound, expectsOthers(false));
        player.On(player.CompanyFound, expectsOthers(true));
        player.On(player.Disconnected, [&](Cause cause) {
            his.nextDial = Now() + (cause == Cause::DisconnectByServerLogic ? 2s : 5s);
            his.losses += std::exchange(his.isInRoom, false);
        });
        Dial(his);
        Await([&] { return player.Current(); });
    }
    void Dial(Friend& his) {
        his.nextDial.reset();
        his.player.Connect({}, DialServers({{"", servers[his.server].Address()}}, his.player.keyFile));
    }
    // The name and the avoided room change before Leave, since the Left handler reads them. For
    // friends the name is kept and he asks for it again; for strangers it is emptied, so he joins
    // any room but the one he left. If he has company already, strangers are no reason to go.
    void Depart(Friend& his) {
        his.departure.reset();
        if (his.leavesForStrangers && his.player.Current()->players.size() > 1) return;
        if (his.leavesForStrangers) his.avoided = std::exchange(his.room, {});
        his.player.Leave(false);
        his.losses += std::exchange(his.isInRoom, false);
    }
    void Live() {
        Step();
        for (std::deque<Friend>* group : {&friends, &strangers})
            for (Friend& his : *group) Live(his);
    }
    // The order matters: a due dial comes first, as without a line there is no room; a mission
    // puts off both departure and search; and a departure goes before a look for still more
    // company.
    void Live(Friend& his) {
        if (his.nextDial && Now() >= *his.nextDial) Dial(his);
        if (!his.player.Current() || his.isOnMission) return;
        if (his.departure && Now() >= *his.departure) return Depart(his);
        if (Now() < his.nextLook) return;
        his.nextLook = Now() + 30s;
        his.player.SeekCompany();
    }
    void Live(Time duration) {
        for (Time end = Now() + duration; Now() < end;) Live();
    }
    // The count has to be exact, so a missing friend makes it false, and so does a stranger in
    // their room. Visible and 8 seats show that the room has kept its options.
    bool AreTogether() const {
        return std::ranges::all_of(friends, [this](const Friend& his) {
            const Room* room = his.player.Current();
            return room && room->ActivePlayers() == int(friends.size()) && room->visible &&
                   room->capacity == 8;
        });
    }
    Time AwaitAllTogether(Time patience) {
        Time start = Now();
        while (!AreTogether() && Now() - start < patience) Live();
        EXPECT_TRUE(AreTogether());
        return Now() - start;
    }
    // They meet anew on the server of this one.
    void MeetAt(Friend& host) {
        for (Friend& his : friends) {
            his.player.Disconnect();
            his.isInRoom = false;
            his.room.clear();
        }
        Run(11s); // their old room ends
        // The host goes first and alone, so that the room is made on his server; the others then
        // find it.
        Dial(host);
        Await([&] { return host.player.Current(); });
        for (Friend& his : friends)
            if (&his != &host) Dial(his);
        AwaitAllTogether(30s);
    }
    // As many as the environment says.
    static int Wanted(const char* variable, int usual) {
        const char* wanted = std::getenv(variable);
        return wanted ? std::atoi(wanted) : usual;
    }

    // A deque, since emplace_back leaves references to its elements valid, and the handlers hold
    // such references.
    std::deque<Friend> friends, strangers;
};

TEST_F(LongWaitFriends, MeetAgainAfterEachRestart) {
    const int times = Wanted("RESTARTS", 10);
    Gather(4);
    auto restart = [&](const char* what, bool hitsServers, bool hitsNodes) {
        Time longest{};
        for (int i = 0; i < times; ++i) {
            Time start = Now();
            if (hitsServers)
                for (ServerProcess& server : servers) kill(server.Id(), SIGTERM);
            if (hitsNodes) nodes.KillAll();
            if (hitsNodes) nodes.StartAll();
            if (hitsServers)
                for (ServerProcess& server : servers) server.Restart();
            while (hitsServers && AreTogether()) Live();
            // The loop before this lets the loss show first, else they would count as together
            // from before the restart, in no time at all. If only NATS restarts, nobody need lose
            // his room, so there is nothing to wait for.
            AwaitAllTogether(30s);
            longest = std::max(longest, Now() - start);
            Live(2s);
            EXPECT_TRUE(AreTogether());
        }
        ExpectWithin(what, longest, 15s);
    };
    restart("all servers", true, false);
    restart("NATS", false, true);
    restart("everything", true, true);
}

// It hits the server that has their room: each in turn, once or as often as HANGS says.
TEST_F(LongWaitFriends, AreTogetherSoonAfterAHangAndAfterARestartWithoutNats) {
    const int rounds = 3 * Wanted("HANGS", 1);
    Gather(Wanted("FRIENDS", 3));
    auto expectReunion = [&](const std::string& what) {
        std::vector<int> losses;
        // Noted only after the hang or restart, so a room lost during it does not count. A friend
        // with 2 losses may then have 3, but one on a mission still 2: he must not be moved.
        for (const Friend& his : friends) losses.push_back(his.losses);
        ExpectWithin(what.c_str(), AwaitAllTogether(90s), 45s);
        for (std::size_t i = 0; i < friends.size(); ++i) {
            const int moves = std::exchange(friends[i].isOnMission, false) ? 0 : 1;
            EXPECT_LE(friends[i].losses, losses[i] + moves) << "friend " << i;
        }
        Live(2s);
        EXPECT_TRUE(AreTogether());
    };
    for (int round = 0; round < rounds; ++round) {
        MeetAt(friends[round % 3]);
        kill(servers[round % 3].Id(), SIGSTOP);
        Live(25s);
        kill(servers[round % 3].Id(), SIGCONT);
        expectReunion(Format("after the hang of server {0}", round % 3));
    }
    // A different one is on a mission each time, or nobody; then all servers restart.
    for (int round = 0; round < rounds; ++round) {
        MeetAt(friends[round % 3]);
        // Rounds 0, 1 and 2 give friend 1, friend 2 and nobody; friend 0 has his turn in round 3,
        // which needs HANGS of 2 or more.
        const int busy = (round + 1) % 4;
        if (busy < 3) {
            friends[busy].isOnMission = true;
            friends[busy].player.SetProperty(friends[busy].player.Me(), StaysKey, true);
        }
        nodes.KillAll();
        for (int server = 0; server < 3; ++server)
            if (server == round % 3 || busy == 3) servers[server].Restart();
        Live(20s);
        nodes.StartAll();
        expectReunion(Format("after the restart of server {0}, with {1} on a mission", round % 3,
                             busy < 3 ? Format("friend {0}", busy) : "nobody"));
    }
}

// The others have a free seat for each of them, and all look for each other in the same second. As often as
// GAPS says.
TEST_F(LongWaitFriends, DoNotEndWithStrangersAfterARestartWithoutNats) {
    const int rounds = Wanted("GAPS", 2);
    Gather(3);
    const std::string ours = friends.front().room;
    for (int i = 0; i < 2; ++i) {
        strangers.emplace_back(Add(), 0).avoided = ours;
        Accompany(strangers.back());
    }
    const std::string theirs = strangers.front().room;
    for (int round = 0; round < rounds; ++round) {
        nodes.KillAll();
        for (ServerProcess& server : servers) server.Restart();
        Live(20s);
        // One at a time has to drive for 8 s while the others depart at once: friend 0 in round 0,
        // friend 1 in round 1. Losses start from zero here, so each friend may move once to meet,
        // and the strangers not at all.
        for (int i = 0; i < 3; ++i) friends[i].drive = i == round % 3 ? 8s : 0s;
        for (auto* group : {&friends, &strangers})
            for (Friend& his : *group) his.losses = 0;
        nodes.StartAll();
        ExpectWithin("after the return of NATS", AwaitAllTogether(90s), 45s);
        // Longer than the 30 s between two looks, so there is time for another search, after which
        // still nobody may have left.
        Live(35s);
        EXPECT_TRUE(AreTogether());
        for (const Friend& his : friends) EXPECT_LE(his.losses, 1);
        for (const Friend& his : strangers)
            EXPECT_TRUE(his.losses == 0 && his.room == theirs && his.player.Current()->players.size() == 2);
    }
}

} // namespace
} // namespace engine::online
