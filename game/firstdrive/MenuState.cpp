/*
 * Opens the main menu when the state becomes active, but only if the window history has no top
 * window yet.
 */
#include "game/firstdrive/MenuState.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"

namespace Lotmark::FirstDrive {

using namespace engine;

DESCRIBE(MenuState) {
    c.Base<Nembrio::States::State>();
}

void MenuState::OnActivated(const Ref<State>& previousActiveState) {
    State::OnActivated(previousActiveState);
    if (!Core::UI()->GetTopHistoryWindow()) Core::UI()->ShowWindow("MainMenu");
}

} // namespace Lotmark::FirstDrive
