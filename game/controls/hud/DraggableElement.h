#pragma once

#include "engine/ui/EventHandler.h"
#include "engine/ui/UiComponent.h"

namespace Steering::UI {

// Moves an element the shortest way into its parent.
void KeepInside(engine::RectTransform& element, const engine::RectTransform& parent);

// While the layout is edited, its control is dragged about instead of being worked. It stops at the buttons
// of the rest of the screen, which would take its presses.
class DraggableElement : public engine::UiComponent, public engine::EventHandler {
    DESCRIBED(DraggableElement)

public:
    engine::Handle<engine::SceneObject> outline; // covers the control while it is edited; may be none

    void SetUsed(bool newIsUsed); // false: the player's car has nothing for it

    void OnCreated() override;
    void OnDragBegin(engine::PointerEvent& e) override;
    void OnDrag(engine::PointerEvent& e) override;

private:
    void DraggableUIFlagChanged(const bool& newIsEdited);
    engine::RectTransform& ParentRect() const;
    bool IsUnderButton() const;
    void MoveTo(engine::Vector2 anchoredPosition);

    bool isEdited = false;
    bool isUsed = true;
    engine::Vector2 beginDragOffset;   // from the pointer to the anchored position
    std::vector<engine::Rect> buttons; // in the parent's coordinates
};

} // namespace Steering::UI
