/*
 * Finds out whether the loading window covers the screen, and raises or lifts it. Each call looks
 * the window up anew, and a missing window counts as gone.
 */
#include "game/flow/states/LoadingCover.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/dialogs/ILoadingWindow.h"
#include "framework/ui/windows/Hierarchy.h"
#include "framework/ui/windows/Window.h"

namespace Lotmark {

using namespace engine;

namespace {

Handle<Nembrio::UI::Window> CoverWindow() {
    return As<Nembrio::UI::Window>(Core::UI()->GetWindow<Nembrio::UI::ILoadingWindow>());
}

} // namespace

bool LoadingCover::IsUp() {
    auto window = CoverWindow();
    // A window queued to hide may still be visible but no longer counts as up, so Lift does not
    // ask it to hide twice.
    if (!window || window->IsRegisteredInHideQueue()) return false;
    return window->IsVisible() || window->IsShowing() || window->IsRegisteredInShowQueue();
}

bool LoadingCover::IsGone() {
    auto window = CoverWindow();
    return !window || window->IsHidden();
}

void LoadingCover::Raise() {
    auto window = CoverWindow();
    if (!window) return;
    // A hide that was asked for earlier would otherwise still take the window away after it was
    // raised.
    window->ParentHierarchy()->CancelHideRequest(*window);
    if (!window->IsVisible()) window->ShowWithoutTransition();
}

void LoadingCover::Lift() {
    if (IsUp()) CoverWindow()->Hide();
}

} // namespace Lotmark
