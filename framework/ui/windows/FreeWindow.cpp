#include "framework/ui/windows/FreeWindow.h"

namespace Nembrio::UI {

DESCRIBE(FreeWindow) {
    c.Base<FocusableWindow>();
}

void FreeWindow::Hide(const engine::Ref<HideCallArgs>& args) {
    args->unfocusAtStart = true;
    FocusableWindow::Hide(args);
}

} // namespace Nembrio::UI
