#include "game/ui/visibility/ShowByInputDevice.h"

#include "engine/input/Input.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ShowByInputDevice) {
    c.Base<Component>().FIELD(keyboard).FIELD(gamepad).FIELD(pointer);
}

void ShowByInputDevice::OnFrame() {
    InputDevice device = input.LastDevice();
    keyboard->SetActive(device == InputDevice::Keyboard);
    gamepad->SetActive(device == InputDevice::Gamepad);
    pointer->SetActive(device == InputDevice::Mouse || device == InputDevice::Finger);
}

} // namespace Lotmark
