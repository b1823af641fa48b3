#include "game/screens/hud/MakeWayForWindow.h"

#include "engine/ui/RectTransform.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MakeWayForWindow) {
    c.Base<Component>().FIELD(windowKey).FIELD(lift);
}

void MakeWayForWindow::OnCreated() {
    home = Get<RectTransform>()->AnchoredPosition();
}

void MakeWayForWindow::OnLateFrame() {
    Handle<Nembrio::UI::IWindow> window = Core::UI()->GetWindow(windowKey);
    Vector2 place = home;
    if (window && !window->IsHidden()) place.y += lift;
    Handle<RectTransform> rect = Get<RectTransform>();
    if (rect->AnchoredPosition() != place) rect->SetAnchoredPosition(place);
}

} // namespace Lotmark
