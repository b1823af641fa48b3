/*
 * Marks each show request to skip the queue before ModalWindow gets it, and answers a back request
 * with a log line alone instead of hiding.
 */
#include "framework/ui/dialogs/ActivityWindow.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::UI {

using namespace engine;

DESCRIBE(ActivityWindow) {
    c.Name("Nembrio.UI.PredefinedWindows.ActivityWindow")
        .Formerly("Nembrio.UI.DefinedWindows.ActivityWindow");
    c.Base<ModalWindow, IActivityWindow, IBackRequestHandler>();
}

void ActivityWindow::Show(const Ref<ShowCallArgs>& args) {
    // Written into the args themselves, so they must not be none.
    args->SkipQueue = true;
    ModalWindow::Show(args);
}

void ActivityWindow::ProcessBackRequest() {
    Log::Info("ActivityWindow is blocking back requests during an activity.");
}

} // namespace Nembrio::UI
