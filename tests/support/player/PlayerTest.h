#pragma once

#include "engine/render/Screen.h"
#include "tests/support/CoreTest.h"
#include "tests/support/player/Driver.h"

namespace Lotmark {

engine::Subscription SpareTickets();
engine::Subscription SpareReminder();

// The whole game on a screen of 1280 x 720, and somebody who plays it.
class PlayerTest : public Nembrio::CoreTest {
protected:
    PlayerTest() { engine::Screen::SetResolution(1280, 720, false); }

    // Starts the game, on the saves of an earlier start if the test made one.
    void Begin() {
        engine::application.Load();
        StartGame();
    }
    // As a player who has come some way: `prepare` gives him cars, money or progress through the services,
    // before any state runs.
    void Begin(const std::function<void()>& prepare) {
        engine::application.Load();
        StartCore();
        prepare();
        StopCore();
        Begin();
    }

    // Most tests drive as they please, and no ticket must stop them. Who wants one ends this before the game.
    engine::Subscription noTickets = SpareTickets();
    // Nor does the next mission open by itself, however long they drive.
    engine::Subscription noReminder = SpareReminder();
    Player player;
    Driver driver{player};
};

// The same test with each device alone: TEST_P, and INSTANTIATE_TEST_SUITE_P(, MyTest, EveryDevice(),
// DeviceName).
class DeviceTest : public PlayerTest, public testing::WithParamInterface<engine::InputDevice> {
protected:
    DeviceTest() { player.Use(GetParam()); }
};

inline auto EveryDevice() {
    using enum engine::InputDevice;
    return testing::Values(Keyboard, Gamepad, Mouse, Finger);
}

inline std::string DeviceName(const testing::TestParamInfo<engine::InputDevice>& info) {
    return std::array{"Keyboard", "Gamepad", "Mouse", "Finger"}[std::size_t(info.param)];
}

} // namespace Lotmark
