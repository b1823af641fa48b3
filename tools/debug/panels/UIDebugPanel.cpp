/*
 * Collects the configured windows that belong to the gameplay state and gives each a button that
 * opens it through an OpenWindowButton component. The list comes from the configuration, but
 * whether a button can be pressed depends on the interface service having that window at the
 * moment of building.
 */
#include "tools/debug/panels/UIDebugPanel.h"

#include "engine/base/Text.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/IUIService.h"
#include "game/ui/windows/OpenWindowButton.h"
#include "game/ui/windows/UIWindowsConfig.h"

namespace Lotmark::Performance {

using namespace engine;

DESCRIBE(UIDebugPanel) {
    c.Base<DebugPanel>();
}

void UIDebugPanel::Build(const Form& form) {
    auto uiConfig = Core::Config()->GetDeserializedPropertyTree<UIWindowsConfig>(UIWindowsConfig::configKey);
    auto isGameplay = [](const std::string& state) { return EqualsIgnoringCase(state, "gameplay"); };
    std::vector<std::string> keys;
    for (const UIWindowConfiguration& window : uiConfig->allWindows) {
        // One matching state is enough, in whatever case it is written; a window with several
        // states is still added once.
        if (std::ranges::any_of(window.state, isGameplay)) keys.push_back(window.key);
    }
    form.Grid(int(keys.size()), 2, [&](const Form& row, int i) {
        const std::string& key = keys[std::size_t(i)];
        // The handler is empty because the opener, which does the work, can only be added once the
        // button exists.
        Handle<UI::Button> button = row.Button(key, [] {});
        Handle<OpenWindowButton> opener = button->Object().Add<OpenWindowButton>();
        opener->Init(key);
        button->Click.Add(opener.Get(), [opener](UI::Button&) { opener->Open(); });
        button->SetInteractable(bool(Core::UI()->GetWindow(key))); // the other states lack most of them
    });
}

} // namespace Lotmark::Performance
