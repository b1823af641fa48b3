/*
 * Turns the name that a binding gives to a key or gamepad part into what stands on a cap. Show
 * looks the name up among the arms of the cross and leaves either the cross or the label active;
 * PrintedName does the text alone and needs no KeyCap object. Names are compared exactly, with
 * upper and lower case told apart.
 */
#include "framework/ui/kit/KeyCap.h"

#include "engine/ui/Image.h"
#include "framework/ui/localization/Label.h"
#include "framework/ui/localization/Translation.h"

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

constexpr std::pair<std::string_view, float> armsOfCross[] = { // with their turn, degrees
    {"dpup", 0},
    {"dpleft", 90},
    {"dpdown", 180},
    {"dpright", -90},
    {KeyCap::anyArm, 0}};

} // namespace

DESCRIBE(KeyCap) {
    c.Base<Component>().FIELD(label).FIELD(cross).FIELD(wholeCross);
}

std::string KeyCap::PrintedName(const std::string& part) {
    for (auto [bound, printed] : printedNames) {
        if (part == bound) return std::string(printed);
    }
    // Nothing is printed on it.
    return part == "Space" ? Nembrio::Localization::Translate("keys.space", true) : part;
}

void KeyCap::Show(const std::string& part) {
    auto arm = std::ranges::find(armsOfCross, part, [](const auto& each) { return each.first; });
    const bool isArm = arm != std::end(armsOfCross);
    cross->Object().SetActive(isArm);
    label->Object().SetActive(!isArm);
    label->SetTextDirectly(PrintedName(part));
    if (!isArm) return;
    // The sprite's upper arm shines, so "dpleft" at 90 degrees turns it a quarter to the left and
    // "dpright" at -90 to the right.
    cross->Transform().SetLocalRotation(Quaternion::Euler(0, 0, arm->second));
    // Null for a single arm takes back the whole cross that an earlier "dpad" may have left on the
    // same cap.
    cross->SetOverrideSprite(part == anyArm ? wholeCross : nullptr);
}

} // namespace Nembrio::UI
