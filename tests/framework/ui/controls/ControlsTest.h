#pragma once

#include "engine/base/Text.h"
#include "engine/input/DeviceEvents.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventDispatcher.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/windows/FreeWindow.h"
#include "tests/support/CoreTest.h"

namespace Nembrio::UI {

// The running UI service on a screen of 1920 x 1080, and a player's hands.
class ControlsTest : public CoreTest {
protected:
    template <class T>
    using Handle = engine::Handle<T>;
    using Key = engine::Key;
    using Vector2 = engine::Vector2;

    // With these fields in the "UI" node.
    void StartUi(const std::string& fields = "") {
        StartCoreWith(R"({"UI": {)" + fields + "}}");
        RunSeconds(1);
    }

    // A visible free window of 1200 x 800 in the middle of the screen, around these objects.
    Handle<FreeWindow> Open(const std::string& objects = "", const std::string& attributes = "") {
        std::string key = "Window" + std::to_string(++windowCount);
        Handle<FreeWindow> window =
            FromText("<template><object name='" + key + "'><RectTransform sizeDelta='1200 800'/><Image/>" +
                     "<FreeWindow key='" + key + "' " + attributes + "/>" + objects + "</object></template>")
                ->Get<FreeWindow>();
        Core::UI()->RegisterWindow(window);
        window->SetSourceScene("");
        window->ShowWithoutTransition();
        RunFrames();
        return window;
    }
    // One of the delivered controls in a window of its own.
    template <class T>
    Handle<T> OpenControl(const std::string& name, const std::string& changes = "") {
        return Open("<use template='UI/Controls/" + name + "'><at>" + changes + "</at></use>")->GetBelow<T>();
    }

    // The pixel of a point that is counted from the element's centre.
    static Vector2 PixelOf(const engine::RectTransform& rect, Vector2 offset = {}) {
        Vector2 local = rect.Area().Centre() + offset;
        return Core::UI()->Camera()->WorldToScreen(rect.ToWorld({local.x, local.y, 0})).XY();
    }
    void Press(Vector2 pixel, engine::MouseButton button = engine::MouseButton::Left) {
        engine::DeviceEvents::MouseDown(button, pixel);
        RunFrames();
    }
    void Move(Vector2 pixel) {
        engine::DeviceEvents::MouseMove(pixel);
        RunFrames();
    }
    void Release(Vector2 pixel, engine::MouseButton button = engine::MouseButton::Left) {
        engine::DeviceEvents::MouseUp(button, pixel);
        RunFrames();
    }
    void Click(Vector2 pixel, engine::MouseButton button = engine::MouseButton::Left) {
        Press(pixel, button);
        Release(pixel, button);
    }
    void Hit(Key key, engine::KeyModifiers modifiers = {}) {
        engine::DeviceEvents::KeyDown(key, modifiers);
        RunFrames();
        engine::DeviceEvents::KeyUp(key);
        RunFrames();
    }
    void HitPad(std::string_view button) {
        for (bool isDown : {true, false}) {
            engine::DeviceEvents::GamepadButton(button, isDown);
            RunFrames();
        }
    }

    // Notes what an event tells, in `notes`.
    template <class Argument>
    void Note(engine::Event<Argument>& event, std::string name) {
        subscriptions.push_back(event.Add(
            [this, name](Argument value) { notes.push_back(name + " " + testing::PrintToString(value)); }));
    }
    using Notes = std::vector<std::string>;
    Notes TakeNotes() { return std::exchange(notes, {}); }

    Notes notes;
    std::vector<engine::Subscription> subscriptions;
    int windowCount = 0;
};

} // namespace Nembrio::UI
