/*
 * Sends the show or hide request at once and returns a wait that ends when the window has arrived,
 * has no such request running or queued, or is gone.
 */
#include "framework/ui/windows/WaitForWindow.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"

namespace Nembrio {

using namespace engine;

engine::Wait WaitForWindowShow(Handle<UI::IWindow> window) {
    if (window) window->Show();
    return Until([window] {
        // A queued show is not yet showing, so without the queue check the wait would end before
        // the window had its turn.
        return !window || window->IsVisible() || !(window->IsShowing() || window->IsRegisteredInShowQueue());
    });
}

engine::Wait WaitForWindowShow(std::string_view windowKey) {
    return WaitForWindowShow(Core::UI()->GetWindow(windowKey));
}

engine::Wait WaitForWindowHide(Handle<UI::IWindow> window) {
    if (window) window->Hide();
    return Until([window] {
        return !window || window->IsHidden() || !(window->IsHiding() || window->IsRegisteredInHideQueue());
    });
}

engine::Wait WaitForWindowHide(std::string_view windowKey) {
    return WaitForWindowHide(Core::UI()->GetWindow(windowKey));
}

} // namespace Nembrio
