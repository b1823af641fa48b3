/*
 * Enables the curtain, if there is one, when the window is shown and disables it before the window
 * hides, each time ahead of ModalWindow's own handling.
 */
#include "framework/ui/dialogs/LoadingWindow.h"

namespace Nembrio::UI {

DESCRIBE(LoadingWindow) {
    c.Name("Nembrio.UI.PredefinedWindows.LoadingWindow").Base<ModalWindow, ILoadingWindow>();
    c.FIELD(curtain);
}

void LoadingWindow::OnShown() {
    if (curtain) curtain->SetEnabled(true);
    ModalWindow::OnShown();
}

void LoadingWindow::OnWillHide() {
    if (curtain) curtain->SetEnabled(false);
    ModalWindow::OnWillHide();
}

} // namespace Nembrio::UI
