/*
 * Asks the UI service for a window by its interface at each call. Nothing is kept between calls,
 * so a window registered later is found, and without a service the answer is none.
 */
#include "framework/ui/dialogs/PredefinedWindows.h"

#include "engine/reflect/Describe.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/dialogs/IActivityWindow.h"
#include "framework/ui/dialogs/ILoadingWindow.h"
#include "framework/ui/dialogs/IMessageDialogWindow.h"

namespace Nembrio::UI {

using namespace engine;

namespace {

template <class T>
Handle<T> Find() {
    return Core::UI() ? Core::UI()->GetWindow<T>() : nullptr;
}

} // namespace

// These descriptions list no members; the window classes name the interfaces as bases in their
// own.
DESCRIBE(IActivityWindow) {}
DESCRIBE(ILoadingWindow) {}
DESCRIBE(IMessageDialog) {}
DESCRIBE(IMessageDialogWindow) {}

Handle<ILoadingWindow> PredefinedWindows::LoadingWindow() const {
    return Find<ILoadingWindow>();
}

Handle<IMessageDialog> PredefinedWindows::MessageDialog() const {
    // Goes through the full interface, so a window that is only an IMessageDialog is not found.
    return As<IMessageDialog>(MessageDialogWindow());
}

Handle<IMessageDialogWindow> PredefinedWindows::MessageDialogWindow() const {
    return Find<IMessageDialogWindow>();
}

Handle<IWindow> PredefinedWindows::ActivityWindow() const {
    return Find<IActivityWindow>();
}

} // namespace Nembrio::UI
