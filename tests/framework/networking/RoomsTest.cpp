/*
 * Plays whole games between a real server process and players in processes of their own, and asks
 * the players what they see. The fixture holds the server, an optional relay that worsens the
 * line, and the peers. Host waits until his game has started and Guest until he has synced, so the
 * order in which a check creates them decides who is master and which ids they get. The longer
 * checks run twice, on a plain line and on a bad one.
 */
#include "engine/base/Text.h"
#include "engine/online/RoomClient.h"
#include "engine/online/Servers.h"
#include "framework/networking/connection/CallNames.h"
#include "tests/framework/networking/NetworkTest.h"
#include "tests/framework/networking/Peer.h"
#include "tests/support/ServerProcess.h"
#include "tests/support/UdpRelay.h"

#include <list>

namespace Nembrio::Networking {

using namespace engine;

namespace {

// The real server and players in processes of their own. Each check is a method, to be run on several lines.
class Rooms : public NetworkTest {
protected:
    // Has to come before the first peer, who is given the address when he is created.
    void UseLine(const online::LineFaults& faults) { relay.emplace(server.Address(), faults); }
    void UseBadLine() { UseLine({.delay = std::chrono::milliseconds(50), .loss = 0.05f}); }
    const online::ServerAddress& Address() const { return relay ? relay->Address() : server.Address(); }

    Peer& NewPeer(std::initializer_list<const char*> orders = {}) {
        // The number of peers so far names the folder, so each has his own.
        Path data = folders.data / std::to_string(peers.size());
        Peer& peer = peers.emplace_back(Address().Text(), data);
        for (const char* order : orders) peer.Do(order);
        return peer;
    }
    static Peer& InRoom(Peer& peer) {
        EXPECT_TRUE(peer.Awaits("status", "2"));
        return peer;
    }
    Peer& Host(std::initializer_list<const char*> orders = {"connect 1"}) {
        Peer& peer = NewPeer(orders);
        EXPECT_TRUE(peer.Awaits("heard start 0", "1"));
        return peer;
    }
    Peer& Guest(std::initializer_list<const char*> orders = {"connect 1"}) {
        Peer& peer = NewPeer(orders);
        EXPECT_TRUE(peer.Awaits("heard synced", "1"));
        return peer;
    }
    Peer& HostOf30(std::initializer_list<const char*> orders = {"connect 1"}) {
        Peer& host = Host(orders);
        // The first objects of the scene, with the ids 1 to 30.
        for (int i = 0; i < 30; ++i) host.Do("scene Posed");
        return host;
    }

    void CheckMovingBox();
    void CheckLateSync(double secondsLate);
    void CheckKilledMaster();
    void CheckReturn();
    void CheckMatchmaking();
    void CheckQueries();
    void CheckCheat(int inputs);

    // Members are destroyed in reverse order: the peers end first, then the relay, and the server
    // last.
    online::ServerProcess server{folders.data / "server.key"};
    std::optional<online::UdpRelay> relay;
    // A list, because the checks hold references to peers while more are added; a vector would
    // move them.
    std::list<Peer> peers;
};

void Rooms::CheckMovingBox() {
    // The declarations run from left to right, so `a` is player 1 and master, and `b` is player 2.
    Peer &a = Host(), &b = Guest();
    ASSERT_EQ(a.Do("own Predicted Remote"), "1001");
    a.Do("push 1001 10");
    ASSERT_TRUE(b.Awaits("views", "1001 Boxes/PredictedRemote of 1;"));
    int before = b.Heard("state 1001");
    Pass(10);
    int states = b.Heard("state 1001") - before;
    EXPECT_GE(states, 80);
    // With the other player the box is moved by the received states and not by physics.
    EXPECT_EQ(b.Do("kinematic 1001"), "1");
    // The prediction may lie up to 3 ahead of the owner's box, which is 0.3 s at this speed, but
    // not behind it.
    EXPECT_NEAR(b.Number("predicted 1001"), a.Number("x 1001") + 1.5, 1.5);
    double apart = 1; // an answer may come late on a loaded machine, but never early
    for (int i = 0; i < 5; ++i) apart = std::min(apart, std::abs(a.Number("clock") - b.Number("clock")));
    EXPECT_LT(apart, 0.02);
    std::cout << states << " states in 10 s, clocks " << apart * 1000 << " ms apart\n";
}

void Rooms::CheckLateSync(double secondsLate) {
    Peer &a = HostOf30(), &b = Guest();
    a.Do("transfer 5 2");
    a.Do("switch 6 0");
    b.Do("own Predicted Remote");
    // From here on boxes come and go while the third player syncs, which is what this check is
    // about.
    a.Do("churn 1");
    Pass(secondsLate);
    Peer& c = Guest();
    // Long enough for more than ten rounds of the churn, so that its ten boxes are all there.
    Pass(0.3);
    a.Do("churn 0");
    Pass(0.1);
    std::string views = a.Do("views");
    // The leading semicolon makes it the whole id; without it the 5 would also be found in 15.
    EXPECT_TRUE(Contains(views, ";5 Boxes/Posed of 2;") &&
                Contains(views, ";2001 Boxes/PredictedRemote of 2;"));
    for (Peer* peer : {&b, &c}) {
        EXPECT_TRUE(peer->Awaits("views", views));
        // 30 of the scene, one of player 2 and ten of the churn. The inactive box 6 counts too.
        EXPECT_EQ(peer->Do("objects"), "41");
        // Whoever comes into a running game gets mode 1, and mode 0 belongs to the fresh start.
        EXPECT_EQ(peer->Heard("start 1"), 1);
        EXPECT_EQ(peer->Heard("start 0"), 0);
    }
    EXPECT_EQ(b.Do("active 6"), "0");
    // Moved while it is still inactive, so the place has to arrive together with the switching on.
    a.Do("put 6 70");
    a.Do("switch 6 1");
    b.Do("put 5 80");
    EXPECT_TRUE(b.Awaits("active 6", "1"));
    EXPECT_EQ(b.Number("x 6"), 70);
    EXPECT_TRUE(c.Awaits("told 5", "80.000000"));
}

void Rooms::CheckKilledMaster() {
    Peer &a = HostOf30({"seat 30", "connect 1"}), &b = Guest();
    a.Freeze();
    double stopped = WallSeconds();
    // Not a Guest, who would wait for a sync that the frozen master can't give.
    Peer& c = NewPeer({"connect 1"});
    ASSERT_TRUE(c.Awaits("syncing", "1"));
    a.Kill();
    EXPECT_TRUE(b.Awaits("controls", "30"));
    // Well below the 30 s for which the seat of the dead master is kept, so control must not wait
    // for that to end.
    EXPECT_LT(WallSeconds() - stopped, 12);
    EXPECT_TRUE(c.Awaits("heard synced", "1"));
    EXPECT_EQ(c.Do("views"), b.Do("views"));
    // Each box changes hands once, and the third player gets none, not even for a moment.
    EXPECT_EQ(b.Heard("gain"), 30);
    EXPECT_EQ(c.Number("controls") + c.Heard("gain"), 0);
}

void Rooms::CheckReturn() {
    Peer &a = Host({"seat 30", "connect 1"}), &b = Guest({"seat 30", "connect 1"});
    std::string room = a.Do("room");
    auto restart = [&b] {
        b.Kill();
        b.Launch();
        b.Do("seat 30");
        b.Do("connect 1");
    };
    // The seat is still kept, and the new process uses the same data folder, so he comes back as
    // player 2.
    restart();
    EXPECT_TRUE(b.Awaits("heard synced", "1"));
    EXPECT_EQ(b.Do("id"), "2");
    a.Do("disconnect");
    b.Do("disconnect");
    Pass(15);
    restart();
    EXPECT_TRUE(b.Awaits("id", "1", 2));
    // Both have left on their own, and 15 s are less than the time of the seat. He must not land
    // in the old room but be player 1 of a new one.
    EXPECT_NE(b.Do("room"), room);
}

void Rooms::CheckMatchmaking() {
    Peer &alone = NewPeer({"match other"}), &a = InRoom(NewPeer({"match duel"}));
    double began = WallSeconds();
    EXPECT_EQ(a.Heard("match"), 0);
    Peer& b = NewPeer({"match duel"});
    EXPECT_TRUE(a.Awaits("heard match", "1") && b.Awaits("heard match", "1"));
    // Two players make a match, so the third finds no place in it.
    EXPECT_TRUE(NewPeer({"match duel"}).Awaits("heard Failed to join Room during matchmaking", "1"));
    EXPECT_TRUE(alone.Awaits("heard Matchmaking timeout", "1"));
    EXPECT_NEAR(WallSeconds() - began, 19, 2);
    // A partner who leaves this soon after the match still counts as lost during matchmaking.
    Pass(2);
    b.Do("disconnect");
    EXPECT_TRUE(a.Awaits("heard Player disconected during matchmaking", "1"));
}

void Rooms::CheckQueries() {
    EXPECT_NE(Host({"connect 1"}).Do("room"), Host({"connect 2"}).Do("room"));

    Peer& eight = InRoom(NewPeer({"query 8 a 99 range 8 8"}));
    Peer& five = InRoom(NewPeer({"query 5 b 99 range 5 5"}));
    Peer& quoted = InRoom(NewPeer({R"(query 0 "a' AND C1 = 'b" 99 text "a' AND C1 = 'b")"}));
    // Nobody fits 20 to 30, so after 0.2 s the second query applies. Its range of 3 to 7 fits the
    // room with 5 and not the one with 8.
    Peer& patient = NewPeer({"query 0 c 0.2 range 20 30 0.2 range 3 7"});
    EXPECT_TRUE(five.Awaits("players", "2"));
    // Were the quotes not doubled, the text would turn into two conditions on C1 that no room
    // meets, and the two would not find each other.
    NewPeer({R"(query 0 d 99 text "a' AND C1 = 'b")"});
    EXPECT_TRUE(quoted.Awaits("players", "2"));
    // With no query left he gives up and disconnects.
    EXPECT_TRUE(NewPeer({"query 0 e 0.2 range 20 30"}).Awaits("heard manual disconnect", "1"));
    EXPECT_EQ(eight.Do("players"), "1");
    EXPECT_EQ(patient.Do("room"), five.Do("room")); // a full room outlasts the query's time
}

// The cheat is this process, as master.
void Rooms::CheckCheat(int inputs) {
    using namespace VeltranCore;
    online::chosenServer = Address();
    allowConnectAfterGameStart = true;
    sendPingMessages = false; // his frames outrun the wall clock
    ConnectAndStart();
    Peer& victim = NewPeer({"connect 1.0"});
    auto playUntil = [&](const std::string& order, const std::string& answer) {
        // Awaits would not do here: this process is the master and has to run frames meanwhile, or
        // the victim would never be synced.
        RunUntil([&] { return victim.Do(order) == answer; });
    };
    playUntil("heard synced", "1");
    online::RoomClient& client = *Client();
    auto ask = [&](const char* path, int view) {
        // Sends the call itself and so passes by whatever NetworkInstantiate does on the sender's
        // side.
        client.Call(online::Target::Others(), CallNames::Instantiate, {path, Vector3(), Quaternion(), view});
    };
    // None of these four requests may create anything with the victim.
    ask("Boxes/Predicted", client.AddView(false));
    ask("Boxes/Posed", client.AddView(false));
    ask("Boxes/Replayed", client.AddView(true));
    ask("Boxes/Replayed", -1);
    int view = client.AddView(false);
    // The same id three times must give one object.
    for (int i = 0; i < 3; ++i) ask("Boxes/PredictedRemote", view);
    client.Observe(view, 0, {.write = [](online::Values& values) {
                       // Three values where a predicted box sends five, so the victim has to drop
                       // it and his state stays at 0.
                       values = {1.0f, Vector3{9, 0, 0}, Quaternion()};
                   }});
    // The time lies about a year ahead, so none of these inputs may enter the victim's queue.
    for (int i = 0; i < inputs; ++i) client.Call(online::Target::Others(), CallNames::Input, {i, 3.2e7f});

    NetworkInstantiate("Boxes/Viewless", {}, {});
    // Sent last: once the victim has heard it, he has dealt with all that went before, and the
    // checks can't pass merely by being early.
    SendMessage(NetworkTargets::Others, 14004, "race");
    playUntil("heard 14004 from 1", "1");
    EXPECT_EQ(victim.Do("views"), Format("{0} Boxes/PredictedRemote of 1;", view));
    // The one accepted box and the one without a view, which therefore is missing from the views.
    EXPECT_EQ(victim.Do("objects"), "2");
    EXPECT_EQ(victim.Number(Format("told {0}", view)), 0);
    EXPECT_EQ(victim.Do("inputs 1"), "0");
}

using LongWaitRooms = Rooms;

} // namespace

TEST_F(Rooms, ASyncCrossesCreationsAndDestructions) {
    CheckLateSync(0);
}

TEST_F(Rooms, WhoLosesTheMasterDuringHisSyncAsksTheNextOrEndsWhatHeLacks) {
    Peer &a = HostOf30(), &b = Guest();
    auto joinWhileLeaving = [&](Peer& master) -> Peer& {
        // A stalled master leaves the sync unanswered but still takes the order to disconnect.
        master.Do("stall");
        Peer& late = NewPeer({"connect 1"});
        EXPECT_TRUE(late.Awaits("syncing", "1"));
        master.Do("disconnect");
        EXPECT_TRUE(late.Awaits("heard synced", "1"));
        return late;
    };
    Peer& c = joinWhileLeaving(a);
    // The next master answers instead and has all 30.
    EXPECT_EQ(c.Do("objects"), "30");
    EXPECT_EQ(b.Heard("gain"), 30);

    c.Do("disconnect");
    // Here nobody remains to be asked, so the sync ends with an empty table instead of entries
    // without objects.
    EXPECT_EQ(joinWhileLeaving(b).Do("table"), "0");
}

TEST_F(Rooms, VersionsAndQueriesKeepPlayersApart) {
    CheckQueries();
}

TEST_F(Rooms, ACheatCreatesAndMovesNothing) {
    CheckCheat(500);
}

TEST_F(Rooms, AnInputRunsOnceEverywhereAtTheSameTime) {
    UseLine({.delay = std::chrono::milliseconds(20)});
    Peer &a = Host(), &b = Guest();
    EXPECT_GE(a.Number("delay"), 0.11); // one and a half times two round trips of 40 ms
    a.Do("input 7");
    for (Peer* peer : {&a, &b}) {
        EXPECT_TRUE(peer->Awaits("heard input 7 of 1", "1"));
        // A thousandth is left for the rounding of float times.
        EXPECT_GT(peer->Number("lateness"), -0.001);
        std::cout << "late by " << peer->Number("lateness") * 1000 << " ms\n";
    }
    Pass(0.2);
    // Time for a second run to show; the sum of 2 is one run for each player.
    EXPECT_EQ(a.Heard("input 7 of 1") + b.Heard("input 7 of 1"), 2);
}

TEST_F(Rooms, ReconnectLeadsBackIntoARunningGameButNotIntoAnEmptyRoom) {
    Peer &a = Host({"reconnecting", "enter yard"}), &b = Guest({"reconnecting", "enter yard"});
    b.Do("drop");
    b.Do("reconnect");
    // Mode 2 is the start that a returning player gets.
    EXPECT_TRUE(b.Awaits("heard start 2", "1"));
    EXPECT_NEAR(a.Number("clock"), b.Number("clock"), 1);
    b.Do("drop");
    a.Do("disconnect");
    a.Do("reconnect"); // has nothing to go by
    // Gives the server time to end the room, now that both have gone.
    Pass(0.5);
    b.Do("reconnect");
    EXPECT_TRUE(b.Awaits("heard manual disconect", "1"));
    EXPECT_EQ(a.Do("status"), "0");
}

TEST_F(Rooms, AHundredConnectionsLeaveNothingBehind) {
    online::chosenServer = Address();
    int told = 0;
    Subscription kept = StartGameReceivedEvent.Add([&](StartGameMode) { ++told; });
    auto leftovers = [] {
        return std::array{scenes.FindAll<Component>(true).size(), List("/proc/self/task").size(),
                          List("/proc/self/fd").size()};
    };
    std::array<std::size_t, 3> afterFirst = {};
    for (int i = 0; i < 100; ++i) {
        // Even rounds use the server and odd ones the offline mode.
        offlineMode = i % 2;
        ConnectAndStart();
        CreateBox("Posed", true), CreateBox("Predicted");
        Disconnect();
        RunFrames(2);
        // Taken after one round of each kind, so that what is set up once and kept doesn't count
        // as left behind.
        if (i == 1) afterFirst = leftovers();
    }
    // Threads and descriptors may need some frames more to go.
    RunUntil([&] { return leftovers() <= afterFirst; });
    EXPECT_EQ(leftovers()[0], 0u);
    EXPECT_EQ(told, 100);
}

// Defines a test for the plain line and a second for the bad one, where the relay has to stand
// before the check creates peers. LongWaitRooms is another name of the same fixture, which lets a
// filter choose these slow tests apart from the rest.
#define ON_BOTH_LINES(Name, check)            \
    TEST_F(LongWaitRooms, Name) {             \
        check;                                \
    }                                         \
    TEST_F(LongWaitRooms, Name##OnABadLine) { \
        UseBadLine(), check;                  \
    }

ON_BOTH_LINES(ABoxMovesForBoth, CheckMovingBox())
ON_BOTH_LINES(APlayerComesAMinuteLate, CheckLateSync(60))
ON_BOTH_LINES(TheMasterIsKilled, CheckKilledMaster())
ON_BOTH_LINES(AKilledPlayerGetsHisSeatOrANewRoom, CheckReturn())
ON_BOTH_LINES(MatchmakingSucceedsOrTimesOut, CheckMatchmaking())
ON_BOTH_LINES(ACheatFloods, CheckCheat(10'000))

TEST_F(LongWaitRooms, QueriesOnABadLine) {
    // On the plain line these queries run among the quick tests above, so just the bad line is
    // needed here.
    UseBadLine();
    CheckQueries();
}

} // namespace Nembrio::Networking
