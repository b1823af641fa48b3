#include "game/firstdrive/GamepadBack.h"

#include "engine/input/Input.h"
#include "framework/core/Core.h"

namespace Lotmark::FirstDrive {

using namespace engine;

DESCRIBE(GamepadBack) {
    c.Base<Component>();
}

void GamepadBack::OnFrame() {
    if (engine::input.ButtonWentDown("Back")) Core::RequestBack();
}

} // namespace Lotmark::FirstDrive
