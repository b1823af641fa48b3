/*
 * Static entry points that pass a window key on to the UI service, which is fetched from Core at
 * each call.
 */
#include "framework/ui/windows/UICommands.h"

#include "engine/reflect/Describe.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"

namespace Nembrio::UI {

DESCRIBE(UICommands) {
    c.METHOD(ShowWindow).METHOD(HideWindow);
}

void UICommands::ShowWindow(const std::string& windowKey) {
    Core::UI()->ShowWindow(windowKey);
}

void UICommands::HideWindow(const std::string& windowKey) {
    Core::UI()->HideWindow(windowKey);
}

} // namespace Nembrio::UI
