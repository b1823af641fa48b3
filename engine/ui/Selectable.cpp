#include "engine/ui/Selectable.h"

#include "engine/animation/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventDispatcher.h"

namespace engine {

DESCRIBE(SelectionState) {
    c.VALUE(Normal).VALUE(Highlighted).VALUE(Pressed).VALUE(Selected).VALUE(Disabled);
}
DESCRIBE(SelectionLook) {
    c.VALUE(None).VALUE(Color).VALUE(Sprite).VALUE(Animation);
}
DESCRIBE(NavigationMode) {
    c.VALUE(None).VALUE(Horizontal).VALUE(Vertical).VALUE(Automatic).VALUE(Given);
}
DESCRIBE(SelectionColors) {
    c.FIELD(normal).FIELD(highlighted).FIELD(pressed).FIELD(selected).FIELD(disabled).FIELD(fadeSeconds);
}
DESCRIBE(SelectionSprites) {
    c.FIELD(highlighted).FIELD(pressed).FIELD(selected).FIELD(disabled);
}
DESCRIBE(SelectionTriggers) {
    c.FIELD(normal).FIELD(highlighted).FIELD(pressed).FIELD(selected).FIELD(disabled);
}
DESCRIBE(Navigation) {
    c.FIELD(mode).FIELD(left).FIELD(right).FIELD(up).FIELD(down);
}
DESCRIBE(EventHandler) {
    c.Name("EventHandler");
}
DESCRIBE(Selectable) {
    c.Name("Selectable").Base<UiComponent, EventHandler>();
    c.FIELD(interactable).FIELD(targetGraphic).FIELD(look).FIELD(colors).FIELD(sprites).FIELD(triggers);
    c.FIELD(navigation);
}

bool Selectable::IsInteractable() const {
    return interactable && CanvasGroup::IsInteractableAbove(Object());
}

void Selectable::SetInteractable(bool on) {
    if (interactable == on) return;
    interactable = on;
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    if (!on && dispatcher && dispatcher->Selected() == Handle<SceneObject>(&Object()))
        dispatcher->SetSelected(nullptr);
    StateChanged();
}

// A group that says no stops the control, but windows do that for every transition, and all buttons would
// flicker.
SelectionState Selectable::State() const {
    if (!interactable) return SelectionState::Disabled;
    if (IsPressed()) return SelectionState::Pressed;
    if (isSelected) return SelectionState::Selected;
    return isHovered || isInside ? SelectionState::Highlighted : SelectionState::Normal;
}

void Selectable::Select() {
    if (Handle<EventDispatcher> dispatcher = EventDispatcher::Current()) dispatcher->SetSelected(&Object());
}

void Selectable::SetTargetGraphic(Handle<Graphic> graphic) {
    targetGraphic = graphic;
    StateChanged();
}
void Selectable::SetLook(SelectionLook newLook) {
    look = newLook;
    StateChanged();
}
void Selectable::SetColors(const SelectionColors& newColors) {
    if (colors == newColors) return;
    colors = newColors;
    if (IsActive()) ShowState(State(), true);
}
void Selectable::SetSprites(const SelectionSprites& newSprites) {
    if (sprites == newSprites) return;
    sprites = newSprites;
    if (IsActive()) ShowState(State(), true);
}

void Selectable::StateChanged() {
    if (IsActive()) ShowState(State(), false);
}

void Selectable::ShowState(SelectionState state, bool atOnce) {
    auto choose = [state](const auto& of, const auto& normal) {
        switch (state) {
        case SelectionState::Highlighted: return of.highlighted;
        case SelectionState::Pressed: return of.pressed;
        case SelectionState::Selected: return of.selected;
        case SelectionState::Disabled: return of.disabled;
        default: return normal;
        }
    };
    if (look == SelectionLook::Color && targetGraphic)
        targetGraphic->CrossFadeColor(choose(colors, colors.normal), atOnce ? 0 : colors.fadeSeconds);
    else if (look == SelectionLook::Sprite && TargetImage())
        TargetImage()->SetOverrideSprite(choose(sprites, Ref<engine::Sprite>()));
    else if (look == SelectionLook::Animation) {
        std::string trigger = choose(triggers, triggers.normal);
        Handle<Animator> animator = Get<Animator>();
        if (!animator || !animator->IsActive() || trigger.empty()) return;
        for (const std::string& other :
             {triggers.normal, triggers.highlighted, triggers.pressed, triggers.selected, triggers.disabled})
            animator->ResetTrigger(ParameterId::Of(other));
        animator->SetTrigger(ParameterId::Of(trigger));
    }
}

void Selectable::OnCreated() {
    UiComponent::OnCreated();
    if (!targetGraphic) targetGraphic = Get<Graphic>();
}

void Selectable::OnEnabled() {
    isInside = isHovered = isPressed = false;
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    isSelected = dispatcher && dispatcher->Selected() == Handle<SceneObject>(&Object());
    ShowState(State(), true);
}

void Selectable::OnDisabled() {
    isInside = isHovered = isPressed = isSelected = false;
    ShowState(SelectionState::Normal, true);
}

void Selectable::Hover(bool on) {
    if (isHovered == on) return;
    isHovered = on;
    StateChanged();
}

void Selectable::OnPointerEnter(PointerEvent&) {
    isInside = true;
    StateChanged();
}
void Selectable::OnPointerExit(PointerEvent&) {
    isInside = false;
    StateChanged();
}
void Selectable::OnPointerDown(PointerEvent& e) {
    if (e.button != PointerButton::Left) return;
    isPressed = true;
    StateChanged();
}
void Selectable::OnPointerUp(PointerEvent& e) {
    if (e.button != PointerButton::Left) return;
    isPressed = false;
    StateChanged();
}
void Selectable::OnSelect(UiEvent&) {
    isSelected = true;
    StateChanged();
}
void Selectable::OnDeselect(UiEvent&) {
    isSelected = false;
    StateChanged();
}
void Selectable::OnAnimationApplied() {
    StateChanged();
}

void Selectable::OnMove(MoveEvent& e) {
    Handle<Selectable> next;
    switch (e.direction) {
    case MoveDirection::Left: next = FindLeft(); break;
    case MoveDirection::Right: next = FindRight(); break;
    case MoveDirection::Up: next = FindUp(); break;
    case MoveDirection::Down: next = FindDown(); break;
    case MoveDirection::None: break;
    }
    if (next && next->IsActive()) next->Select();
}

Handle<Selectable> Selectable::FindLeft() {
    if (navigation.mode == NavigationMode::Given) return navigation.left;
    return int(navigation.mode) & 1 ? FindNext(Vector3::Left()) : nullptr;
}
Handle<Selectable> Selectable::FindRight() {
    if (navigation.mode == NavigationMode::Given) return navigation.right;
    return int(navigation.mode) & 1 ? FindNext(Vector3::Right()) : nullptr;
}
Handle<Selectable> Selectable::FindUp() {
    if (navigation.mode == NavigationMode::Given) return navigation.up;
    return int(navigation.mode) & 2 ? FindNext(Vector3::Up()) : nullptr;
}
Handle<Selectable> Selectable::FindDown() {
    if (navigation.mode == NavigationMode::Given) return navigation.down;
    return int(navigation.mode) & 2 ? FindNext(Vector3::Down()) : nullptr;
}

// The nearest control that way; one straight ahead beats one to the side.
Handle<Selectable> Selectable::FindNext(const Vector3& localDirection) {
    Vector3 direction = Transform().Rotation() * localDirection;
    engine::Rect area = Rect().Area();
    Vector2 edge = area.Centre() + engine::Scale(localDirection.XY(), area.Size()) * 0.5f;
    Vector3 start = Transform().ToWorld({edge.x, edge.y, 0});
    Handle<Selectable> best;
    float bestScore = 0;
    for (const Handle<Selectable>& other : scenes.FindAll<Selectable>()) {
        if (other.Get() == this || !other->IsActive() || !other->IsInteractable() ||
            other->navigation.mode == NavigationMode::None)
            continue;
        Vector2 centre = other->Rect().Area().Centre();
        Vector3 way = other->Transform().ToWorld({centre.x, centre.y, 0}) - start;
        float ahead = Dot(direction, way);
        if (ahead <= 0) continue;
        float score = ahead / way.LengthSquared();
        if (score <= bestScore) continue;
        bestScore = score;
        best = other;
    }
    return best;
}

} // namespace engine
