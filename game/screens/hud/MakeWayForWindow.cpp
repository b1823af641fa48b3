/*
 * Looks a window up by its key on each late frame, shifts its own rect by lift when that window
 * appears, and takes the shift back when it is gone.
 */
#include "game/screens/hud/MakeWayForWindow.h"

#include "engine/ui/RectTransform.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MakeWayForWindow) {
    c.Base<Component>().FIELD(windowKey).FIELD(lift).FIELD(movesTop);
}

void MakeWayForWindow::OnLateFrame() {
    Handle<Nembrio::UI::IWindow> window = Core::UI()->GetWindow(windowKey);
    const bool isShown = window && !window->IsHidden();
    // The shift is relative, so without this it would be added again on each frame.
    if (std::exchange(makesWay, isShown) == isShown) return;
    Handle<RectTransform> rect = Get<RectTransform>();
    const Vector2 way(0, isShown ? lift : -lift);
    movesTop ? rect->SetOffsets(rect->OffsetMin(), rect->OffsetMax() + way)
             : rect->SetAnchoredPosition(rect->AnchoredPosition() + way);
}

} // namespace Lotmark
