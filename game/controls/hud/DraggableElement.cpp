/*
 * Lets the player drag a control to another place while the layout is edited. The module's flag
 * and SetUsed together decide whether the element is enabled and outlined. A drag first records
 * the buttons to avoid and the pointer's offset, then tries places for each movement, all in the
 * parent's coordinates.
 */
#include "game/controls/hud/DraggableElement.h"

#include "engine/scene/Scene.h"
#include "engine/ui/Selectable.h"
#include "framework/core/logging/Log.h"
#include "game/controls/InputControll.h"
#include "game/controls/SteeringModule.h"
#include "game/controls/hud/SteeringHud.h"

namespace Steering::UI {

using namespace engine;

// Finds the range of positions that keeps the scaled element within the parent. In a room from 0
// to 100, an element from -10 to 10 at scale 2 reaches 20 to each side, so it may lie from 20 to
// 80, and 95 becomes 80.
void KeepInside(RectTransform& element, const RectTransform& parent) {
    engine::Rect room = parent.Area();
    Vector2 scale = element.LocalScale().XY();
    Vector2 corner = Scale(element.Area().Min(), scale), opposite = Scale(element.Area().Max(), scale);
    // Taking the lower and higher of both corners keeps this right for a negative scale, which
    // swaps them.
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
    // Applies the present state at once, as editing may already be on. Without a module the
    // element counts as not edited.
    DraggableUIFlagChanged(module && module->DraggableUI->Value());
}

void DraggableElement::DraggableUIFlagChanged(const bool& newIsEdited) {
    isEdited = newIsEdited;
    // Works out enabling and outline again from the new flag, with isUsed unchanged.
    SetUsed(isUsed);
    for (const Handle<InputControllBase>& control : Object().GetAllBelow<InputControllBase>(true))
        control->SetBeingEdited(isEdited);
}

void DraggableElement::SetUsed(bool newIsUsed) {
    isUsed = newIsUsed;
    SetEnabled(isEdited && isUsed);
    if (outline) outline->SetActive(isEdited && isUsed);
}

// The element needs a parent with a RectTransform; neither is checked.
RectTransform& DraggableElement::ParentRect() const {
    return *Object().Parent()->Get<RectTransform>();
}

bool DraggableElement::IsUnderButton() const {
    const engine::Rect own = Rect().AreaIn(ParentRect());
    return std::ranges::any_of(buttons, [&](const engine::Rect& button) { return button.Overlaps(own); });
}

void DraggableElement::MoveTo(Vector2 anchoredPosition) {
    Rect().SetAnchoredPosition(anchoredPosition);
    KeepInside(Rect(), ParentRect());
}

void DraggableElement::OnDragBegin(PointerEvent& e) {
    // The buttons are taken once for the whole drag, so one that moves or appears meanwhile is not
    // noticed.
    buttons.clear();
    for (const Handle<Selectable>& button : scenes.FindAll<Selectable>()) {
        const bool isOnHud = button->GetAbove<Nembrio::UI::HudWindow>() && !button->GetAbove<SteeringHud>();
        if (isOnHud && button->IsInteractableSelf()) buttons.push_back(button->Rect().AreaIn(ParentRect()));
    }
    // With the pointer at 30 and the element at 25 the offset is -5, so a pointer at 50 wants the
    // element at 45 and it does not jump.
    if (std::optional<Vector2> point = ParentRect().ToLocal(e.pressPosition, e.pressCamera))
        beginDragOffset = Rect().AnchoredPosition() - *point;
}

void DraggableElement::OnDrag(PointerEvent& e) {
    std::optional<Vector2> point = ParentRect().ToLocal(e.position, e.pressCamera);
    if (!point) return;
    const Vector2 before = Rect().AnchoredPosition(), wanted = *point + beginDragOffset;
    const bool wasUnderButton = IsUnderButton();
    // A blocked move slides along the button: from (0, 0) to (10, 10) it tries (10, 0), then (0,
    // 10), then stays. An element that already was under a button moves freely, or it could not be
    // pulled out.
    for (Vector2 place : {wanted, Vector2(wanted.x, before.y), Vector2(before.x, wanted.y), before}) {
        MoveTo(place);
        if (wasUnderButton || !IsUnderButton()) return;
    }
}

} // namespace Steering::UI
