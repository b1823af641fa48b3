/*
 * Gives window tests a running core with three empty states, ways to add windows from markup, and
 * simulated keys, gamepad and mouse. A test calls Begin first, then adds windows and sends input;
 * Note supplies actions that write into one shared string, from which their order and number can
 * be read.
 */
#pragma once

#include "engine/input/DeviceEvents.h"
#include "engine/ui/EventDispatcher.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/windows/Window.h"
#include "tests/support/CoreTest.h"

namespace Lotmark {

// The delivered windows, popups and messages in states that have no scenes; "menu" is entered.
class GameWindows : public Nembrio::CoreTest {
protected:
    void Begin() {
        StartCoreWith(R"({"states": {"initialState": "menu", "states": [
            {"identifier": "menu", "type": "Nembrio.States.CoreIdleState", "showLoadingWindow": false},
            {"identifier": "gameplay", "type": "Nembrio.States.CoreIdleState", "showLoadingWindow": false},
            {"identifier": "bare", "type": "Nembrio.States.CoreIdleState", "showLoadingWindow": false}]}})");
        Settle();
    }
    void Settle() {
        // Windows are made and dropped during a switch, so nothing is looked up before it ends.
        // The extra second lets transitions finish.
        RunUntil([] { return Core::States()->IsStarted() && !Core::States()->IsSwitchingState(); });
        RunSeconds(1);
    }
    void SwitchTo(const std::string& state) {
        Core::States()->SwitchState(state);
        Settle();
    }

    // A window of this class over the whole screen, registered and hidden.
    engine::Handle<Nembrio::UI::Window> AddWindow(const std::string& type, const std::string& key,
                                                  const std::string& inside = "") {
        AddWindowTemplate(type, key, inside);
        return engine::As<Nembrio::UI::Window>(Core::UI()->LoadAndRegisterWindow(key, key));
    }
    void AddWindowTemplate(const std::string& type, const std::string& name, const std::string& inside = "") {
        // Anchors from 0 to 1 with no size of their own stretch the window over its parent.
        // `inside` is put in as raw markup, after the window's component.
        AddContent(name + ".template.xml",
                   "<template><object name='" + name +
                       "'><RectTransform anchorMin='0 0' anchorMax='1 1' sizeDelta='0 0'/><" + type + "/>" +
                       inside + "</object></template>");
    }

    void Press(engine::Key key) {
        engine::DeviceEvents::KeyDown(key);
        // A frame between down and up makes them two separate events for whoever polls the key.
        RunFrames();
        engine::DeviceEvents::KeyUp(key);
        RunFrames();
    }
    void PressOnGamepad(std::string_view button) {
        for (bool isDown : {true, false}) {
            engine::DeviceEvents::GamepadButton(button, isDown);
            RunFrames();
        }
    }
    void Click(engine::Vector2 place) {
        engine::DeviceEvents::MouseDown(engine::MouseButton::Left, place);
        RunFrames();
        engine::DeviceEvents::MouseUp(engine::MouseButton::Left, place);
        RunFrames();
    }
    // Something has to be selected, as the name is read without a check.
    static std::string Selected() { return engine::EventDispatcher::Current()->Selected()->Name(); }

    engine::Delegate<void()> Note(std::string what) {
        // The action holds the fixture and must not run after the test has ended.
        return [this, what] { notes += what; };
    }

    std::string notes;
};

} // namespace Lotmark
