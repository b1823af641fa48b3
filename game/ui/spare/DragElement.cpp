/*
 * Turns pointer positions into the parent's space and moves the element by them, keeping the
 * offset taken when the drag began.
 */
#include "game/ui/spare/DragElement.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(DragElement) {
    c.Base<UiComponent, EventHandler>();
}

Handle<RectTransform> DragElement::ParentRect() const {
    Handle<SceneObject> parent = Object().Parent();
    return parent ? As<RectTransform>(&parent->Transform()) : nullptr;
}

bool DragElement::Locate(const PointerEvent& e) {
    Handle<RectTransform> parent = ParentRect();
    std::optional<Vector2> found = parent ? parent->ToLocal(e.position, e.pressCamera) : std::nullopt;
    // If the position cannot be found, the last point stays and the event moves nothing.
    if (found) point = *found;
    return found.has_value();
}

void DragElement::OnDragBegin(PointerEvent& e) {
    if (Locate(e)) DragBegan();
}

void DragElement::OnDrag(PointerEvent& e) {
    // An element at 100 grabbed at 90 keeps an offset of 10, so a pointer at 120 puts it at 130.
    if (Locate(e)) Rect().SetAnchoredPosition(NewPosition());
}

} // namespace Lotmark
