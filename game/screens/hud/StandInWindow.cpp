#include "game/screens/hud/StandInWindow.h"

#include "engine/scene/SceneObject.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/windows/Window.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(StandInWindow) {
    c.Base<Component>().FIELD(windowKey).FIELD(place);
}

void StandInWindow::OnLateFrame() {
    auto window = Core::UI()->GetWindow<Nembrio::UI::Window>(windowKey);
    Handle<SceneObject> found = window ? window->Object().FindBelow(place) : nullptr;
    if (!found) return;
    const Vector3 way = found->Get<RectTransform>()->Bounds().centre - Get<RectTransform>()->Bounds().centre;
    if (way.LengthSquared() > 0.01f) Transform().Move(way);
}

} // namespace Lotmark
