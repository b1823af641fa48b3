/*
 * Checks what the server lets pass between players and what it turns down. RoomRules seats three
 * of them with different standing, and its tests send as one player and look at what another
 * receives, or compare copies of the room before and after. A refusal shows itself by nothing
 * arriving, so each attempt is given time on the pretended line before it is judged. The last two
 * tests need no room: they parse lobby filters and server addresses.
 */
#include "tests/engine/online/RoomTest.h"

namespace engine::online {

// A master, a guest with a car, and a stranger to it, under the delivered rights.
class RoomRules : public RoomTest {
protected:
    RoomRules() {
        Begin(Stage::Pretended, {}, {});
        // Entering in this order gives them the numbers 1, 2 and 3, on which the rows and writes
        // below rely.
        master = &Enter(), driver = &Enter(), other = &Enter();
        scenery = master->AddView(true);
        car = driver->AddView(false);
        // Lets the new views reach the other players before a test begins.
        Run(200ms);
    }

    // Whether the third player gets it.
    bool Arrives(TestPlayer& sender, const std::string& name, const Values& values) {
        // The master listens, except to himself; then the third player does.
        TestPlayer& listener = &sender == master ? *other : *master;
        listener.messages.clear();
        // A row without a name is an event: its first value is the code, the second the content.
        // ValueAt is used because some rows have no second value.
        if (name.empty())
            sender.Raise(std::uint8_t(values[0].Or(0)), ValueAt(values, 1), Target::Others());
        else
            sender.Call(Target::Others(), name, values);
        Run(200ms);
        return !listener.messages.empty();
    }

    TestPlayer *master, *driver, *other;
    ViewId scenery, car;
};

TEST_F(RoomRules, CallsAndEventsPassOnlyFromThoseWithTheRight) {
    const std::string game = "MessageRecived", event;
    const Vector3 place;
    const Quaternion turn;
    struct Row {
        std::string name;
        Values values;
        // The letters must keep the order M, D, O, in which the senders are tried, since the
        // result is compared as text. An empty text means that nobody gets through.
        std::string who; // Master, Driver, Other
    };
    // Neighbouring rows often differ in one point, so that it alone decides: {1, 2.0f} passes,
    // while {1, 2}, a NAN or a third value does not. The car is the driver's and the scenery the
    // master's, and the number 2 names the driver.
    const std::vector<Row> rows{
        {"StartGameRecived", {5}, "M"},
        {"SyncRequestResponceRecived", {Value(Values{})}, "M"},
        {"NetworkInstantiateInternal", {"Car", place, turn, car}, "D"},
        {"NetworkInstantiateInternal", {"Crate", place, turn, scenery}, "M"},
        {"NetworkInstantiateInternal", {"Smoke", place, turn, -1}, "MDO"},
        {"ResendFullSyncData", {}, "MDO"},
        {"RecivedInput", {1, 2.0f}, "MDO"},
        {"RecivedInput", {1, 2}, ""},
        {"RecivedInput", {1, NAN}, ""},
        {"RecivedInput", {1, 2.0f, 3}, ""},
        {"ReciveToTT", {1.0f, 2.0f}, ""},
        {"InternalMessageRecived", {1000, car, true, Value(), Value()}, "D"},
        {"InternalMessageRecived", {1000, scenery, true, Value(), Value()}, "M"},
        {game, {12307, scenery}, "MDO"},
        {game, {12307, car}, ""},
        {game, {12391, scenery}, "MDO"},
        {game, {12391, car}, ""},
        {game, {12385, car, place, turn}, "D"},
        {game, {12386, car, true}, "D"},
        {game, {12388, car, true}, "D"},
        {game, {12392, car, true}, "D"},
        {game, {12389, Vector2{float(car), 2}, place, 0}, "D"},
        {game, {12389, Vector2{1e30f, 2}, place, 0}, ""},
        {game, {12390, car, true}, "D"},
        {game, {14001, 2, "race"}, "MD"},
        {game, {14002, 2, "race"}, "MD"},
        {game, {14006, 2, "key"}, "MD"},
        {game, {14007, 2, "key", "crate"}, "MD"},
        {game, {14011, 2, "smile"}, "MD"},
        {game, {14109, 2, "race"}, "MD"},
        {game, {14110, 2, "race", 1}, "MD"},
        {game, {14004, "race"}, "MDO"},
        {game, {14111, "race"}, "MDO"},
        {game, {14008, Value::Texts{"Crate"}}, "MDO"},
        {game, {15001}, "MDO"},
        {game, {14106, Value::Ints{1}, 2.0f, "race"}, "M"},
        {game, {15002, Bytes(20'000), 1.0f}, "M"},
        {game, {15002, Bytes(300'000), 1.0f}, ""},
        {game, {14004, std::string(17'000, 'x')}, "M"},
        {game, {15003, Bytes(9), 1.0f}, "M"},
        {game, {15004, Bytes(9)}, "M"},
        {game, {15005, 1, 1.0f}, "M"},
        {game, {12383}, ""},
        {game, {12387, car, true}, ""},
        {game, {13113, "a", "b"}, ""},
        {game, {14107}, ""},
        {event, {20, Value::Table{{scenery, true}}}, "MDO"},
        {event, {21, Value::Ints{3, car}}, "MD"},
        {event, {21, Value::Ints{3}}, "M"},
        {event, {25, scenery}, "MDO"},
        {event, {26, Value::Ints{scenery, 2}}, "MDO"},
        {event, {31}, "M"},
        {event, {32}, ""},
        {"SyncRequestRecived", {2}, "MD"},
    };
    for (const Row& row : rows) {
        std::string passed;
        for (auto [sender, letter] : {std::pair(master, 'M'), {driver, 'D'}, {other, 'O'}})
            if (Arrives(*sender, row.name, row.values)) passed += letter;
        EXPECT_EQ(passed, row.who) << row.name << ' ' << ValueAt(row.values, 0).Or(0);
    }

    master->messages.clear();
    // Spread out, this call passes from everybody, as its row shows. Of twenty in one burst five
    // arrive.
    for (int i = 0; i < 20; ++i) other->Call(Target::Others(), "ResendFullSyncData");
    Run(200ms);
    EXPECT_EQ(master->messages.size(), 5u);
}

TEST_F(RoomRules, RefusedWritesFallBackWithoutANotice) {
    // A copy, not a reference, as the room itself is about to change.
    const Room before = *other->Current();
    other->SetOpen(false);
    other->SetVisible(false);
    other->SetMaster(3);
    other->SetProperty(0, "Map", 1);
    // A whole number; the writes of 1.0f under keys with the same ending further down do land.
    other->SetProperty(0, "race_StartTime", 1);
    other->SetProperty(2, "#Name", "Fool");
    // These three go to his own properties, where he may write. They fail by their form: lists
    // nested five deep, a key of 129 characters, and 20,000 bytes.
    other->SetProperty(3, "deep",
                       Value(Values{Value(Values{Value(Values{Value(Values{Value(Values{})})})})}));
    other->SetProperty(3, std::string(129, 'k'), 1);
    other->SetProperty(3, "large", Bytes(20'000));
    other->Transfer(scenery, 3);
    other->Destroy(car);
    // His own copy shows the writes at once. When the refusals come back it returns to the old
    // state, and no player hears of it.
    EXPECT_NE(*other->Current(), before);
    Run(200ms);
    for (TestPlayer& player : players) EXPECT_TRUE(*player.Current() == before && player.heard.empty());

    // Grants the scenery to player 3. He takes it and gives it back; his second attempt finds the
    // grant used up, so the driver hears a single pair of changes.
    master->Raise(21, Value::Ints{3, scenery}, Target::All());
    Run(200ms);
    for (int time = 0; time < 2; ++time) {
        other->Transfer(scenery, 3);
        other->Transfer(scenery, 0);
        Run(200ms);
    }
    EXPECT_EQ(driver->TakeHeard(), (Lines{"owner 2 3 0", "owner 2 0 3"})) << "the grant holds once";

    // His views are numbered from 3001, so the one destroyed again, 3033, is the 33rd: 32 may
    // stay.
    for (int i = 0; i < 33; ++i) other->AddView(false);
    // Two blocks of 6000 bytes fit, the third does not, hence two properties below.
    for (int i = 0; i < 3; ++i) other->SetProperty(3, std::to_string(i), Bytes(6000));
    for (int i = 0; i < 100; ++i)
        other->SetProperty(0, std::string(100, 'a') + std::to_string(i) + "_StartTime", 1.0f);
    Run(4s);
    EXPECT_EQ(std::ranges::count(other->heard, "destroyed 3033"), 1);
    EXPECT_EQ(*other->Current(), *master->Current());
    EXPECT_EQ(master->Current()->Player(3)->properties.size(), 2u);
    EXPECT_NEAR(master->Current()->properties.size(), 53, 1);

    // Of others the master writes only where they belong, and of views he destroys only the scene's.
    const Room left = *driver->Current();
    master->SetProperty(2, "#Name", "Fool");
    // The key is one he may write for others, but not with a number; the text "race" is accepted
    // below.
    master->SetProperty(2, "MissionID", 7);
    master->Destroy(car);
    Run(200ms);
    EXPECT_EQ(*driver->Current(), left);
    master->SetProperty(2, "MissionID", "race");
    master->Destroy(scenery);
    Run(200ms);
    EXPECT_EQ(driver->Current()->Property(2, "MissionID"), Value("race"));
    EXPECT_FALSE(driver->Current()->owners.contains(scenery));
}

TEST_F(RoomRules, SnapshotsPassOnlyFromTheControllerAndInTime) {
    int count = 0;
    master->Observe(car, 0, {.read = [&](const Values&) { ++count; }});
    std::uint64_t tick = 0;
    // Builds the snapshots by hand and puts them on the sender's carrier, so that the server gets
    // states and ticks which the client would not choose. Returns how many reached the master.
    auto passing = [&](TestPlayer& sender, const Value& state, int times = 1,
                       std::uint64_t messagesBefore = 99) {
        count = 0;
        for (int i = 0; i < times; ++i, Run(30ms)) {
            Parcel parcel;
            WireWriter values;
            parcel.AddRecord({}, WireWriter().Encode(DatagramKind::Snapshots, messagesBefore, ++tick, car,
                                                     Group(0), values.Encode(Values{state})));
            sender.carrier->Send(parcel);
        }
        return count;
    };
    EXPECT_EQ(passing(*other, 1), 0);
    EXPECT_EQ(passing(*driver, INFINITY), 0);
    EXPECT_EQ(passing(*driver, Bytes(260)), 0);
    EXPECT_EQ(passing(*driver, 1, 1, 1), 0) << "a later message came first";
    EXPECT_EQ(passing(*driver, 1), 1);
    // The sender raises the tick before use, so this makes him send the last one again, which has
    // already been passed on.
    --tick;
    EXPECT_EQ(passing(*driver, 1), 0) << "that tick has been";
    // 100 snapshots at 30 ms apart take 3 s. About 15 a second pass, and 5 more from a small
    // reserve: 50 in all.
    EXPECT_NEAR(passing(*driver, 1, 100), 3 * 15 + 5, 2);
}

TEST_F(RoomRules, OneWhoSendsTooFastIsSlowedAndLosesNothing) {
    for (int i = 0; i < 2000; ++i) other->Call(Target::One(1), "RecivedInput", {i, 0.0f});
    Run(5s);
    // 200 a second for 5 s, and another 200 that were let through at once.
    EXPECT_NEAR(master->messages.size(), 6 * 200, 100);
    Run(11s);
    ASSERT_EQ(master->messages.size(), 2000u);
    // All 2000 have come by now, and the last sent is the last received, so the order was kept.
    EXPECT_EQ(master->messages.back()[0], Value(1999));
    EXPECT_TRUE(driver->messages.empty());
}

TEST(LobbyFilters, MatchOnlyWhatTheySay) {
    const Properties room{{"C0", 5}, {"C1", "it's"}, {"secret", 1}};
    // The second entry is the expected match, or empty where the text must not parse at all.
    // BETWEEN includes both ends, a doubled quote stands for one within a text, and 5 is not '5'.
    // "C1 = 'a'' AND C0 = ''5'" is therefore a single comparison with one long text. Nine
    // comparisons, or 512 spaces at the end, are too much.
    const std::vector<std::pair<std::string, std::optional<bool>>> rows{
        {"", true},
        {"C0 = 5", true},
        {"C0 = '5'", false},
        {"C0 BETWEEN -3 AND 5 AND C1 = 'it''s'", true},
        {"C0 BETWEEN 6 AND 7", false},
        {"C0 IN (1, 5)", true},
        {"C1 IN ('a','b')", false},
        {"secret = 1", false},
        {"C1 = 'a'' AND C0 = ''5'", false},
        {"C0 = 4 OR C0 = 5", {}},
        {"C1 = 'it", {}},
        {"C0 = 5; DROP", {}},
        {"C0 IN ()", {}},
        {"C0 = 5 AND", {}},
        {"C0 = 99999999999", {}},
        {"C0 = 5 AND C0 = 5 AND C0 = 5 AND C0 = 5 AND C0 = 5 AND C0 = 5 AND C0 = 5 AND C0 = 5 AND C0 = 5",
         {}},
        {"C0 = 5" + std::string(512, ' '), {}},
    };
    for (const auto& [query, matches] : rows) {
        std::optional<LobbyFilter> filter = LobbyFilter::Parse(query);
        // The room has "secret" too, but it is not among the keys named here, so a filter on it
        // does not match.
        EXPECT_EQ(filter ? std::optional(filter->Matches(room, {"C0", "C1"})) : std::nullopt, matches)
            << query;
    }
}

TEST(ServerAddresses, OnlyPrivateOnesMayLackTheKey) {
    const std::string key = '#' + std::string(42, '_') + '8';
    for (const std::string& text :
         Lines{"127.0.0.1", "192.168.1.2:80", "[fd00::1]:9", "name", "192.0.2.1" + key})
        EXPECT_EQ(ServerAddress::Parse(text).Text(), text);
    for (const char* text :
         {"", ":5", "7451", "192.0.2.1", "172.32.0.1", "[2001:db8::1]", "name:70000", "name#short"})
        EXPECT_THROW(ServerAddress::Parse(text), std::runtime_error) << text;
}

} // namespace engine::online
