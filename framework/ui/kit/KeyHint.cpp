#include "framework/ui/kit/KeyHint.h"

#include "engine/input/Bindings.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/EventDispatcher.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/Translation.h"
#include "framework/ui/windows/Window.h"

namespace Nembrio::UI {

using namespace engine;

namespace {

// Where the name in the bindings is not what is printed on the device.
constexpr std::pair<std::string_view, std::string_view> printedNames[] = {
    {"Escape", "Esc"},
    {"Return", "Enter"},
    {"Keypad Enter", "Enter"},
    {"Backspace", "⌫"},
    {"Left", "←"},
    {"Right", "→"},
    {"Up", "↑"},
    {"Down", "↓"},
    {"dpleft", "←"},
    {"dpright", "→"},
    {"dpup", "↑"},
    {"dpdown", "↓"},
    {"a", "A"},
    {"b", "B"},
    {"x", "X"},
    {"y", "Y"},
    {"start", "Start"},
    {"back", "Back"},
    {"leftshoulder", "LB"},
    {"rightshoulder", "RB"},
    {"lefttrigger", "LT"},
    {"righttrigger", "RT"},
    {"leftstick", "L3"},
    {"rightstick", "R3"},
    {"leftx", "LS"},
    {"lefty", "LS"},
    {"rightx", "RS"},
    {"righty", "RS"},
};

std::string PrintedName(std::string name) {
    for (auto [bound, printed] : printedNames) {
        if (name == bound) return std::string(printed);
    }
    // Nothing is printed on it.
    return name == "Space" ? Nembrio::Localization::Translate("keys.space", true) : name;
}

// Whether another window has the focus and lies over the middle of the button, so that no pointer reaches it
// either.
bool IsCovered(const Button& button) {
    Handle<Window> focused = Core::UI() ? As<Window>(Core::UI()->GetCurrentFocusedWindow()) : nullptr;
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    if (!focused || !dispatcher || button.GetAbove<Window>() == focused) return false;
    Vector3 middle = button.Rect().Bounds().centre;
    if (Handle<Camera> camera = button.Canvas()->PointerCamera()) middle = camera->WorldToScreen(middle);
    std::vector<UiHit> hits = dispatcher->HitsAt(middle.XY());
    return !hits.empty() && hits.front().object->GetAbove<Window>() == focused;
}

} // namespace

DESCRIBE(KeyHint) {
    c.Base<Component>().FIELD(binding).FIELD(presses).FIELD(cap).FIELD(label);
}

std::string KeyHint::NameOf(std::string_view binding, InputDevice device) {
    if (binding.empty()) return "";
    Bindings& bindings = Bindings::Get();
    return PrintedName(device == InputDevice::Gamepad ? bindings.GamepadPart(binding)
                                                      : Bindings::NameAt(bindings.KeyPlace(binding)));
}

std::vector<std::string> KeyHint::AllNamesOf(std::string_view binding, InputDevice device) {
    std::vector<std::string> names;
    if (device == InputDevice::Gamepad) {
        names.push_back(NameOf(binding, device));
    } else {
        for (int place : Bindings::Get().KeyPlaces(binding))
            names.push_back(PrintedName(Bindings::NameAt(place)));
    }
    std::erase(names, "");
    names.erase(std::unique(names.begin(), names.end()), names.end());
    return names;
}

void KeyHint::OnEnabled() {
    Show();
}

void KeyHint::OnFrame() {
    if (shownDevice != input.LastDevice() || shownBinding != binding) Show();
    if (!presses || !input.ButtonWentDown(binding)) return;
    Handle<Button> button = Get<Button>();
    if (!IsCovered(*button)) button->Press();
}

void KeyHint::Show() {
    shownDevice = input.LastDevice();
    shownBinding = binding;
    if (!cap) return;
    bool isPointer = shownDevice == InputDevice::Mouse || shownDevice == InputDevice::Finger;
    std::string name = isPointer ? "" : NameOf(binding, shownDevice);
    cap->SetActive(!name.empty());
    label->SetTextDirectly(name);
}

} // namespace Nembrio::UI
