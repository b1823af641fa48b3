#include "engine/online/Stays.h"
#include "engine/online/client/LostRoom.h"
#include "tests/engine/online/RoomTest.h"

namespace engine::online {
namespace {

using Kind = Directory::Question::Kind;
using Moves = std::vector<std::pair<Endpoint, bool>>; // where to, and whether he has arrived

// Answers each kind of question as it is told to, and twice.
struct ScriptedDirectory final : Directory {
    void Ask(Ticket ticket, Question question, Time) override {
        asked.push_back(question.kind);
        waiting.emplace_back(ticket, question.kind);
    }
    void Advance(RoomServer& server, Time now) override {
        if (isSlow) return;
        for (auto [ticket, kind] : std::exchange(waiting, {}))
            for (int i = 0; i < 2; ++i) server.TakeAnswer(ticket, answers[kind], now);
    }
    void AddRoom(const RoomKey& key, bool) override { names.insert(key.second); }
    void RemoveRoom(const RoomKey& key) override { names.erase(key.second); }
    bool Holds(const RoomKey&, Time) const override { return true; }
    void CountOpenRoom(const Realm&, const std::string&, int change) override { openRooms += change; }
    void SetHasSpace(bool has) override { hasSpace = has; }
    int PlayersElsewhere(const Realm&) const override { return 0; }
    void NoteMove(const Endpoint& to, bool hasArrived, Time) override { moves.emplace_back(to, hasArrived); }

    std::map<Kind, Answer> answers;
    bool isSlow = false;
    std::vector<Kind> asked;
    std::vector<std::pair<Ticket, Kind>> waiting;
    std::set<std::string> names;
    int openRooms = 0;
    Moves moves;
    bool hasSpace = false;
};

class Redirects : public RoomTest {
protected:
    Redirects() {
        Begin(Stage::Pretended, {.delay = 10ms});
        line->server.UseDirectory(directory);
    }

    const Endpoint there = Endpoint::Loopback(1000);
    ScriptedDirectory directory;
};

TEST_F(Redirects, ThePlayerNoticesOnlyTheOtherClock) {
    constexpr Time Lead = -30min;
    RoomServer& other = line->AddServer(there, line->serverKey, Lead);
    directory.answers[Kind::NameOrClaim] = {there};
    TestPlayer &driver = Connect(Add()), &watcher = Connect(Add());
    watcher.On(watcher.Connected, [] { ADD_FAILURE() << "connected again"; });
    watcher.On(watcher.Joined, [&] { EXPECT_NEAR(watcher.ServerTime(), (Now() + Lead) / 1ms, 20); });
    EXPECT_NEAR(watcher.ServerTime(), Now() / 1ms, 20);
    watcher.SetGroup(3, true, false);
    driver.SetGroup(3, false, true);
    for (TestPlayer* player : {&watcher, &driver}) {
        player->JoinOrCreate("room", {});
        ASSERT_TRUE(GetsIn(*player));
        EXPECT_EQ(player->heard, Lines{"joined"});
    }

    ViewId car = driver.AddView(false);
    bool isSeen = false;
    driver.Observe(car, 3, {.write = [](Values& values) { values.push_back(1); }});
    Await([&] { return watcher.Observe(car, 3, {.read = [&](const Values&) { isSeen = true; }}); });
    Await([&] { return isSeen; });
    EXPECT_EQ(other.GuestCount(), 2u);
    EXPECT_EQ(line->server.GuestCount(), 0u);
    EXPECT_EQ(directory.moves, Moves(2, {there, true}));
}

TEST_F(Redirects, AStaleOneIsRetriedThreeTimes) {
    const Endpoint impostor = Endpoint::Loopback(1001), silent = Endpoint::Loopback(1002);
    RoomServer& stranger = line->AddServer(impostor, KeyPair::New());
    for (const Endpoint& wrong : {impostor, silent, PretendedLine::ServerEndpoint()}) {
        SCOPED_TRACE(wrong.port);
        directory.asked.clear();
        directory.answers[Kind::Seat] = {wrong};
        TestPlayer& player = Connect(Add());
        player.JoinRandom();
        EXPECT_FALSE(GetsIn(player));
        EXPECT_EQ(player.heard, Lines{"no room"});
        EXPECT_EQ(directory.asked.size(), 5u); // the last answer is not followed
        bool arrives = wrong == PretendedLine::ServerEndpoint();
        EXPECT_EQ(directory.moves, Moves(4, {wrong, arrives}));
        Run(1s);
        player.Create({.visible = false});
        EXPECT_TRUE(GetsIn(player));
        directory.moves.clear();
    }
    EXPECT_EQ(stranger.GuestCount(), 0u);
}

TEST_F(Redirects, AFullServerSendsPlayersOnBeforeItRefusesThem) {
    line->server.mostPlayers = 1;
    RoomServer& other = line->AddServer(there, line->serverKey);
    directory.answers[Kind::Space] = {there};
    Connect(Add()).Create({});
    TestPlayer& second = Connect(Add());
    second.Create({});
    EXPECT_TRUE(GetsIn(second));
    EXPECT_EQ(other.RoomCount(), 1u);
    EXPECT_FALSE(directory.hasSpace || directory.openRooms > 0);

    directory.answers.clear();
    TestPlayer &third = Connect(Add()), &idler = Connect(Add());
    third.JoinRandom();
    EXPECT_FALSE(GetsIn(third));
    EXPECT_EQ(third.heard, Lines{"MaxCcuReached"});
    Run(11s);
    EXPECT_EQ(idler.heard, Lines{"MaxCcuReached"});
}

TEST_F(Redirects, FriendsWhoWerePartedAreLedTogetherByWhoIsFreeToGo) {
    directory.answers[Kind::NameOrClaim] = {.isOurs = true};
    directory.answers[Kind::Twin] = {there};
    const RoomKey key{Realm(), "ours"};
    TestPlayer &busy = Enter("ours"), &free = Enter("ours");
    auto findsFriends = [&](TestPlayer& player) {
        bool found = false;
        Subscription hearing = player.FriendsFound.Add([&] { found = true; });
        player.SeekCompany();
        Run(100ms);
        return found;
    };
    EXPECT_EQ(line->server.WeightOf(key, Now()), RoomWeight(false, 2));
    busy.SetProperty(busy.Me(), StaysKey, true);
    Run(100ms);
    EXPECT_EQ(line->server.WeightOf(key, Now()), RoomWeight(true, 2));
    EXPECT_TRUE(findsFriends(free));
    EXPECT_TRUE(directory.names.empty());

    // Here the name is free again, and now it is the other who is led away.
    free.Leave(false);
    Run(100ms);
    free.JoinOrCreate("ours", {});
    ASSERT_TRUE(GetsIn(free));
    EXPECT_EQ(free.Me(), 1);
    directory.answers.clear();
    EXPECT_TRUE(findsFriends(busy));
    EXPECT_FALSE(findsFriends(free));
}

TEST_F(Redirects, NobodyIsLedToStrangersWhileHisFriendsAreOnTheirWay) {
    directory.answers[Kind::NameOrClaim] = directory.answers[Kind::Heir] = {.isOurs = true};
    directory.answers[Kind::Seat] = {there};
    auto findsStrangers = [&](TestPlayer& player) {
        bool found = false;
        Subscription hearing = player.CompanyFound.Add([&] { found = true; });
        player.SeekCompany();
        Run(100ms);
        return found;
    };
    const RoomKey key{Realm(), "ours"};
    TestPlayer& loner = Enter("ours", {.emptyRoomLife = 10'000});
    EXPECT_TRUE(findsStrangers(loner));
    line->server.ExpectFriends(key, Now());
    EXPECT_FALSE(findsStrangers(loner));
    Run(16s);
    EXPECT_TRUE(findsStrangers(loner));
    line->server.LoseName(key);
    directory.answers.erase(Kind::Seat);
    loner.Leave(false);
    Run(100ms);
    loner.JoinRandom({}, {.avoided = "ours"});
    EXPECT_FALSE(GetsIn(loner)) << "he is back where he was";

    directory.answers[Kind::Seat] = {there};
    lostRoom = {"lost", {}, SteadyNow()};
    TestPlayer& survivor = Connect(Add());
    survivor.Rejoin("lost");
    ASSERT_TRUE(GetsIn(survivor));
    Run(50s);
    EXPECT_FALSE(findsStrangers(survivor));
    Run(11s);
    EXPECT_TRUE(findsStrangers(survivor));
}

TEST_F(Redirects, AServerThatHasHungForLongGivesUpItsRooms) {
    directory.answers[Kind::NameOrClaim] = {.isOurs = true};
    Enter("ours");
    for (auto [hang, rooms] : {std::pair{9s, 1u}, {11s, 0u}}) {
        line->now += hang;
        Run(100ms);
        EXPECT_EQ(line->server.RoomCount(), rooms);
        EXPECT_EQ(directory.names.size(), rooms);
    }
}

TEST_F(Redirects, TheDirectoryFollowsTheRooms) {
    directory.answers[Kind::NameOrClaim] = {.isOurs = true};
    directory.isSlow = true;
    TestPlayer& hasty = Connect(Add());
    hasty.JoinOrCreate("never", {});
    Run(100ms);
    hasty.Disconnect();
    Run(100ms);
    directory.isSlow = false;

    TestPlayer& first = Enter("pair", {.capacity = 2});
    EXPECT_EQ(directory.names, std::set<std::string>{"pair"});
    EXPECT_EQ(directory.openRooms, 1);
    TestPlayer& second = Enter("pair");
    EXPECT_EQ(directory.openRooms, 0);
    second.Leave(false);
    Run(100ms);
    EXPECT_EQ(directory.openRooms, 1);
    first.Leave(false);
    Run(100ms);
    EXPECT_TRUE(directory.names.empty() && directory.openRooms == 0);
}

} // namespace
} // namespace engine::online
