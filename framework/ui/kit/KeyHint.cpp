/*
 * Shows the key of a binding on a cap and, if asked to, lets that binding press the button on the
 * same object. Each frame OnFrame compares the last device and the meant binding with those shown
 * last, and only a difference leads to Show. PartOf turns a binding into one name for the cap,
 * AllPartsOf into a list of them; both take names that print alike and stand side by side as one.
 */
#include "framework/ui/kit/KeyHint.h"

#include "engine/base/Text.h"
#include "engine/input/Bindings.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventDispatcher.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/kit/KeyCap.h"
#include "framework/ui/windows/Window.h"

namespace Nembrio::UI {

using namespace engine;

namespace {

// Whether another window has the focus and lies over the middle of the button, so that no pointer reaches it
// either.
bool IsCovered(const Button& button) {
    Handle<Window> focused = Core::UI() ? As<Window>(Core::UI()->GetCurrentFocusedWindow()) : nullptr;
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    // Without a focused window, or when the button lies in the focused one, it does not count as
    // covered.
    if (!focused || !dispatcher || button.GetAbove<Window>() == focused) return false;
    Vector3 middle = button.Rect().Bounds().centre;
    if (Handle<Camera> camera = button.Canvas()->PointerCamera()) middle = camera->WorldToScreen(middle);
    std::vector<UiHit> hits = dispatcher->HitsAt(middle.XY());
    // Only the front hit counts: a focused window that lies elsewhere on the screen leaves the
    // button usable.
    return !hits.empty() && hits.front().object->GetAbove<Window>() == focused;
}

} // namespace

DESCRIBE(KeyHint) {
    c.Base<Component>().FIELD(binding).FIELD(presses).FIELD(cap);
}

std::string KeyHint::NameOf(std::string_view binding, InputDevice device) {
    return KeyCap::PrintedName(PartOf(binding, device));
}

std::string KeyHint::PartOf(std::string_view binding, InputDevice device) {
    Bindings& bindings = Bindings::Get();
    std::vector<std::string> parts;
    for (const std::string& each : Split(binding, " ", EmptyParts::Drop)) {
        parts.push_back(device == InputDevice::Gamepad ? bindings.GamepadPart(each)
                                                       : Bindings::NameAt(bindings.KeyPlace(each)));
    }
    // Unique drops neighbours only: "leftx" and "lefty" both print "LS", so "leftx" alone is left.
    parts.erase(std::ranges::unique(parts, {}, KeyCap::PrintedName).begin(), parts.end()); // as a stick's
    if (parts.size() < 2) return parts.empty() ? "" : parts.front();
    if (parts.front().starts_with("dp")) return std::string(KeyCap::anyArm);
    // Several names can't be looked up later as one, so they are made printable before the join:
    // "Return" and "Escape" give "Enter Esc".
    std::ranges::transform(parts, parts.begin(), KeyCap::PrintedName);
    return Join(parts, " ");
}

std::vector<std::string> KeyHint::AllPartsOf(std::string_view binding, InputDevice device) {
    std::vector<std::string> parts;
    if (device == InputDevice::Gamepad) {
        parts.push_back(PartOf(binding, device));
    } else {
        for (int place : Bindings::Get().KeyPlaces(binding)) parts.push_back(Bindings::NameAt(place));
    }
    // Empty names go first, so that equal names on either side of one become neighbours for
    // unique.
    std::erase(parts, "");
    parts.erase(std::ranges::unique(parts, {}, KeyCap::PrintedName).begin(), parts.end());
    return parts;
}

void KeyHint::OnEnabled() {
    Show();
}

// "Submit" presses what is selected, so its key stands on no other control.
std::string KeyHint::MeantBinding() const {
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    if (binding != "Submit" || !dispatcher || !dispatcher->Selected()) return binding;
    Handle<Selectable> control = GetAbove<Selectable>();
    return !control || dispatcher->Selected().Get() == &control->Object() ? binding : "";
}

void KeyHint::OnFrame() {
    if (shownDevice != input.LastDevice() || shownBinding != MeantBinding()) Show();
    if (!presses || !input.ButtonWentDown(binding)) return;
    // A hint with presses set relies on a Button on the same object.
    Handle<Button> button = Get<Button>();
    if (!IsCovered(*button)) button->Press();
}

void KeyHint::Show() {
    // Noted before the check for a cap, or a hint without one would call Show again in every frame
    // after a change.
    shownDevice = input.LastDevice();
    shownBinding = MeantBinding();
    if (!cap) return;
    bool isPointer = shownDevice == InputDevice::Mouse || shownDevice == InputDevice::Finger;
    std::string part = isPointer ? "" : PartOf(shownBinding, shownDevice);
    cap->SetActive(!part.empty());
    if (Handle<KeyCap> drawn = cap->GetBelow<KeyCap>(true)) drawn->Show(part);
}

} // namespace Nembrio::UI
