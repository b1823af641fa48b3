#pragma once

#include "engine/ui/EventHandler.h"
#include "engine/ui/UiComponent.h"

namespace Lotmark {

// An element that follows the finger, held at the point where the drag began.
class DragElement : public engine::UiComponent, public engine::EventHandler {
    DESCRIBED(DragElement)

public:
    void OnDragBegin(engine::PointerEvent& e) override;
    void OnDrag(engine::PointerEvent& e) override;

protected:
    virtual void DragBegan() { beginDragOffset = Rect().AnchoredPosition() - point; }
    virtual engine::Vector2 NewPosition() const { return point + beginDragOffset; } // anchored

    engine::Handle<engine::RectTransform> ParentRect() const;

private:
    bool Locate(const engine::PointerEvent& e);

    engine::Vector2 point; // of the pointer, in the parent
    engine::Vector2 beginDragOffset;
};

} // namespace Lotmark
