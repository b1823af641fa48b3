#pragma once

#include "engine/ui/EventHandler.h"
#include "engine/ui/UiComponent.h"

namespace Steering::UI {

// Moves an element the shortest way into its parent.
void KeepInside(engine::RectTransform& element, const engine::RectTransform& parent);

// While the layout is edited, its control is dragged about instead of being worked.
class DraggableElement : public engine::UiComponent, public engine::EventHandler {
    DESCRIBED(DraggableElement)

public:
    engine::Handle<engine::SceneObject> outline; // covers the control while it is edited; may be none

    void OnCreated() override;
    void OnDragBegin(engine::PointerEvent& e) override;
    void OnDrag(engine::PointerEvent& e) override;

private:
    void DraggableUIFlagChanged(const bool& isEdited);
    engine::RectTransform& ParentRect() const;

    engine::Vector2 beginDragOffset; // from the pointer to the anchored position
};

} // namespace Steering::UI
