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
        int port = server ? server->Address().port : 0;
        server.emplace(engine::folders.data / "server.key", engine::Path(), port);
        if (hasBadLine && !relay) relay.emplace(server->Address(), badLine);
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

    bool hasBadLine = false; // each way, for all players
    engine::online::LineFaults badLine{.delay = std::chrono::milliseconds(50), .loss = 0.05f};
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
