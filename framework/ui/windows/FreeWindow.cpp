/*
 * Marks a hide request so that the window leaves the focus queue when hiding begins rather than
 * when it has succeeded.
 */
#include "framework/ui/windows/FreeWindow.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(FreeWindow) {
    c.Base<FocusableWindow>();
}

void FreeWindow::Hide(const Ref<HideCallArgs>& args) {
    args->unfocusAtStart = true;
    FocusableWindow::Hide(args);
}

} // namespace Nembrio::UI
