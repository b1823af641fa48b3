#include "game/screens/hud/MakeWayForWindow.h"

#include "engine/ui/RectTransform.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MakeWayForWindow) {
    c.Base<Component>().FIELD(windowKey).FIELD(lift);
}

void MakeWayForWindow::OnLateFrame() {
    Handle<Nembrio::UI::IWindow> window = Core::UI()->GetWindow(windowKey);
    const bool isShown = window && !window->IsHidden();
    if (std::exchange(makesWay, isShown) == isShown) return;
    Handle<RectTransform> rect = Get<RectTransform>();
    rect->SetAnchoredPosition(rect->AnchoredPosition() + Vector2(0, isShown ? lift : -lift));
}

} // namespace Lotmark
