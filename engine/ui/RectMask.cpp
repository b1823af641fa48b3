/*
 * Reports the mask to CanvasUpdate: switching it on or off changes the structure, while an
 * animation only counts as a move.
 */
#include "engine/ui/RectMask.h"

#include "engine/ui/CanvasUpdate.h"

namespace engine {

DESCRIBE(RectMask) {
    c.Name("RectMask").Base<UiComponent>();
    c.FIELD(shape);
}

void RectMask::OnEnabled() {
    CanvasUpdate::MarkStructure(Object());
}
void RectMask::OnDisabled() {
    CanvasUpdate::MarkStructure(Object());
}
void RectMask::OnAnimationApplied() {
    CanvasUpdate::MarkMoved(Rect());
}

} // namespace engine
