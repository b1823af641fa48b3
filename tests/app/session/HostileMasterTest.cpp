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
using Networking::Value;

// Whoever comes first to a server is master of the room to which all others are led. Here he has no game.
class LongWaitHostileMaster : public RoomTest {
protected:
    void OpenHisRoom() {
        const MultiplayerConfigNode& config = MultiplayerModule::Config();
        him.Connect({.application = config.veltranAppID,
                     .version = config.veltranUniqueAppName + "," + GameVersion() + "," +
                                Networking::networkingVersion,
                     .keyFile = folders.data / "hostile.key"});
        living = Core::TarselHost()->Update.Add([this] {
            while (him.Dispatch()) continue;
            him.Update();
            if (isWild && him.Current()) SayAnything();
        });
        player.WaitUntil("the lobby", [&] { return him.DetailedState() == online::ClientState::InLobby; });
        him.Create({.capacity = 8, .emptyRoomLife = 10'000, .seatTime = 20'000});
        player.WaitUntil("his room", [&] { return him.IsMaster(); });
        hearing = him.Called.Add([this](const std::string& name, const online::Values& values) {
            if (isWild && name == Networking::VeltranCore::CallNames::SyncRequest)
                him.Call(online::Target::One(ValueAt(values, 0).Or(0)),
                         Networking::VeltranCore::CallNames::SyncAnswer, {Value(online::Values())});
        });
    }

    Value Anything() {
        const int players[] = {0, 1, 2, 3, -1, 1 << 30};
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
        case 6: return Quaternion{0, 0, 0, 0};
        case 7: return bool(random.Range(0, 2));
        case 8: return Value::Ints{2, 3, random.Range(0, 3000)};
        default: return {};
        }
    }

    // Each message, event and property in turn.
    void SayAnything() {
        constexpr int ids[] = {12307, 12385, 12386, 12388, 12389, 12390, 12391, 12392, 14001, 14002,
                               14004, 14006, 14007, 14008, 14011, 14106, 14109, 14110, 14111, 15001,
                               15002, 15003, 15004, 15005, 12383, 12387, 13113, 14107};
        namespace Names = Networking::VeltranCore::CallNames;
        const online::Target others = online::Target::Others();
        him.Call(others, Names::Message,
                 {ids[random.Range(0, int(std::size(ids)))], Anything(), Anything(), Anything()});
        him.Call(others, Names::Message,
                 {14106, Value::Ints{1, 2, 3, 4}, float(Networking::timestamp()) + 50, "first"});
        him.Raise(std::uint8_t(random.Range(20, 33)), Anything(), others);
        const char* keys[] = {"MissionID", "MissionCompleted", "#ViewGroup", "MissionStarted", "#Name"};
        him.SetProperty(random.Range(1, 5), keys[random.Range(0, 5)], Anything());
        const char* rooms[] = {"joint-chase", "joint-sprint_StartTime", "AgentCount"};
        him.SetProperty(0, rooms[random.Range(0, 3)], Anything());
        if (random.Range(0, 20) == 0)
            him.SetProperty(0, std::string(Networking::StartGameTimeKey), him.ServerTime());
        for (const auto& [view, owner] : him.Current()->owners) {
            if (random.Range(0, 50) == 0) return him.Destroy(view);
            if (random.Range(0, 50) == 0) return him.Transfer(view, random.Range(0, 4));
        }
        if (random.Range(0, 10) == 0) him.AddView(true);
    }

    online::RoomClient him;
    Subscription hearing;
    bool isWild = false;
    Random random{5};
    Subscription living;
};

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

TEST_F(LongWaitHostileMaster, WhateverHeSaysThePlayerKeepsCarMissionAndMoney) {
    Begin();
    StartServer();
    player.KeepToWallClock();
    OpenHisRoom();
    him.SetProperty(0, std::string(Networking::StartGameTimeKey), him.ServerTime());
    isWild = true;
    PressDrive();
    WaitForLevel();
    WaitForRoom(player);
    isWild = true;
    const auto gold = Core::Store()->GetCurrencyCount("Gold");
    AddLevel("first", "Docks");
    Play("first");
    const char* wanted = std::getenv("HOSTILE_SECONDS");
    player.Wait(6); // the countdown
    const double end = GameTime() + (wanted ? std::atoi(wanted) : 60);
    int moved = 0, tries = 0;
    while (GameTime() < end) {
        WaitForRoom(player, Moment::PlaysOffline());
        Vector3 from = Car()->Transform().Position();
        player.Hold(tries % 2 ? "Brake" : "Throttle", 2);
        moved += tries % 2 == 0 && CarDistanceTo(from) > 1; // a brake may end where it began
        ++tries;
        ASSERT_EQ(LevelName(), "first");
    }
    printf("moved in %d of %d tries\n", moved, tries);
    EXPECT_GE(moved, tries * 3 / 8);
    EXPECT_GE(Core::Store()->GetCurrencyCount("Gold"), gold);
}

} // namespace
} // namespace Lotmark::Multiplayer
