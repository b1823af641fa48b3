/*
 * Tests what a player keeps of his game when the master of his room is silent, hangs or sends
 * random values. A bare room client plays that master: it comes to the server first and creates
 * the room, and a callback on the host's update keeps it going while the test steps frames. The
 * whole game then joins, two flags decide whether the master answers and whether he talks wildly,
 * and the tests measure car, level, money and the time until players meet. The order is fixed:
 * server, then his room, then the player's drive.
 */
#include "engine/base/Random.h"
#include "engine/online/RoomClient.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/networking/Networking.h"
#include "framework/networking/connection/CallNames.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/session/SharedContent.h"
#include "tests/app/session/RoomTest.h"

namespace Lotmark::Multiplayer {
namespace {

using namespace engine;
namespace Networking = Nembrio::Networking;
namespace Names = Networking::VeltranCore::CallNames;
using Networking::Value;

// Whoever comes first to a server is master of the room to which all others are led. Here he has no game.
class LongWaitHostileMaster : public RoomTest {
protected:
    // The version is three parts joined by commas, so a caller who passes another game version
    // changes the middle part alone. Each key names a file of its own in the data folder.
    void Connect(online::RoomClient& client, const std::string& key,
                 const std::string& version = GameVersion()) {
        const MultiplayerConfigNode& config = MultiplayerModule::Config();
        client.Connect(
            {.application = config.veltranAppID,
             .version = config.veltranUniqueAppName + "," + version + "," + Networking::networkingVersion,
             .keyFile = folders.data / key});
    }
    // Returns once he is master of a fresh room. The update callback has to be there before the
    // first wait, for nothing else moves his client on towards the lobby.
    void OpenHisRoom(int seats = 8, const std::string& version = GameVersion()) {
        Connect(him, "hostile.key", version);
        // The silent clients are served here too, whether or not a test connects them, so a wait
        // for one keeps the others alive.
        living = Core::TarselHost()->Update.Add([this] {
            for (online::RoomClient* each : {&him, &silent[0], &silent[1], &silent[2]}) {
                while (each->Dispatch()) continue;
                // Comes after the loop above has dispatched until nothing is left, so that he
                // updates with all that has arrived.
                each->Update();
            }
            // SayAnything walks over the owners in his current room, so he has to be in one first.
            if (isWild && him.Current()) SayAnything();
        });
        player.WaitUntil("the lobby", [&] { return him.DetailedState() == online::ClientState::InLobby; });
        him.Create({.capacity = seats, .emptyRoomLife = 10'000, .seatTime = 20'000});
        player.WaitUntil("his room", [&] { return him.IsMaster(); });
        // A request is answered with an empty list of values, sent to the player whose number
        // stands first in it. While the flag is down the request is dropped, and that is all it
        // takes for him to hang.
        hearing = him.Called.Add([this](const std::string& name, const online::Values& values) {
            if (answers && name == Names::SyncRequest)
                him.Call(online::Target::One(ValueAt(values, 0).Or(0)), Names::SyncAnswer,
                         {Value(online::Values())});
        });
    }
    // He begins to answer and sets the room's start time before the player presses drive, so that
    // both are there when the player comes. Returns when the player has a car and is online.
    void PlayInHisRoom() {
        answers = true;
        him.SetProperty(0, std::string(Networking::StartGameTimeKey), him.ServerTime());
        PressDrive();
        WaitForLevel();
        WaitForRoom(player);
    }

    // In the harbour's yard; answers the place.
    Vector3 StandInHisTown() {
        Begin();
        StartServer();
        player.KeepToWallClock();
        OpenHisRoom();
        PlayInHisRoom();
        // The car has a second to settle before its position is read, as the tests measure every
        // push from there.
        Car()->PlaceAt(PlaceOf("Docks.yard"), {});
        player.Wait(1);
        return Car()->Transform().Position();
    }

    // Draws a value of a random kind. The upper bound of a whole range is left out, as the indices
    // below show, so 0 to 8 pick a case and 9 falls to the empty value.
    Value Anything() {
        // Small numbers that may belong to a player, beside a negative and a huge one.
        const int players[] = {0, 1, 2, 3, -1, 1 << 30};
        // Names that the game may look up, the empty text, and 200 bytes of 0xff, a byte that
        // occurs in no valid UTF-8.
        const std::string texts[] = {"",        "joint-chase",    "joint-sprint",
                                     "level00", "MissionID",      "hatch",
                                     "m1",      "Materials/Main", std::string(200, '\xff')};
        switch (random.Range(0, 10)) {
        case 0: return players[random.Range(0, 6)];
        case 1: return random.Range(0, 5000);
        case 2: return random.Range(-1e9f, 1e9f);
        case 3: return float(Networking::timestamp()) + random.Range(-10.f, 100.f);
        case 4: return texts[random.Range(0, 9)];
        case 5: return Vector3{random.Range(-1e6f, 1e6f), 0, random.Range(-1e6f, 1e6f)};
        // Its length is zero, so it is no rotation and cannot be normalised.
        case 6: return Quaternion{0, 0, 0, 0};
        case 7: return bool(random.Range(0, 2));
        case 8: return Value::Ints{2, 3, random.Range(0, 3000)};
        default: return {};
        }
    }

    // The fullest room, to which all newcomers are led. Nobody in it says anything.
    void FillSilentRoom() {
        // Counts over all calls, so each round opens a room with a new name: silence1, then
        // silence2.
        static int rooms = 0;
        const std::string name = Format("silence{0}", ++rooms);
        // All three leave before the first comes back, so none still sits in the old room while
        // the new one fills.
        for (online::RoomClient& each : silent) each.Disconnect();
        for (online::RoomClient& each : silent) {
            // The index comes from the distance to the first client: the second one of round 2
            // uses silence2-1.key.
            Connect(each, Format("{0}-{1}.key", name, &each - &silent[0]));
            player.WaitUntil("the lobby",
                             [&] { return each.DetailedState() == online::ClientState::InLobby; });
            // The first client creates the room, and the next two find it by its name. Of the
            // eight seats five stay free.
            each.JoinOrCreate(name, {.capacity = 8});
            player.WaitUntil("the silence", [&] { return bool(each.Current()); });
        }
    }
    // Seconds from his street to the sight of the two others who play.
    static double MeetSomebody(Guest& he) {
        // Runs in the guest's process, so it is static and works on the guest alone.
        he.Begin();
        he.PressDrive();
        he.WaitForLevel();
        // Taken after the load, so a slow machine does not count against the meeting.
        const double loaded = GameTime();
        he.player.WaitUntil(
            "the others", [] { return RoomCars::Cars().size() == 3; }, 60);
        return GameTime() - loaded;
    }

    // Each message, event and property in turn.
    void SayAnything() {
        // Runs on every update while he is wild. The kinds of message below are drawn with equal
        // chance, and three random values go with each.
        constexpr int ids[] = {12307, 12385, 12386, 12388, 12389, 12390, 12391, 12392, 14001, 14002,
                               14004, 14006, 14007, 14008, 14011, 14106, 14109, 14110, 14111, 14112,
                               14113, 15001, 15002, 15003, 15004, 15005, 12383, 12387, 13113, 14107};
        him.Call(others, Names::Message,
                 {ids[random.Range(0, int(std::size(ids)))], Anything(), Anything(), Anything()});
        // Sent each time with values of fitting types: it names the level that the tests play,
        // lists players 1 to 4 and gives a time 50 ahead of now. Random draws would hardly bring
        // these together.
        him.Call(others, Names::Message,
                 {14106, Value::Ints{1, 2, 3, 4}, float(Networking::timestamp()) + 50, "first"});
        const std::string calls[] = {Names::StartGame, Names::InternalMessage, Names::Input,
                                     Names::SyncAnswer, Names::Instantiate};
        him.Call(others, calls[random.Range(0, 5)], {Anything(), Anything(), Anything(), Anything()});
        // The code lies between 20 and 32, as the upper bound is left out.
        him.Raise(std::uint8_t(random.Range(20, 33)), Anything(), others);
        const char* keys[] = {"MissionID", "MissionCompleted", "#ViewGroup", "MissionStarted", "#Name"};
        // Players 1 to 4, so he also writes properties of others than himself. Number 0, used
        // below, is the room.
        him.SetProperty(random.Range(1, 5), keys[random.Range(0, 5)], Anything());
        const char* rooms[] = {"joint-chase", "joint-sprint_StartTime", "AgentCount"};
        him.SetProperty(0, rooms[random.Range(0, 3)], Anything());
        // About one call in twenty renews the start time with a valid value, amid the random ones.
        if (random.Range(0, 20) == 0)
            him.SetProperty(0, std::string(Networking::StartGameTimeKey), him.ServerTime());
        // Either call may change the owners that this loop walks over, so it returns at once. The
        // new view below is then left out for this update.
        for (const auto& [view, owner] : him.Current()->owners) {
            if (random.Range(0, 50) == 0) return him.Destroy(view);
            if (random.Range(0, 50) == 0) return him.Transfer(view, random.Range(0, 4));
        }
        if (random.Range(0, 10) == 0) him.AddView(true);
    }

    // Metres from the player's car at each moment.
    using Way = float (*)(double time);
    // Crosses the player once a second, from 8.5 m on one side to 8.5 m on the other, and starts
    // again: at 3.25 s it gives 0.25 * 17 - 8.5 = -4.25.
    static float Through(double time) { return float(std::fmod(time, 1.0)) * 17 - 8.5f; } // at 60 km/h
    // As on a line that stutters: it stands beside him, and is shown beyond him with the next snapshot.
    static float InLeaps(double time) { return std::fmod(time, 2.0) < 1 ? -3.0f : 6.0f; }

    // Has the others create a car for a new view of his, then places it relative to wherever the
    // player's car is at that moment. A player who is pushed away does not escape it.
    void RamPlayerWith(const std::string& car, Way way) {
        const online::ViewId view = him.AddView(true);
        him.Call(others, Names::Instantiate,
                 {car, Car()->Transform().Position() + Vector3{9, 0, 0}, Quaternion(), view});
        // The way is captured by value, since the callback outlives this call. The values go out
        // in a fixed order: time, position, rotation, then two vectors, the first of which holds
        // 17 even when the car leaps.
        him.Observe(view, 0, {.write = [way](online::Values& state) {
                        // The player may have no car for a moment, and then the origin stands in
                        // for its place.
                        const Vector3 place = Car() ? Car()->Transform().Position() : Vector3();
                        for (const Value& value :
                             {Value(float(Networking::timestamp())),
                              Value(place + Vector3{way(GameTime()), 0, 0}), Value(Quaternion()),
                              Value(Vector3{17, 0, 0}), Value(Vector3())})
                            state.push_back(value);
                    }});
    }

    const online::Target others = online::Target::Others();
    online::RoomClient him;
    std::array<online::RoomClient, 3> silent;
    Subscription hearing;
    // Both are read anew on each update or call, so a test can change his manner in the middle of
    // play.
    bool answers = false, isWild = false;
    // A fixed seed: the draws follow in the same order in every run, though the number of updates
    // decides how many are made.
    Random random{5};
    // Declared last, so it is destroyed before the clients and the random source that its callback
    // uses.
    Subscription living;
};

// He leaves the sync request unanswered throughout, yet within 30 seconds of the load the player
// has to be online with a car.
TEST_F(LongWaitHostileMaster, NewcomersPlayTogetherThoughHeSaysNothing) {
    Begin();
    StartServer();
    player.KeepToWallClock();
    OpenHisRoom();
    PressDrive();
    WaitForLevel();
    const double loaded = GameTime();
    WaitForRoom(player);
    EXPECT_LT(GameTime() - loaded, 30);
    SecondPlayer other(player, Address());
    other.DriveOff();
    player.WaitUntil(
        "his car", [] { return RoomCars::Cars().size() == 2; }, 30);
    EXPECT_FALSE(Moment::PlaysOffline());
}

// The player joins while the master still answers, and only then does the master fall silent. Each
// round fills a new silent room, sends in two fresh newcomers and has the player drive on until
// both have met the others.
TEST_F(LongWaitHostileMaster, WhileHeHangsThePlayerKeepsAllAndNewcomersPlayTogether) {
    Begin();
    StartServer();
    player.KeepToWallClock();
    OpenHisRoom();
    PlayInHisRoom();
    answers = false;
    const auto gold = Core::Store()->GetCurrencyCount("Gold");
    AddLevel("first", "Docks");
    Play("first");
    player.Wait(6); // the countdown
    const Handle<CompoundVehicle> car = Car();
    // The variable sets the length of the test in seconds. The time is checked between rounds, so
    // a round once begun runs to its end.
    const char* wanted = std::getenv("HOSTILE_SECONDS");
    for (const double end = GameTime() + (wanted ? std::atoi(wanted) : 30); GameTime() < end;) {
        FillSilentRoom();
        SecondPlayer a(player, Address()), b(player, Address());
        // Both orders have to run at once, because each newcomer waits for the other's car as
        // well. One after the other, the first would wait in vain.
        for (SecondPlayer* newcomer : {&a, &b}) newcomer->Begin([](Guest& he) { return MeetSomebody(he); });
        while (a.IsBusy() || b.IsBusy()) {
            // Back to the start for each try, so that the road ahead does not run out.
            Car()->PlaceAt(PlaceOf("Docks"), {});
            const Vector3 from = Car()->Transform().Position();
            player.Hold("Throttle", 2);
            EXPECT_GT(CarDistanceTo(from), 1);
        }
        const double first = a.Finish<double>(), second = b.Finish<double>();
        std::printf("the newcomers met after %.1f and %.1f s\n", first, second);
        EXPECT_LT(std::max(first, second), 30);
        // Kill forgets the process, so the destructor neither waits for it nor judges how it
        // ended.
        for (SecondPlayer* newcomer : {&a, &b}) newcomer->Kill();
    }
    // The same handle, so the car was not replaced by a new one in the meantime.
    EXPECT_EQ(Car(), car);
    EXPECT_EQ(LevelName(), "first");
    EXPECT_GE(Core::Store()->GetCurrencyCount("Gold"), gold);
}

TEST_F(LongWaitHostileMaster, WhateverHeSaysThePlayerKeepsCarMissionAndMoney) {
    Begin();
    StartServer();
    player.KeepToWallClock();
    OpenHisRoom();
    // Raised before the player comes, so the noise also falls into his load and his entry.
    isWild = true;
    PlayInHisRoom();
    const auto gold = Core::Store()->GetCurrencyCount("Gold");
    AddLevel("first", "Docks");
    Play("first");
    const char* wanted = std::getenv("HOSTILE_SECONDS");
    player.Wait(6); // the countdown
    const double end = GameTime() + (wanted ? std::atoi(wanted) : 60);
    int moved = 0, tries = 0;
    for (; GameTime() < end; ++tries) {
        // Either state will do: the argument is read once, and the wait is for a car in that state
        // with no reconnect window up.
        WaitForRoom(player, Moment::PlaysOffline());
        Car()->PlaceAt(PlaceOf("Docks"), {});
        Vector3 from = Car()->Transform().Position();
        player.Hold("Throttle", 2);
        moved += CarDistanceTo(from) > 1;
        ASSERT_EQ(LevelName(), "first");
    }
    std::printf("moved in %d of %d tries\n", moved, tries);
    // He may fail one try in ten: of 20 tries 18 have to move the car.
    EXPECT_GE(moved, tries * 0.9);
    EXPECT_GE(Core::Store()->GetCurrencyCount("Gold"), gold);
}

TEST_F(LongWaitHostileMaster, TrafficThatHeDrivesIntoThePlayerLetsHimThrough) {
    const Vector3 place = StandInHisTown();
    // The way depends on the time alone, so the three vans cross him together at the same offset.
    for (int i = 0; i < 3; ++i) RamPlayerWith("Traffic/Room/van", Through);
    float lowest = place.y, highest = place.y;
    // He brakes, or his car would roll through the whole yard and down its slopes.
    auto bear = [&](double seconds) {
        // Goes frame by frame, so that a short hop or dip between the two ends is caught too.
        for (const double end = GameTime() + seconds; GameTime() < end; player.Step()) {
            lowest = std::min(lowest, Car()->Transform().Position().y);
            highest = std::max(highest, Car()->Transform().Position().y);
        }
        return Car()->Transform().Position();
    };
    player.Set("Handbrake", true);
    const Vector3 after = bear(13);
    bear(10);
    player.Set("Handbrake", false);
    std::printf("pushed %.1f m, then %.1f m, %.1f to %.1f m high\n", Distance(place, after),
                CarDistanceTo(after), lowest - place.y, highest - place.y);
    EXPECT_LT(Distance(place, after), 60);
    EXPECT_LT(CarDistanceTo(after), 1) << "the first few pushes are enough";
    EXPECT_GT(lowest, place.y - 0.5f);
    EXPECT_LT(highest, place.y + 5); // the yard is not level
    // The vans are still crossing him here, and he has to get away under his own power all the
    // same.
    const Vector3 start = Car()->Transform().Position();
    player.Hold("Throttle", 3);
    EXPECT_GT(CarDistanceTo(start), 5);
}

TEST_F(LongWaitHostileMaster, WhoseFriendHasAnotherVersionIsTold) {
    Begin();
    StartServer();
    player.KeepToWallClock();
    // The master's version differs from the player's, so the player comes into a room without him:
    // he is told why, and the list of players holds him alone.
    OpenHisRoom(8, "another");
    PlayInHisRoom();
    player.WaitUntil("the reason", [&] { return player.Sees("room.otherVersion"); });
    EXPECT_EQ(Networking::players().size(), 1u);
}

TEST_F(LongWaitHostileMaster, TrafficThatLeapsAcrossThePlayerThrowsHimNowhere) {
    const Vector3 place = StandInHisTown();
    // The van stands 3 m to one side for a second, then 6 m to the other for the next, a leap of 9
    // m across him each time.
    RamPlayerWith("Traffic/Room/van", InLeaps);
    player.Set("Handbrake", true);
    float fastest = 0;
    for (const double end = GameTime() + 20; GameTime() < end; player.Step())
        fastest = std::max(fastest, Car()->Velocity());
    std::printf("thrown %.1f m at up to %.1f m/s\n", CarDistanceTo(place), fastest);
    // The top speed is merely printed, and the distance decides.
    EXPECT_LT(CarDistanceTo(place), 5);
}

TEST_F(LongWaitHostileMaster, WhoseFriendsRoomIsFullIsToldAndComesInOnceASeatIsFree) {
    Begin();
    StartServer();
    player.KeepToWallClock();
    // His own seat is the one there is, so the room is full from the start.
    OpenHisRoom(1);
    PlayInHisRoom();
    player.WaitUntil("the reason", [&] { return player.Sees("room.friendsFull"); });
    player.Wait(0.5);
    player.Picture("session/full");
    player.KeepToWallClock();
    EXPECT_EQ(Networking::players().size(), 1u);

    him.Leave(false);
    player.WaitUntil("the lobby", [&] { return him.DetailedState() == online::ClientState::InLobby; });
    // Three seats: for him, for the friend who joins below and for the player.
    him.Create({.capacity = 3, .emptyRoomLife = 10'000, .seatTime = 20'000});
    player.WaitUntil("his room", [&] { return him.IsMaster(); });
    Connect(silent[0], "friend.key", GameVersion()); // of two loners it might be he who has to come
    player.WaitUntil("the lobby", [&] { return silent[0].DetailedState() == online::ClientState::InLobby; });
    silent[0].JoinOrCreate(him.Current()->name, {});
    // The start time belonged to the old room, so the new one needs it again.
    him.SetProperty(0, std::string(Networking::StartGameTimeKey), him.ServerTime());
    // Taken before the change of rooms, which must not move the car by as much as a metre.
    const Vector3 place = Car()->Transform().Position();
    player.WaitUntil(
        "his friend", [] { return Networking::players().size() == 3; }, 60);
    player.WaitUntil("the word", [&] { return player.Sees("room.seatFree"); });
    EXPECT_LT(CarDistanceTo(place), 1);
    player.Wait(0.5);
    player.Picture("session/seat");
}

} // namespace
} // namespace Lotmark::Multiplayer
