#include "game/controls/hud/DraggableElement.h"

#include "engine/ui/Selectable.h"
#include "framework/core/logging/Log.h"
#include "game/controls/InputControll.h"
#include "game/controls/SteeringModule.h"

namespace Steering::UI {

using namespace engine;

void KeepInside(RectTransform& element, const RectTransform& parent) {
    engine::Rect room = parent.Area();
    Vector2 scale = element.LocalScale().XY();
    Vector2 corner = Scale(element.Area().Min(), scale), opposite = Scale(element.Area().Max(), scale);
    Vector2 lowest = room.Min() - Min(corner, opposite), highest = room.Max() - Max(corner, opposite);
    if (lowest.x > highest.x || lowest.y > highest.y) return; // no room, as before the window has its size
    Vector2 place = element.LocalPosition().XY();
    Vector2 inside = Min(Max(place, lowest), highest);
    if (inside != place) element.SetLocalPosition({inside.x, inside.y, 0});
}

DESCRIBE(DraggableElement) {
    c.Base<UiComponent>().FIELD(outline);
}

void DraggableElement::OnCreated() {
    UiComponent::OnCreated();
    if (!GetBelow<InputControllBase>(true) && !GetBelow<Selectable>(true))
        Nembrio::Log::WarningFormat("Couldn't find generic Inputcontroll for '{0}'", Object().Name());
    Handle<SteeringModule> module = SteeringModule::Instance();
    if (module) module->DraggableUI->ValueChanged.Add(this, &DraggableElement::DraggableUIFlagChanged);
    DraggableUIFlagChanged(module && module->DraggableUI->Value());
}

void DraggableElement::DraggableUIFlagChanged(const bool& isEdited) {
    SetEnabled(isEdited);
    if (outline) outline->SetActive(isEdited);
    for (const Handle<InputControllBase>& control : Object().GetAllBelow<InputControllBase>(true))
        control->SetBeingEdited(isEdited);
}

RectTransform& DraggableElement::ParentRect() const {
    return *Object().Parent()->Get<RectTransform>();
}

void DraggableElement::OnDragBegin(PointerEvent& e) {
    if (std::optional<Vector2> point = ParentRect().ToLocal(e.pressPosition, e.pressCamera))
        beginDragOffset = Rect().AnchoredPosition() - *point;
}

void DraggableElement::OnDrag(PointerEvent& e) {
    std::optional<Vector2> point = ParentRect().ToLocal(e.position, e.pressCamera);
    if (!point) return;
    Rect().SetAnchoredPosition(*point + beginDragOffset);
    KeepInside(Rect(), ParentRect());
}

} // namespace Steering::UI
