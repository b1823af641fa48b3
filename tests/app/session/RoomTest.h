#pragma once

#include "engine/online/Servers.h"
#include "game/common/Moment.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/multiplayer/windows/ConnectionWindows.h"
#include "tests/app/session/SecondPlayer.h"
#include "tests/support/ServerProcess.h"
#include "tests/support/UdpRelay.h"

namespace Lotmark {

// The game with ./serve beside it. Such tests keep to the wall clock, so their suites begin with LongWait.
class RoomTest : public FlowTest {
public:
    static void WaitForRoom(Player& who, bool isOffline = false) {
        using namespace Multiplayer;
        who.WaitUntil("a room and a car", [&] {
            return Moment::PlaysOffline() == isOffline && Multiplayer::RoomCars::GetLocalCar() && Car() &&
                   !ConnectionWindows::IsUp(ConnectionWindows::Reconnect);
        });
    }

protected:
    // Again on the port and with the key of the last one, if there was one.
    void StartServer() {
        using namespace std::chrono_literals;
        int port = server ? server->Address().port : 0;
        server.emplace(engine::folders.data / "server.key", engine::Path(), port);
        if (hasBadLine && !relay)
            relay.emplace(server->Address(), engine::online::LineFaults{.delay = 50ms, .loss = 0.05f});
        engine::online::chosenServer = Address();
    }
    const engine::online::ServerAddress& Address() const {
        return relay ? relay->Address() : server->Address();
    }

    void JoinAndDriveOff() {
        Begin();
        StartServer();
        player.KeepToWallClock();
        PressDrive();
        WaitForLevel();
        WaitForRoom(player);
    }

    bool hasBadLine = false; // 50 ms and 5 % loss each way, for all players
    std::optional<engine::online::ServerProcess> server;
    std::optional<engine::online::UdpRelay> relay;
};

// The same test on a good line and on a bad one: TEST_P, and INSTANTIATE_TEST_SUITE_P(LongWait, MyTest,
// testing::Bool(), LineName).
template <class Base = RoomTest>
class OnEachLine : public Base, public testing::WithParamInterface<bool> {
protected:
    OnEachLine() { this->hasBadLine = GetParam(); }
};

inline std::string LineName(const testing::TestParamInfo<bool>& info) {
    return info.param ? "BadLine" : "GoodLine";
}

} // namespace Lotmark
