#pragma once

#include "engine/device/OutsideButton.h"
#include "engine/device/OutsideScreen.h"

#include <functional>

namespace engine {

// What outside screens with texts and buttons share. Pads and keyboards reach them as typed keys.
class DialogScreen : public OutsideScreen {
protected:
    using OutsideScreen::OutsideScreen;

    static bool EscapeWasTyped(); // or B on a gamepad

    void SetText(std::string_view name, std::string text);

    // The button does this from now on.
    Handle<OutsideButton> SetButton(const Handle<SceneObject>& object, std::function<void()> clicked);
    Handle<OutsideButton> SetButton(const Handle<SceneObject>& object, std::string caption,
                                    std::function<void()> clicked);
    Handle<OutsideButton> SetButton(std::string_view name, std::string caption,
                                    std::function<void()> clicked);

    // A press beside all controls leaves nothing selected, and a button that goes takes the selection with
    // it. Then the keys would reach nobody.
    void KeepSelected(const Handle<Selectable>& control);

private:
    std::vector<Subscription> subscriptions;
};

} // namespace engine
