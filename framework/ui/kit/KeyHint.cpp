#include "framework/ui/kit/KeyHint.h"

#include "engine/input/Bindings.h"
#include "framework/ui/controls/Button.h"
#include "framework/ui/localization/Label.h"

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
    return name;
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
    if (presses && input.ButtonWentDown(binding)) Get<Button>()->Press();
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
