#include "framework/ui/windows/WaitForWindow.h"

#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"

namespace Nembrio {

engine::Wait WaitForWindowShow(engine::Handle<UI::IWindow> window) {
    if (window) window->Show();
    return engine::Until([window] {
        return !window || window->IsVisible() || !(window->IsShowing() || window->IsRegisteredInShowQueue());
    });
}

engine::Wait WaitForWindowShow(std::string_view windowKey) {
    return WaitForWindowShow(Core::UI()->GetWindow(windowKey));
}

engine::Wait WaitForWindowHide(engine::Handle<UI::IWindow> window) {
    if (window) window->Hide();
    return engine::Until([window] {
        return !window || window->IsHidden() || !(window->IsHiding() || window->IsRegisteredInHideQueue());
    });
}

engine::Wait WaitForWindowHide(std::string_view windowKey) {
    return WaitForWindowHide(Core::UI()->GetWindow(windowKey));
}

} // namespace Nembrio
