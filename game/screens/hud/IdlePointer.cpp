/*
 * Counts the seconds without mouse movement or a held left button while the player is at the
 * wheel, and hides the pointer once they reach patience.
 */
#include "game/screens/hud/IdlePointer.h"

#include "engine/input/Input.h"
#include "engine/render/Screen.h"
#include "game/common/Moment.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(IdlePointer) {
    c.Base<Component>().FIELD(patience);
}

void IdlePointer::OnFrame() {
    Vector2 movement = input.MouseMovement();
    bool isUsed = movement.x != 0 || movement.y != 0 || input.IsHeld(MouseButton::Left);
    secondsAtRest = isUsed || !Moment::IsAtWheel() ? 0 : secondsAtRest + Clock::UnscaledFrameTime();
    Show(secondsAtRest < patience);
}

void IdlePointer::OnDisabled() {
    // No frame follows here to bring a hidden pointer back.
    Show(true);
}

void IdlePointer::Show(bool shown) {
    if (std::exchange(isShown, shown) != shown) Screen::ShowPointer(shown);
}

} // namespace Lotmark
