/*
 * Opens the window named by its key through the UI service; with an empty key it only logs.
 */
#include "game/ui/windows/OpenWindowButton.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IUIService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(OpenWindowButton) {
    c.Base<Component>().FIELD(key).FIELD(label).METHOD(Open);
}

// Needs a label beneath this object. The key "Shop" gives the caption "Shop" and the object name
// "ShopButton".
void OpenWindowButton::Init(const std::string& keyid) {
    key = keyid;
    label = GetBelow<Nembrio::UI::Label>(true);
    label->SetTextDirectly(key);
    Object().SetName(key + "Button");
}

void OpenWindowButton::Open() {
    if (key.empty()) return Nembrio::Log::Info("OpenWindowButton.Open: Key is empty string");
    Core::UI()->ShowWindow(key);
}

} // namespace Lotmark
