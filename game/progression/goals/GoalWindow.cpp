/*
 * Shared steps of the goal windows: the slide-in, the first selected control, and the sound and
 * save of a claim.
 */
#include "game/progression/goals/GoalWindow.h"

#include "engine/ui/Selectable.h"
#include "framework/core/Core.h"
#include "framework/core/services/IAudioService.h"
#include "framework/core/services/IDataService.h"
#include "framework/ui/controls/DefaultSelection.h"
#include "framework/ui/windows/Window.h"
#include "game/ui/panels/SlideInEffect.h"

namespace Lotmark {

using namespace engine;

void GoalWindow::SlideIn(Nembrio::UI::Window& window) {
    for (const auto& effect : window.Object().GetAllBelow<SlideInEffect>(true)) effect->StartEffect();
}

void GoalWindow::PointKeysAt(Nembrio::UI::Window& window, Handle<engine::Selectable> control) {
    window.Object().Get<Nembrio::UI::DefaultSelection>()->first = control;
    // The stored default serves a later opening; a window that is already enabled needs the
    // selection made directly.
    if (window.IsEnabled()) control->Select();
}

void GoalWindow::ConfirmClaim() {
    Core::Audio()->Play("coins");
    Core::Data()->SaveAllImmediately();
}

} // namespace Lotmark
