/*
 * Turns up to four objects on or off by the input device used last, on enabling and then in each
 * frame.
 */
#include "game/ui/visibility/ShowByInputDevice.h"

#include "engine/input/Input.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ShowByInputDevice) {
    c.Base<Component>().FIELD(keyboard).FIELD(gamepad).FIELD(pointer).FIELD(mouse);
}

void ShowByInputDevice::OnFrame() {
    const InputDevice device = input.LastDevice();
    const bool isMouse = device == InputDevice::Mouse;
    // More than one may show: the mouse turns on both mouse and pointer, a finger only pointer.
    for (const auto& [object, isShown] : {std::pair(keyboard, device == InputDevice::Keyboard),
                                          {gamepad, device == InputDevice::Gamepad},
                                          {pointer, isMouse || device == InputDevice::Finger},
                                          {mouse, isMouse}}) {
        if (object) object->SetActive(isShown);
    }
}

} // namespace Lotmark
