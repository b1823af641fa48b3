#include "framework/ui/dialogs/LoadingWindow.h"

namespace Nembrio::UI {

DESCRIBE(LoadingWindow) {
    c.Name("Nembrio.UI.PredefinedWindows.LoadingWindow").Base<ModalWindow, ILoadingWindow>();
}

} // namespace Nembrio::UI
