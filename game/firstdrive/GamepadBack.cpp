/*
 * Turns a press of the Back button into the game's own back request, as long as the back manager's
 * configuration allows going back.
 */
#include "game/firstdrive/GamepadBack.h"

#include "engine/input/Input.h"
#include "framework/core/Core.h"
#include "framework/ui/windows/UIConfigNode.h"
#include "game/ui/windows/UIBackManager.h"

namespace Lotmark::FirstDrive {

using namespace engine;

DESCRIBE(GamepadBack) {
    c.Base<Component>();
}

void GamepadBack::OnFrame() {
    if (engine::input.ButtonWentDown("Back") && UIBackManager::Config()->enableBack) Core::RequestBack();
}

} // namespace Lotmark::FirstDrive
