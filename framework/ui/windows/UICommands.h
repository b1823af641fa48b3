#pragma once

#include <string>

namespace Nembrio::UI {

// For the events of controls: <call class="Nembrio.UI.UICommands" method="ShowWindow" string="Shop"/>.
struct UICommands {
    static void ShowWindow(const std::string& windowKey);
    static void HideWindow(const std::string& windowKey);
};

} // namespace Nembrio::UI
