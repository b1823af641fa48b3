/*
 * Builds windows from short XML texts, registers them with the UI service, and turns the screen
 * and the callbacks into strings that a test can compare. A test adds windows, calls Show or Hide,
 * lets time pass with Settle, and then reads OnScreen and notes.
 */
#pragma once

#include "engine/input/DeviceEvents.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/windows/Window.h"
#include "tests/support/CoreTest.h"

namespace Nembrio::UI {

// Windows without a look on the running services, and a record of what their callers hear.
class WindowsTest : public CoreTest {
protected:
    using Notes = std::vector<std::string>;

    // A registered, hidden window of this class that belongs to no scene.
    engine::Handle<Window> Add(const std::string& type, const std::string& key,
                               const std::string& fields = "") {
        engine::Handle<Window> window =
            FromText("<template>" + Xml(type, key, fields) + "</template>")->Get<Window>();
        Core::UI()->RegisterWindow(window);
        window->SetSourceScene("");
        return window;
    }
    static std::string Xml(const std::string& type, const std::string& key, const std::string& fields = "") {
        return "<object name='" + key + "'><RectTransform/><CanvasGroup/><Nembrio.UI." + type + " key='" +
               key + "' " + fields + "/></object>";
    }

    engine::Delegate<void()> Note(std::string text) {
        // Keeps its own copy of the text, since the call may come many frames later, but points to
        // the fixture, which must still exist then.
        return [this, text] { notes.push_back(text); };
    }
    Notes TakeNotes() { return std::exchange(notes, {}); }
    void Show(engine::Handle<Window> window) {
        window->Show(Note(window->Key() + " shown"), Note(window->Key() + " not shown"));
    }
    void Hide(engine::Handle<Window> window) {
        window->Hide(Note(window->Key() + " hidden"), Note(window->Key() + " not hidden"));
    }

    void Settle() { RunSeconds(2); }
    void PressEscape() {
        // Frames run between down and up, so the key is seen as pressed before it is let go.
        engine::DeviceEvents::KeyDown(engine::Key::Escape);
        RunFrames();
        engine::DeviceEvents::KeyUp(engine::Key::Escape);
        Settle();
    }

    // The keys of the visible windows; in brackets those that take no input.
    static std::string OnScreen() {
        std::string keys;
        for (const engine::Handle<Window>& window : Core::UI()->GetWindows<Window>()) {
            if (window->IsHidden()) continue;
            // A window that is not hidden must be fully visible and active, so call this at rest,
            // not during a fade.
            EXPECT_TRUE(window->IsVisible() && window->Object().IsActive()) << window->Key();
            keys +=
                (keys.empty() ? "" : " ") + (window->IsEnabled() ? window->Key() : "(" + window->Key() + ")");
        }
        // Reading the screen also proves that no focus or history change is left hanging.
        EXPECT_FALSE(Core::UI()->IsFocusInTransition());
        EXPECT_FALSE(Core::UI()->IsHistoryInTransition());
        return keys;
    }

    Notes notes;
};

} // namespace Nembrio::UI
