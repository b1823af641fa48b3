/*
 * Works the game by key events on top of the engine fixture given as Engine. A key takes effect
 * through the frames run between its down and its up, and WaitFor bridges loading and changes of
 * state. Begin leads to the start screen, from which StartDriving goes on into the car; Car and
 * View are of use only after that.
 */
#pragma once

#include "engine/input/DeviceEvents.h"
#include "engine/ui/EventDispatcher.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "tests/support/CoreTest.h"
#include "tests/support/TestGroundLevel.h"

namespace Lotmark {

using engine::DeviceEvents;
using engine::Key;

// Plays the whole game with nothing but keys.
template <class Engine>
class KeyPlayer : public Nembrio::WithCore<Engine> {
protected:
    using Nembrio::WithCore<Engine>::WithCore;

    void Begin() {
        engine::application.Load();
        this->StartGame();
        onTestGround = PlayOnTestGround();
        WaitFor("UIStartScreen");
    }
    // Until the window takes input.
    void WaitFor(std::string_view key) {
        this->RunUntil([&] {
            auto window = Core::UI()->GetWindow(key);
            return window && window->IsEnabled() && !Core::States()->IsSwitchingState() &&
                   Core::UI()->GetWindow("LoadingWindow")->IsHidden();
        });
        this->RunFrames(2);
    }
    void Press(Key key, int times = 1) {
        for (int i = 0; i < times; ++i) {
            DeviceEvents::KeyDown(key);
            this->RunFrames();
            DeviceEvents::KeyUp(key);
            this->RunFrames();
        }
    }
    void Hold(std::initializer_list<Key> keys, double seconds) {
        for (Key key : keys) DeviceEvents::KeyDown(key);
        // Rounded, not cut off: 1.2 / 0.1 comes out just under 12 and would lose a frame.
        this->RunFrames(int(std::lround(seconds / 0.1)), 0.1);
        for (Key key : keys) DeviceEvents::KeyUp(key);
    }
    // Steps through the window's controls to the one of this name, and presses it.
    void Choose(std::string_view control) {
        auto isThere = [&] { return engine::EventDispatcher::Current()->Selected()->Name() == control; };
        // Goes up to eight steps down, then up to eight back up, and stops at the match. A control
        // out of this reach fails the assertion, and Return is not pressed.
        for (Key way : {Key::Down, Key::Up}) {
            for (int steps = 0; steps < 8 && !isThere(); ++steps) Press(way);
        }
        ASSERT_TRUE(isThere()) << control;
        Press(Key::Return);
    }

    void StartDriving() {
        Choose("Play");
        WaitFor("UIGameplayButtonsHUD");
    }

    static engine::Handle<CompoundVehicle> Car() { return PlayersCar::Vehicle(); }
    static std::string View() {
        return PlayersCar::Camera()->CameraController().CurrentRelativePosition()->id;
    }

    // Held by the fixture, because the level is loaded long after Begin has returned.
    engine::Subscription onTestGround;
};

} // namespace Lotmark
