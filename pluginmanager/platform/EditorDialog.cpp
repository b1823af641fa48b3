/*
 * Draws and reads the parts of a modal dialog in immediate mode, keeping no state between calls.
 * Accepting and cancelling by key or gamepad go through one pair of checks, which the button row
 * shares.
 */
#include "pluginmanager/platform/EditorDialog.h"

#include "engine/input/Input.h"
#include "pluginmanager/common/PMUtils.h"

namespace PM {

using namespace engine;

namespace {

bool GamepadPressed(std::string_view button) {
    return input.LastDevice() == InputDevice::Gamepad && input.ButtonWentDown(button);
}

} // namespace

void EditorDialog::Box(Gui& gui, float top, float height, const std::string& title,
                       const std::string& message) {
    const Color ground{0.08f, 0.08f, 0.1f};
    gui.Box(PMUtils::MakeRect(0.25f, top, 0.5f, height), title,
            PMUtils::CreateBackgroundBoxStyle(ground, 0.97f));
    gui.Label(PMUtils::MakeRect(0.3f, 0.35f, 0.4f, 0.1f), message, PMUtils::CreateStyle(Gui::Skin().label));
}

// Splits the span from 0.3 to 0.7 evenly: two columns are 0.2 wide and start at 0.3 and 0.5. The
// count must be above zero.
Rect EditorDialog::Column(std::size_t number, std::size_t count) {
    float width = 0.4f / float(count);
    return PMUtils::MakeRect(0.3f + width * float(number), 0.5f, width, 0.1f);
}

std::optional<std::size_t> EditorDialog::Buttons(Gui& gui, const Texts& captions) {
    std::optional<std::size_t> pressed;
    for (std::size_t i = 0; i < captions.size(); ++i) {
        // The loop goes on after a press, so the whole row is drawn in each pass.
        if (gui.Button(Column(i, captions.size()), captions[i])) pressed = i;
    }
    // Without the check for empty captions, accepting would answer index 0 of an empty list.
    if (!captions.empty() && IsAccepted(gui)) pressed = 0;
    return pressed;
}

bool EditorDialog::IsAccepted(Gui& gui) {
    return gui.UseKey(Key::Return) || GamepadPressed("Submit");
}

bool EditorDialog::IsCancelled(Gui& gui) {
    return gui.UseKey(Key::Escape) || GamepadPressed("Cancel");
}

} // namespace PM
