/*
 * Keeps the state of a control and finds its neighbours for the arrow keys. The event hooks set
 * flags, State folds them into one state, and ShowState shows it through the graphic's colour, its
 * sprite or an animator. OnMove asks one of the four Find methods, which give a fixed neighbour or
 * search with FindNext and FindNearest; Select then lets the lists above reveal the control found
 * and hands it to the dispatcher. The helpers at the top cut elements and points to what the masks
 * leave of them.
 */
#include "engine/ui/Selectable.h"

#include "engine/animation/Animator.h"
#include "engine/scene/Scene.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/RectMask.h"
#include "engine/ui/SelectionList.h"

namespace engine {

namespace {

// The nearest list above that moves that way.
Handle<SelectionList> ListAlong(const SceneObject& object, Axis axis) {
    // Lists that move only the other way are passed over, so a row inside a sideways list still
    // finds the vertical list around it.
    for (Handle<SceneObject> above = object.Parent(); above; above = above->Parent()) {
        Handle<SelectionList> list = above->Get<SelectionList>();
        if (list && list->MovesAlong(axis)) return list;
    }
    return nullptr;
}

// What the masks below `top` leave of an element; none when they hide it.
std::optional<Rect> SeenArea(const RectTransform& rect, const SceneObject* top) {
    constexpr float leastSeen = 4; // units
    Rect area = rect.Area();
    Vector2 min = area.Min(), max = area.Max();
    // The walk stops before `top`, so masks on it or above it do not count. With a list's content
    // as `top`, rows scrolled out behind the viewport's mask are still found; with null every
    // active mask up to the root counts.
    for (Handle<SceneObject> above = rect.Object().Parent(); above && above.Get() != top;
         above = above->Parent()) {
        Handle<RectMask> mask = above->Get<RectMask>();
        if (!mask || !mask->IsActive()) continue;
        // Each window is brought into the element's own coordinates, so the result can go back
        // through its ToWorld.
        Rect window = mask->Rect().AreaIn(rect);
        min = Max(min, window.Min());
        max = Min(max, window.Max());
        if (max.x - min.x < leastSeen || max.y - min.y < leastSeen) return std::nullopt;
    }
    return Rect::FromMinMax(min, max);
}

bool AreInOneRow(const RectTransform& one, const RectTransform& other, const Rect& seenOfOther) {
    auto height = [&](Vector2 corner) { return one.ToLocal(other.ToWorld({corner.x, corner.y, 0})).y; };
    const Rect area = one.Area();
    // The heights must truly overlap. For an area of -20..20, another at 10..50 is in the row,
    // while one at 20..60 only touches it and is not.
    return height(seenOfOther.Min()) < area.Max().y && height(seenOfOther.Max()) > area.Min().y;
}

// A point of the world, brought within the masks above the object and below `top`.
Vector3 WithinMasks(Vector3 point, const SceneObject& object, const SceneObject* top) {
    for (Handle<SceneObject> above = object.Parent(); above && above.Get() != top; above = above->Parent()) {
        Handle<RectMask> mask = above->Get<RectMask>();
        if (!mask || !mask->IsActive()) continue;
        Rect window = mask->Rect().Area();
        // Clamped in each mask's own coordinates, from the innermost outwards. The z of 0 below
        // also puts the point on the mask's plane.
        Vector2 local = Min(Max(mask->Rect().ToLocal(point).XY(), window.Min()), window.Max());
        point = mask->Rect().ToWorld({local.x, local.y, 0});
    }
    return point;
}

} // namespace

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
DESCRIBE(NoSelection) {
    c.Name("NoSelection").Base<Component>();
}

bool Selectable::IsInteractable() const {
    return interactable && CanvasGroup::IsInteractableAbove(Object());
}

void Selectable::SetInteractable(bool on) {
    if (interactable == on) return;
    interactable = on;
    // The flag is already false here, so if the deselection shows a state, that is Disabled too.
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    if (!on && dispatcher && dispatcher->Selected() == Handle<SceneObject>(&Object()))
        dispatcher->SetSelected(nullptr);
    StateChanged();
}

// A group that says no stops the control, but windows do that for every transition, and all buttons would
// flicker.
SelectionState Selectable::State() const {
    if (!interactable) return SelectionState::Disabled;
    // The order is the rank: a selected control that is held down shows Pressed. When the pointer
    // leaves with the button held, IsPressed turns false and Selected shows again.
    if (IsPressed()) return SelectionState::Pressed;
    if (isSelected) return SelectionState::Selected;
    return isHovered || isInside ? SelectionState::Highlighted : SelectionState::Normal;
}

bool Selectable::CanBeSelected() const {
    return navigation.mode != NavigationMode::None && !Object().GetAbove<NoSelection>();
}

void Selectable::Select() {
    // From the inside outwards, because an inner list that scrolls moves the control, and the
    // outer one must measure its new place. The selection comes last, when the control is already
    // in view.
    for (Handle<SceneObject> above = Object().Parent(); above; above = above->Parent()) {
        if (Handle<SelectionList> list = above->Get<SelectionList>()) list->Reveal(Rect());
    }
    if (Handle<EventDispatcher> dispatcher = EventDispatcher::Current()) dispatcher->SetSelected(&Object());
}

void Selectable::SetColors(const SelectionColors& newColors) {
    if (colors == newColors) return;
    colors = newColors;
    // An inactive control is left alone; OnEnabled shows it with the new colours.
    if (IsActive()) ShowState(State(), true);
}
void Selectable::StateChanged() {
    if (IsActive()) ShowState(State(), false);
}

void Selectable::ShowState(SelectionState state, bool atOnce) {
    // The normal value is passed separately because SelectionSprites has none: there an empty Ref
    // takes the override away and the graphic's own sprite returns.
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
        // A state with an empty trigger name leaves the animator as it is, earlier triggers
        // included.
        if (!animator || !animator->IsActive() || trigger.empty()) return;
        // All five are reset first, so that after two quick changes only the latest trigger is
        // still waiting.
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
    // The selection may have changed while the control was disabled, so it is read from the
    // dispatcher and not from the old flag.
    isSelected = dispatcher && dispatcher->Selected() == Handle<SceneObject>(&Object());
    ShowState(State(), true);
}

void Selectable::OnDisabled() {
    isInside = isHovered = isPressed = isSelected = false;
    // Calls ShowState itself, since StateChanged does nothing for an inactive control, and asks
    // for Normal, since State would give Disabled for one that is not interactable.
    ShowState(SelectionState::Normal, true);
}

void Selectable::Hover(bool on) {
    if (isHovered == on) return;
    // Kept apart from isInside: either one highlights, but only isInside counts for a press.
    isHovered = on;
    StateChanged();
}

void Selectable::OnPointerEnter(PointerEvent&) {
    isInside = true;
    StateChanged();
}
void Selectable::OnPointerExit(PointerEvent&) {
    // isPressed stays set, so a pointer that comes back with the button held shows Pressed again.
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
    // An animation that writes the fields directly goes past the setters, so the state is shown
    // anew.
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
    // The mode's lowest bit stands for left and right, the next for up and down. Automatic is 3
    // and has both; Vertical is 2, so 2 & 1 gives 0 and nothing is found here.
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

// A list is left only at its ends. Its own hidden rows count; what any other mask hides does not.
Handle<Selectable> Selectable::FindNext(const Vector3& localDirection) {
    Handle<SelectionList> list =
        ListAlong(Object(), localDirection.x != 0 ? Axis::Horizontal : Axis::Vertical);
    Handle<Selectable> next;
    // Down on the last row finds nothing within the content, so the second search, over all scenes
    // and with every mask counted, may leave the list.
    if (list && list->Content()) next = FindNearest(localDirection, &list->Content()->Object());
    return next ? next : FindNearest(localDirection, nullptr);
}

// One straight ahead beats one to the side.
Handle<Selectable> Selectable::FindNearest(const Vector3& localDirection, const SceneObject* within) {
    // Directions turn with the control: for a rotated one, left is its own left.
    Vector3 direction = Transform().Rotation() * localDirection;
    engine::Rect area = Rect().Area();
    // The search starts at the middle of the edge that faces the way: an area of 100 by 40 around
    // the origin gives (50, 0) for right.
    Vector2 edge = area.Centre() + engine::Scale(localDirection.XY(), area.Size()) * 0.5f;
    Vector3 start = WithinMasks(Transform().ToWorld({edge.x, edge.y, 0}), Object(), within);
    Handle<Selectable> best;
    float bestScore = 0;
    for (const Handle<Selectable>& other :
         within ? within->GetAllBelow<Selectable>() : scenes.FindAll<Selectable>()) {
        if (other.Get() == this || !other->IsActive() || !other->IsInteractable() || !other->CanBeSelected())
            continue;
        std::optional<engine::Rect> seen = SeenArea(other->Rect(), within);
        if (!seen) continue;
        auto wayTo = [&](Vector2 local) { return other->Rect().ToWorld({local.x, local.y, 0}) - start; };
        const Vector3 way = wayTo(seen->Centre());
        const float ahead = Dot(direction, way);
        // Leaves out what lies behind or level, and keeps the divisor of the score above zero.
        if (ahead <= 0) continue;
        // The point of the seen area that is nearest to the start, clamped in the other's
        // coordinates.
        const Vector3 nearest = wayTo(Min(Max(other->Rect().ToLocal(start).XY(), seen->Min()), seen->Max()));
        const float gap = Dot(direction, nearest);
        // The squared distance to the side, by Pythagoras: a way of (30, 40) to the right gives
        // 2500 - 900 = 1600.
        float aside = way.LengthSquared() - ahead * ahead;
        if (gap > 0 && localDirection.x == 0)
            aside = nearest.LengthSquared() - gap * gap; // a wide one may have its middle far to the side
        else if (gap > 0 && AreInOneRow(Rect(), other->Rect(), *seen))
            aside = 0; // along the row, whatever lies nearer above or below it
        // Straight ahead this is 1 / ahead, so 100 units give 0.01. One 50 ahead and 50 aside
        // gives 50 / (2500 + 5000), about 0.0067, and loses although it is nearer. On a tie the
        // first one found stays.
        float score = ahead / (ahead * ahead + 2 * aside);
        if (score <= bestScore) continue;
        bestScore = score;
        best = other;
    }
    return best;
}

} // namespace engine
