/*
 * Ties a window's focus to the focus queue of its Hierarchy. Showing or clicking the window asks
 * the Hierarchy for focus, which then calls Focus or Unfocus here to set the flag and raise the
 * events; hiding takes the window out of the queue.
 */
#include "framework/ui/windows/FocusableWindow.h"

#include "framework/ui/windows/Hierarchy.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(FocusableWindow) {
    c.Base<Window, IFocusable, EventHandler>();
}

void FocusableWindow::Focus() {
    LogElementEvent("Focus requested");
    if (std::exchange(isFocused, true)) return;
    Focused.Raise();
    LogElementEvent("Focused");
}

void FocusableWindow::Unfocus() {
    LogElementEvent("Un-focus requested");
    if (!std::exchange(isFocused, false)) return;
    Unfocused.Raise();
    LogElementEvent("Unfocused");
}

void FocusableWindow::OnPointerClick(PointerEvent&) {
    if (isFocused || !IsVisible() || !IsEnabled() || !ParentHierarchy()) return;
    ParentHierarchy()->Focus(*this);
    // Tested again, since focus handlers may have hidden the window or taken it out of the
    // hierarchy.
    if (IsVisible() && ParentHierarchy()) ParentHierarchy()->UpdateRenderQueue(*this);
}

void FocusableWindow::PrepareShow(const Ref<ShowCallArgs>& args) {
    if (!args->HasEnded() && !isFocused && ParentHierarchy()) ParentHierarchy()->Focus(*this);
}

void FocusableWindow::ExecuteHide(const Ref<HideCallArgs>& args) {
    if (args->unfocusAtStart) LeaveFocusQueue();
    Window::ExecuteHide(args);
}

void FocusableWindow::HideSuccessful(const Ref<HideCallArgs>& args) {
    LeaveFocusQueue();
    Window::HideSuccessful(args);
}

void FocusableWindow::LeaveFocusQueue() {
    // A hide that unfocuses at its start comes here twice; the test keeps the second call from
    // logging a warning in Hierarchy::Unfocus.
    if (ParentHierarchy() && ParentHierarchy()->IsInFocusQueue(*this)) ParentHierarchy()->Unfocus(*this);
}

} // namespace Nembrio::UI
