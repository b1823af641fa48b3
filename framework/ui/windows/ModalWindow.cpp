/*
 * Ties the hierarchy's modal lock to the window's life on screen: taken before the show is
 * prepared, given back once the window is hidden.
 */
#include "framework/ui/windows/ModalWindow.h"

#include "framework/ui/windows/Hierarchy.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(ModalWindow) {
    c.Base<FocusableWindow>();
}

void ModalWindow::Enable(EnableCallArgs args) {
    // Without a parent hierarchy there is no focus queue to ask, so enabling goes ahead.
    if (ParentHierarchy() && ParentHierarchy()->CurrentFocusedWindow().Get() != this) {
        return LogElementEvent("Modal enable terminated, because it's not a top window in the focus queue'");
    }
    args.OverrideHierarchyLock = true;
    FocusableWindow::Enable(args);
}

void ModalWindow::PrepareShow(const Ref<ShowCallArgs>& args) {
    if (ParentHierarchy()) ParentHierarchy()->Lock(*this);
    FocusableWindow::PrepareShow(args);
}

void ModalWindow::HideSuccessful(const Ref<HideCallArgs>& args) {
    FocusableWindow::HideSuccessful(args);
    // Asked after the base call: a window that is not hidden by then keeps its lock.
    if (IsHidden() && ParentHierarchy()) ParentHierarchy()->Unlock(this);
}

} // namespace Nembrio::UI
