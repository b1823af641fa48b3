/*
 * Finds a named object below another window, keeps its rect, and moves its own object on late
 * frames until the centres of both bounds meet.
 */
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
    // The search is repeated on each frame until both the window and the object are there.
    if (!found) {
        auto window = Core::UI()->GetWindow<Nembrio::UI::Window>(windowKey);
        Handle<SceneObject> object = window ? window->Object().FindBelow(place) : nullptr;
        if (!object) return;
        found = object->Get<RectTransform>();
    }
    const Vector3 way = found->Bounds().centre - Get<RectTransform>()->Bounds().centre;
    // The length is squared, so distances up to 0.1 are left alone.
    if (way.LengthSquared() > 0.01f) Transform().Move(way);
}

} // namespace Lotmark
