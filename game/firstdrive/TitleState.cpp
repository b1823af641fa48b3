/*
 * Requests the main menu first and only then lets the base class enter, so the window comes before
 * the start state's own work.
 */
#include "game/firstdrive/TitleState.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"

namespace Lotmark::FirstDrive {

using namespace engine;

DESCRIBE(TitleState) {
    c.Base<StartState>();
}

void TitleState::OnEntered(const Ref<State>& previousState) {
    Core::UI()->ShowWindow("MainMenu");
    StartState::OnEntered(previousState);
}

} // namespace Lotmark::FirstDrive
