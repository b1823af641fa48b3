/*
 * Plays through the life of rooms as clients see it: writing properties, calling, losing and
 * regaining seats, changing masters, searching and leaving. Tests let players act, run the stage
 * for a while and then compare what was heard, or whole copies of the room, between players. The
 * parameterised ones repeat this on several stages; the others use the pretended line, except for
 * one that stays offline. Numbers in the expected lines are those of players and views, given out
 * in order of arrival, so the order of Enter and AddView calls matters.
 */
#include "tests/engine/online/RoomTest.h"

namespace engine::online {

class RoomValues : public StagedRoomTest {};
INSTANTIATE_TEST_SUITE_P(, RoomValues, testing::Values(Stage::Offline, Stage::Pretended, Stage::Served),
                         StagedRoomTest::NameOfStage);

TEST_P(RoomValues, EveryWriteIsToldToAllAndKindsSurvive) {
    Begin(GetParam());
    TestPlayer& a = Enter();
    // Offline there is just one player, so both names mean him and the counts below still hold.
    TestPlayer& b = stage == Stage::Offline ? a : Enter();
    a.SetProperty(a.Me(), "ready", false);
    // The same value again: it is not swallowed, and "ready" is heard twice.
    a.SetProperty(a.Me(), "ready", false);
    EXPECT_EQ(a.Current()->Property(1, "ready"), Value(false));
    // The writer's own copy changes at once, but the event waits for a later step.
    EXPECT_TRUE(a.heard.empty());

    // Many kinds in one value, nested ones and an empty text among them, to show that none turns
    // into another on the way.
    Value all(Values{1, 1.0f, std::uint8_t(1), true, Value(), "text", Vector2{1, 2}, Vector3{1, 2, 3},
                     Quaternion(), Bytes{1}, Value::Ints{-1, 1 << 30}, Value::Texts{"a", ""},
                     Value::Table{{5, true}}});
    a.SetProperty(0, "all", all);
    Await([&] { return a.heard.size() == 3 && b.heard.size() == 3; });
    EXPECT_EQ(a.heard, (Lines{"ready", "ready", "all"}));
    EXPECT_EQ(b.heard, a.heard);
    EXPECT_EQ(b.Current()->Property(0, "all"), all);

    a.SetProperty(0, "turn", 1);
    // Both write the same key without waiting for each other. Whichever write comes last, both
    // copies must end up equal, and both players hear two more changes, five in all.
    b.SetProperty(0, "turn", 2);
    Await([&] { return a.heard.size() == 5 && b.heard.size() == 5; });
    EXPECT_EQ(*a.Current(), *b.Current());

    Values answer{Value(Values(900, Value::Custom{65, Bytes(60, 7)}))};
    a.Call(Target::All(), "Say", answer);
    // A call to everybody reaches the caller himself at once, while an event raised for everybody
    // comes to him in a later step. So the count stays at 1 until the Await.
    EXPECT_EQ(a.messages.size(), 1u);
    a.Raise(1, 5, Target::All());
    EXPECT_EQ(a.messages.size(), 1u);
    Await([&] { return a.messages.size() == 2 && b.messages.size() == 2; });
    EXPECT_TRUE(b.messages == (std::vector<Values>{answer, {5}}));
}

class RoomSeats : public StagedRoomTest {};
INSTANTIATE_TEST_SUITE_P(, RoomSeats, testing::Values(Stage::Pretended), StagedRoomTest::NameOfStage);
// The prefix lets a filter tell this run apart, which waits out the seat time on a real clock.
INSTANTIATE_TEST_SUITE_P(LongWait, RoomSeats, testing::Values(Stage::Served), StagedRoomTest::NameOfStage);

TEST_P(RoomSeats, ALostMasterIsReplacedAndHisSeatWaitsForHisKey) {
    Begin(GetParam());
    TestPlayer &a = Enter(), &b = Enter();
    ViewId scenery = a.AddView(true), taken = a.AddView(true), car = a.AddView(false);
    a.Transfer(taken, 1);
    // A closed room still takes back the owner of a seat, as the rejoin below shows.
    a.SetOpen(false);
    Await([&] { return !b.Current()->open; });
    b.heard.clear();
    // The room must be wholly changed before the first event goes out: "activity 1" is heard
    // before "master 2", yet b already is master when he hears it.
    b.On(b.ActivityChanged, [&](Actor) { EXPECT_TRUE(b.IsMaster() && b.Controls(scenery)); });
    Kill(a);
    Await([&] { return b.IsMaster(); });
    EXPECT_EQ(b.TakeHeard(), (Lines{"activity 1", "master 2"}));

    TestPlayer& stranger = Connect(Add());
    // He has a key file of his own, so the seat kept for the first key is refused to him.
    stranger.Rejoin("room");
    EXPECT_FALSE(GetsIn(stranger));
    Connect(a).Rejoin("room");
    ASSERT_TRUE(GetsIn(a));
    EXPECT_EQ(a.Me(), 1);
    EXPECT_TRUE(a.Controls(car) && !a.IsMaster());

    a.Disconnect();
    // Takes as long as the seat is kept, five seconds. Then the player goes, and with him the
    // three views he added.
    Await([&] { return !b.Current()->Player(1); });
    // The first "activity 1" is his return, the second his new loss. His views are destroyed
    // before he is reported gone.
    EXPECT_EQ(b.heard,
              (Lines{"activity 1", "activity 1", "destroyed 2", "destroyed 3", "destroyed 1001", "went 1"}));
    EXPECT_TRUE(b.Current()->owners.empty()) << "nobody was told what they are";
}

TEST_F(RoomTest, WhoGetsNoAnswerOfTheMasterGetsAnotherMaster) {
    Begin(Stage::Pretended, {}, {});
    TestPlayer &silent = Enter(), &chatty = Enter(), &newcomer = Enter();
    // Questions must reach him only while he is master, so this also fails if one comes after he
    // has been replaced.
    silent.On(silent.Called, [&](const std::string&, const Values&) { ASSERT_TRUE(silent.IsMaster()); });
    auto ask = [&] { newcomer.Call(Target::Others(), "SyncRequestRecived", {newcomer.Me()}); };
    ask();
    Run(3s);
    // The answer goes to player 3, who asked. It settles the first question: 11 s after it the
    // master is still the same.
    silent.Call(Target::One(3), "SyncRequestResponceRecived", {Value(Values())});
    Run(8s);
    EXPECT_TRUE(silent.IsMaster());
    ask();
    Run(7s);
    EXPECT_TRUE(chatty.IsMaster());
    // Nobody asks again, but the open question passes to the second master, who loses his place
    // over it in turn.
    Run(7s);
    EXPECT_TRUE(newcomer.IsMaster()) << "the second did not answer either";

    TestPlayer &leaving = Enter("other"), &heir = Enter("other");
    heir.Call(Target::Others(), "SyncRequestRecived", {heir.Me()});
    leaving.Leave(false);
    // Gives the heir a rival who could be made master in his stead, or the check would prove
    // little.
    Enter("other");
    Run(7s);
    EXPECT_TRUE(heir.IsMaster()) << "he owes himself no answer";
}

TEST_F(RoomTest, WhoHasNotJoinedYetHearsHowManyPlay) {
    Begin(Stage::Pretended);
    Enter();
    Enter();
    TestPlayer& newcomer = Connect(Add());
    newcomer.Note(newcomer.PlayersCounted, "players");
    newcomer.CountPlayers();
    newcomer.JoinOrCreate("room", {});
    ASSERT_TRUE(GetsIn(newcomer));
    // The count comes before "joined", since it was asked for from the lobby.
    EXPECT_EQ(newcomer.heard.front(), "players 2");
    // Asked from within a room, it must not cost him the connection.
    newcomer.CountPlayers();
    Run(100ms);
    EXPECT_EQ(newcomer.State(), ConnectionState::Connected);
}

TEST_F(RoomTest, OfTwoWhoAreEachAloneOneFindsTheOther) {
    Begin(Stage::Pretended);
    TestPlayer &first = Enter("a", {.capacity = 2}), &second = Enter("b");
    auto findsCompany = [&](TestPlayer& player) {
        int found = 0;
        // Lives as long as the counter it points to, so a late event cannot write to a dead
        // variable.
        Subscription hearing = player.CompanyFound.Add([&] { ++found; });
        Run(1s);
        player.SeekCompany();
        Run(200ms);
        return found == 1;
    };
    EXPECT_FALSE(findsCompany(first)) << "they would change places";
    EXPECT_TRUE(findsCompany(second));
    // Fills room a, which takes two, so it no longer counts as company to be had.
    Enter("a");
    EXPECT_FALSE(findsCompany(second)) << "no free seat";
    // Again two sit alone, in b and c, and here the one in b is not told to move. Once c holds two
    // players and has a seat left, he is.
    Enter("c");
    EXPECT_FALSE(findsCompany(second));
    Enter("c");
    EXPECT_TRUE(findsCompany(second));
}

TEST_F(RoomTest, RoomsAreFewSmallAndCheapToSearch) {
    Begin(Stage::Pretended);
    const Properties nones{{"a", Value(Values(12'000))}};
    TestPlayer& greedy = Connect(Add());
    auto makes = [&](const RoomOptions& options) {
        Run(2s);
        greedy.Create(options);
        bool isIn = GetsIn(greedy);
        // He has to be out of the room before he can create the next one.
        if (isIn) greedy.Leave(false);
        Run(100ms);
        return isIn;
    };
    EXPECT_FALSE(makes({.properties = nones})) << "12 KB that become half a megabyte";
    // Too many names, then one name that is too long; either is enough to have the room refused.
    EXPECT_FALSE(makes({.filterKeys = std::vector<std::string>(17, "a")}));
    EXPECT_FALSE(makes({.filterKeys = {std::string(33, 'a')}}));
    // A billion milliseconds are more than eleven days. Still, just two of the five rooms stand
    // right after the last one is made, and none 16 s later: the server does not grant whatever
    // life is asked for.
    for (int i = 0; i < 5; ++i) EXPECT_TRUE(makes({.emptyRoomLife = 1'000'000'000}));
    EXPECT_EQ(line->server.RoomCount(), 2u);
    Run(16s);
    EXPECT_EQ(line->server.RoomCount(), 0u);

    TestPlayer &host = Enter("room"), &guest = Connect(Add());
    // The one room there is must be avoided, so nothing is left; without that wish the same search
    // succeeds.
    guest.JoinRandom("", {.avoided = "room"});
    EXPECT_FALSE(GetsIn(guest));
    guest.JoinRandom();
    EXPECT_TRUE(GetsIn(guest) && host.Current());
}

TEST_F(RoomTest, AKeyTakesItsSeatFromALinkThatIsStillOpen) {
    Begin(Stage::Pretended);
    TestPlayer &a = Enter("room", {}), &b = Enter();
    TestPlayer& again = Add();
    // Must be replaced before Connect, because Dial reads the key from this file.
    again.keyFile = a.keyFile;
    const Endpoint deaf = line->EndpointOf(a.carrier);
    // Sets the loss anew for each packet, to 1 if it goes to the old link and to 0 otherwise. So
    // the old client cannot learn at first that his seat has been taken, while he himself can
    // still be heard.
    line->tap = [&](const BadLine::Packet& packet) { line->line.faults.loss = packet.to == deaf; };
    Connect(again).Rejoin("room");
    ASSERT_TRUE(GetsIn(again));
    Run(1s);
    // The tap has to go first, or the next packet would set the loss again.
    line->tap = nullptr;
    line->line.faults.loss = 0;
    Run(1s);
    EXPECT_EQ(again.Me(), 1);
    EXPECT_EQ(a.heard, Lines{"PlaysElsewhere"});
    // To the others it looks like a loss and a return: the seat falls inactive, b becomes master,
    // and the seat is active again without its old rank.
    EXPECT_EQ(b.heard, (Lines{"activity 1", "master 2", "activity 1"}));
}

TEST_F(RoomTest, OfflineARoomOutlivesItsPlayerButNotHisViews) {
    TestPlayer& a = Enter("room", {.emptyRoomLife = 1000, .seatTime = 5000, .properties = {{"map", 3}}});
    EXPECT_TRUE(a.IsOffline() && a.IsMaster() && a.ServerTime() != 0);
    int ended = 0;
    a.Observe(a.AddView(true), 0, {.ended = [&] { ++ended; }});
    a.Leave(true);
    EXPECT_EQ(ended, 1);
    // Half of the room's life of 1000 ms, so it is still there. The property is told again on the
    // return, but the view is gone.
    Run(500ms);
    a.Rejoin("room");
    ASSERT_TRUE(GetsIn(a));
    EXPECT_EQ(a.heard, (Lines{"left", "joined", "map"}));
    EXPECT_TRUE(a.Me() == 1 && a.Current()->owners.empty());
    a.Leave(true);
    // Now 1100 ms pass. The seat would be kept for 5000, but that does not help once the room
    // itself has ended.
    Run(1100ms);
    a.Rejoin("room");
    EXPECT_FALSE(GetsIn(a));
}

TEST_F(RoomTest, EightWhoComeInTheSameMomentEndInOneRoom) {
    Begin(Stage::Pretended, {.delay = 30ms});
    for (int i = 0; i < 10; ++i) {
        TestPlayer& player = Connect(Add(), {.version = i == 9 ? "newer" : ""});
        // Nobody finds a room at first, so several create one each in the same moment. The
        // reference stays good because the players live in a list.
        player.On(player.RandomJoinFailed, [&player] { player.Create({.capacity = 8}); });
    }
    for (TestPlayer& player : players) player.JoinRandom();
    Run(1s);
    std::multiset<std::size_t> sizes;
    for (TestPlayer& player : players) sizes.insert(player.Current()->players.size());
    // Sizes are counted once per player: eight see a full room of 8, the ninth of the same version
    // finds no seat in it, and the one with the newer version stays apart.
    EXPECT_EQ(sizes, (std::multiset<std::size_t>{1, 1, 8, 8, 8, 8, 8, 8, 8, 8}));
}

TEST_F(RoomTest, SnapshotsFollowChangesGroupsAndLateObservers) {
    Begin(Stage::Pretended, {.delay = 20ms});
    TestPlayer &a = Enter(), &b = Enter();
    ViewId view = a.AddView(false);
    float speed = 0, x = 0;
    a.Observe(view, 10, {.write = [&](Values& state) { state.push_back(x += speed); }});
    int count = 0;
    auto countFor = [&](Time duration) {
        // Lets the change just made take effect before counting starts.
        Run(300ms);
        count = 0;
        Run(duration);
        return count;
    };
    a.SetGroup(10, true, true);
    b.SetGroup(10, true, true);
    Run(1500ms);
    // Adds up the sender's number, which is 1 for a, so the sum is the number of snapshots only if
    // they come from him.
    b.Observe(view, 10, {.read = [&](const Values&) { count += b.Sender(); }});
    // Reads without a step: the snapshot that came before anybody observed the view is handed over
    // now.
    b.Dispatch();
    EXPECT_EQ(count, 1) << "the one that was kept";
    // With speed 0 the state stays the same and is sent about once a second; below, a changing
    // state comes ten times a second, 30 in 3 s.
    EXPECT_EQ(countFor(3s), 3);
    speed = 1;
    EXPECT_EQ(countFor(3s), 30);
    b.SetGroup(10, false, true);
    EXPECT_EQ(countFor(1s), 0);
}

TEST_F(RoomTest, AfterAThousandRandomStepsAllAgreeAlsoAcrossTheWrapOfTheClock) {
    Begin(Stage::Pretended, {.delay = 20ms, .jitter = 30ms, .loss = 0.03f}, OpenRights,
          (1ll << 32) * 1ms - 20s);
    RoomOptions options{.emptyRoomLife = 60'000, .seatTime = 1500};
    for (int i = 0; i < 6; ++i) Enter("room", options);
    // The sixth player. Range(0, 5) yields 0 to 4, so he makes no move himself and his copy can
    // serve as the measure.
    TestPlayer& witness = players.back();
    std::int32_t clock = witness.ServerTime();
    // The clock starts 20 s before 2^32 ms, which as a signed 32-bit number is -20000. It climbs
    // through zero during the test, and even there ServerTime must not return 0.
    ASSERT_LT(clock, 0);
    Random random(7);
    for (int step = 0; step < 3000; ++step) {
        TestPlayer& player = *std::next(players.begin(), random.Range(0, 5));
        const Room* room = player.Current();
        // A random key of the map, or 0 if the map is empty.
        auto any = [&](const auto& map) {
            return map.empty() ? 0 : std::next(map.begin(), random.Range(0, int(map.size())))->first;
        };
        int dice = random.Range(0, 40);
        // The players without a room must be sorted out first, since the later branches read from
        // it.
        if (player.State() == ConnectionState::Disconnected)
            Dial(player);
        else if (!room)
            dice % 2 ? player.Rejoin("room") : player.JoinOrCreate("room", options);
        else if (dice == 0)
            step % 2 ? Kill(player) : player.Disconnect();
        else if (dice == 1)
            player.Leave(step % 2);
        else if (dice < 6)
            player.SetMaster(any(room->players));
        else if (dice < 14)
            player.AddView(dice % 2);
        else if (dice < 22)
            player.Transfer(any(room->owners), any(room->players));
        else if (dice < 26)
            player.Destroy(any(room->owners));
        else
            player.SetProperty(dice % 2 ? 0 : any(room->players), std::to_string(step % 3),
                               dice % 3 ? step : Value());
        // Time moves on after odd steps only, so two steps at a time fall into the same moment and
        // can collide.
        if (step % 2) Run(30ms);
        ASSERT_TRUE(witness.ServerTime() != 0 && witness.ServerTime() >= clock);
        clock = witness.ServerTime();
        if (step % 500 != 499) continue;
        // A quiet spell before the copies are compared, well beyond the seat time of 1500 ms. This
        // happens six times, after steps 499, 999 and so on.
        Run(15s);
        for (TestPlayer& each : players) {
            EXPECT_TRUE(!each.Current() || *each.Current() == *witness.Current()) << "step " << step;
            EXPECT_EQ(std::ranges::count(each.heard, "InternalReceiveException"), 0);
        }
    }
    // A newcomer gets the room as a whole, the witness has built his from single changes; both
    // must be the same.
    EXPECT_EQ(*Enter().Current(), *witness.Current());
    EXPECT_NEAR(witness.ServerTime(), std::int32_t(Now() / 1ms), 20);
}

} // namespace engine::online
