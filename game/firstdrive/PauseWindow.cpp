/*
 * Ties the pause to the window's being enabled: OnEnabled and OnDisabled both go through
 * SetPaused, which changes the time scale, the audio listener and the pause events together.
 */
#include "game/firstdrive/PauseWindow.h"

#include "engine/audio/AudioListener.h"
#include "framework/core/Core.h"
#include "framework/core/services/IStateService.h"
#include "game/flow/states/GameplayCommands.h"

namespace Lotmark::FirstDrive {

using namespace engine;

DESCRIBE(PauseWindow) {
    c.Base<Nembrio::UI::ModalWindow>().METHOD(LeaveForMenu);
}

namespace {

void SetPaused(bool paused) {
    Clock::SetTimeScale(paused ? 0 : 1);
    AudioListener::SetPaused(paused);
    (paused ? GameplayCommands::PauseMenuShowed : GameplayCommands::PauseMenuHided).Raise();
}

} // namespace

void PauseWindow::OnEnabled() {
    ModalWindow::OnEnabled();
    SetPaused(true);
}

void PauseWindow::OnDisabled() {
    ModalWindow::OnDisabled();
    SetPaused(false);
}

void PauseWindow::LeaveForMenu() {
    // Tested before the unloading, so that another press during the switch does not unload the
    // mission again.
    if (Core::States()->IsSwitchingState()) return;
    GameplayCommands::UnloadCurrentMission();
    Core::States()->SwitchState("start");
}

} // namespace Lotmark::FirstDrive
