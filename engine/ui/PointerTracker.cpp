/*
 * Turns touches and mouse buttons into pointer events for scene objects. RunFrame passes each
 * touch, and a touch made up for the right and the middle button, to Follow, which keeps one
 * Pointer per id from Began to the end and calls Press, Move or Release. Those first find what is
 * hit, then tell the objects entered and left, and then send press, drag and click. Hover and
 * Scroll follow after the pointers and keep no Pointer of their own. Handlers may switch the
 * dispatcher off at any point, which Follow, Keep and Hover check for.
 */
#include "engine/ui/PointerTracker.h"

#include "engine/physics/Queries.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasBuilder.h"
#include "engine/ui/CanvasUpdate.h"
#include "engine/ui/GuiPass.h"
#include "engine/ui/Selectable.h"

namespace engine {
namespace {

constexpr float reach = 1000; // metres, of a press on an object of the world

void AddCollider(const Vector2& point, std::vector<UiHit>& hits) {
    Handle<Camera> camera = Camera::Main();
    if (!camera) return;
    Ray ray = camera->ScreenToRay(point);
    RayHit hit;
    if (!Raycast(ray.origin, ray.direction, std::min(camera->far, reach), {camera->mask}, hit) ||
        !hit.collider)
        return;
    // Carries no graphic, which is how Aim tells a collider from the UI.
    hits.push_back({&hit.collider->Object(), nullptr, camera, hit.distance});
}

} // namespace

// The result is one shared list, so callers take what they need from it before they send an event
// whose handler might call this again. Overlay canvases come first, then camera ones, then the
// world, and a collider comes last even when it is nearer than a world canvas.
const std::vector<UiHit>& PointerTracker::HitsAt(const Vector2& point, bool collidersToo) {
    static std::vector<UiHit> hits; // kept for its memory
    hits.clear();
    std::span<const Handle<Canvas>> canvases = CanvasUpdate::Arranged();
    for (CanvasMode mode : {CanvasMode::Overlay, CanvasMode::Camera, CanvasMode::World}) {
        std::size_t first = hits.size();
        // Walks backwards because the list goes front first and later canvases lie on top.
        for (std::size_t i = canvases.size(); i-- > 0;) {
            Handle<GraphicRaycaster> raycaster = canvases[i]->Get<GraphicRaycaster>();
            if (canvases[i]->Root()->Mode() != mode || !raycaster || !raycaster->IsActive()) continue;
            canvases[i]->builder->FindHits(point, hits);
        }
        if (mode != CanvasMode::World) continue;
        // Sorts only what this mode added, from "first" on. Distances such as 5 and 5.00005 count
        // as level and leave the order of the canvases to decide.
        std::stable_sort(hits.begin() + std::ptrdiff_t(first), hits.end(),
                         [](const UiHit& a, const UiHit& b) { return a.distance < b.distance - 1e-4f; });
    }
    if (collidersToo) AddCollider(point, hits);
    return hits;
}

std::vector<PointerEvent> PointerTracker::Held() {
    std::vector<PointerEvent> held;
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    if (!dispatcher) return held;
    for (const Pointer& pointer : dispatcher->pointers->pointers) {
        if (!pointer.isForGui) held.push_back(pointer.event);
    }
    return held;
}

void PointerTracker::RunFrame() {
    for (const Touch& touch : input.Touches()) Follow(touch, PointerButton::Left);
    FollowButton(MouseButton::Right, PointerEvent::RightButton);
    FollowButton(MouseButton::Middle, PointerEvent::MiddleButton);
    Hover();
    Scroll();
}

// Gives a mouse button the phases of a finger, so that Follow needs no second path. A button that
// is up and was not just released makes no touch at all.
void PointerTracker::FollowButton(MouseButton button, int pointerId) {
    Touch touch;
    touch.id = pointerId;
    touch.position = input.MousePosition();
    touch.movement = input.MouseMovement();
    if (input.WentDown(button))
        touch.phase = TouchPhase::Began;
    else if (input.IsHeld(button))
        touch.phase = touch.movement == Vector2() ? TouchPhase::Stationary : TouchPhase::Moved;
    else if (input.WentUp(button))
        touch.phase = TouchPhase::Ended;
    else
        return;
    Follow(touch, button == MouseButton::Right ? PointerButton::Right : PointerButton::Middle);
}

void PointerTracker::Follow(const Touch& touch, PointerButton button) {
    if (!dispatcher.IsActive()) return; // a handler switched it off
    auto found = std::ranges::find_if(
        pointers, [&](const Pointer& pointer) { return pointer.event.pointerId == touch.id; });
    if (touch.phase == TouchPhase::Began) {
        if (found != pointers.end()) pointers.erase(found);
        // No pointer is kept, so the later phases of this touch find none and do nothing.
        if (input.IgnoresPresses()) return;
        Pointer pointer;
        pointer.event.pointerId = touch.id;
        pointer.event.button = button;
        pointer.event.position = pointer.event.pressPosition = touch.position;
        pointer.pressFrame = Clock::FrameCount();
        // A press on an immediate control is kept but sends no events; it makes IsOverUi answer
        // true until the touch is over.
        pointer.isForGui = GuiPass::Takes(touch.position);
        if (!pointer.isForGui) Press(pointer);
        return Keep(std::move(pointer));
    }
    if (found == pointers.end() || found->isForGui) {
        if (found != pointers.end() && touch.IsOver()) pointers.erase(found);
        return;
    }
    // Taken out of the list while handlers run, so that a handler that changes the list, for
    // example through CancelAll, cannot pull this pointer away. Keep puts it back.
    Pointer pointer = std::move(*found);
    pointers.erase(found);
    pointer.event.movement = touch.movement;
    pointer.event.position = touch.position;
    pointer.event.isUsed = false;
    // A cancelled touch does not aim again; it releases with the hit of its last event.
    if (touch.phase != TouchPhase::Cancelled) Move(pointer);
    if (!touch.IsOver()) return Keep(std::move(pointer));
    // Hover leaves this value alone while there are touches, so it lasts through the frame of a
    // finger's release.
    isMouseOverUi = pointer.isOverUi; // for those who ask in the frame of the release
    Release(pointer, touch.phase == TouchPhase::Cancelled);
}

void PointerTracker::Keep(Pointer pointer) {
    if (dispatcher.IsActive())
        pointers.push_back(std::move(pointer));
    else if (!pointer.isForGui)
        Release(pointer, true);
}

// Finds what lies under the pointer now.
void PointerTracker::Aim(Pointer& pointer) {
    const std::vector<UiHit>& hits = HitsAt(pointer.event.position, true);
    pointer.event.hit = hits.empty() ? nullptr : hits.front().object;
    pointer.isOverUi = !hits.empty() && hits.front().graphic;
    // Set in the frame of the press only, so a drag keeps its first camera even when it moves over
    // something seen by another.
    if (pointer.pressFrame == Clock::FrameCount() && !hits.empty())
        pointer.event.pressCamera = hits.front().camera;
}

void PointerTracker::Press(Pointer& pointer) {
    PointerEvent& event = pointer.event;
    Aim(pointer);
    Enter(pointer, event.hit);
    SelectAt(event.hit);
    event.dragged = EventDispatcher::HandlerAbove(event.hit, &EventHandler::OnDrag);
    EventDispatcher::Send(event.dragged, &EventHandler::OnPotentialDrag, event);
    pointer.clicked = EventDispatcher::HandlerAbove(event.hit, &EventHandler::OnPointerClick);
    event.pressed = EventDispatcher::HandlerAbove(event.hit, &EventHandler::OnPointerDown);
    // The press goes to the first that is found of a handler for down, for up, or for the click. A
    // button that handles only clicks is thus still "pressed", and Move can compare it with the
    // dragged object.
    if (!event.pressed) event.pressed = EventDispatcher::HandlerAbove(event.hit, &EventHandler::OnPointerUp);
    if (!event.pressed) event.pressed = pointer.clicked;
    EventDispatcher::Send(event.pressed, &EventHandler::OnPointerDown, event);
}

void PointerTracker::Move(Pointer& pointer) {
    PointerEvent& event = pointer.event;
    Aim(pointer);
    Enter(pointer, event.hit);
    if (!event.dragged) return;
    if (!event.isDragging) {
        if (event.movement == Vector2() && event.usesThreshold) return;
        bool isFar = Distance(event.position, event.pressPosition) > dispatcher.DragThreshold();
        // With a threshold of 10, a press at (100, 100) does not drag at (106, 100) but does at
        // (112, 100). Without the threshold, leaving the press position is enough.
        if (event.usesThreshold ? !isFar : event.position == event.pressPosition) return;
        EventDispatcher::Send(event.dragged, &EventHandler::OnDragBegin, event);
        event.isDragging = true;
        // Once another object takes the drag, the press ends at once, and clearing "clicked" keeps
        // Release from sending a click. An object that handles both press and drag can still get
        // its click.
        if (event.pressed != event.dragged) { // a button in a list that is pulled
            EventDispatcher::Send(event.pressed, &EventHandler::OnPointerUp, event);
            event.pressed = nullptr;
            pointer.clicked = nullptr;
        }
    }
    if (event.movement != Vector2()) EventDispatcher::Send(event.dragged, &EventHandler::OnDrag, event);
}

void PointerTracker::Release(Pointer& pointer, bool isCancelled) {
    PointerEvent& event = pointer.event;
    EventDispatcher::Send(event.pressed, &EventHandler::OnPointerUp, event);
    // Compares handlers and not hit objects: a finger that slides from a button's label to its
    // icon still clicks the button.
    bool isClick = !isCancelled && pointer.clicked &&
                   EventDispatcher::HandlerAbove(event.hit, &EventHandler::OnPointerClick) == pointer.clicked;
    if (isClick) EventDispatcher::Send(pointer.clicked, &EventHandler::OnPointerClick, event);
    if (event.isDragging) EventDispatcher::Send(event.dragged, &EventHandler::OnDragEnd, event);
    event.isDragging = false;
    Enter(pointer, nullptr);
}

// An element counts as entered while the pointer is over it or over anything below it. What was switched on
// under a resting finger waits for the next press.
void PointerTracker::Enter(Pointer& pointer, const Handle<SceneObject>& object) {
    std::vector<Handle<SceneObject>>& entered = pointer.entered;
    std::size_t left = 0; // how many of them are no longer above the object
    while (left < entered.size() && !(object && entered[left] && object->IsBelow(*entered[left]))) ++left;
    for (std::size_t i = 0; i < left; ++i) {
        EventDispatcher::Send(entered[i], &EventHandler::OnPointerExit, pointer.event);
    }
    entered.erase(entered.begin(), entered.begin() + std::ptrdiff_t(left));
    if (!object) return;
    Handle<SceneObject> last = entered.empty() ? nullptr : entered.front();
    std::vector<Handle<SceneObject>> fresh;
    for (Handle<SceneObject> above = object; above && above != last; above = above->Parent()) {
        auto* rect = As<RectTransform>(&above->Transform());
        // Passes over this element alone; the climb goes on to its parents. Objects without a
        // RectTransform are taken whatever their age.
        if (!rect || rect->enabledFrame < pointer.pressFrame) fresh.push_back(above);
    }
    entered.insert(entered.begin(), fresh.begin(), fresh.end());
    for (const Handle<SceneObject>& target : fresh) {
        EventDispatcher::Send(target, &EventHandler::OnPointerEnter, pointer.event);
    }
}

void PointerTracker::SelectAt(const Handle<SceneObject>& object) {
    Handle<Selectable> selectable = object ? object->GetAbove<Selectable>() : nullptr;
    // The nearest control decides: if it cannot be selected, the search does not go on above it,
    // and the selection is cleared, as it is by a press on nothing.
    if (selectable && !selectable->CanBeSelected()) selectable = nullptr;
    dispatcher.SetSelected(selectable ? Handle<SceneObject>(&selectable->Object()) : nullptr);
}

// A mouse without a pressed button highlights a control and does nothing more.
void PointerTracker::Hover() {
    if (!dispatcher.IsActive()) return;
    bool isFree = input.Touches().empty() && input.MousePosition() != Vector2() &&
                  !GuiPass::Takes(input.MousePosition());
    Handle<Selectable> under;
    if (input.Touches().empty()) isMouseOverUi = false;
    if (isFree) {
        // Colliders are left out, so a hit here is a hit on the UI.
        const std::vector<UiHit>& hits = HitsAt(input.MousePosition(), false);
        isMouseOverUi = !hits.empty();
        if (!hits.empty()) under = hits.front().object->GetAbove<Selectable>();
    }
    // While a finger is down "under" stays empty, which ends the highlight.
    if (under == hovered) return;
    if (hovered) hovered->Hover(false);
    hovered = under;
    if (hovered) hovered->Hover(true);
}

void PointerTracker::Scroll() {
    if (input.Wheel() == Vector2() || GuiPass::Takes(input.MousePosition())) return;
    const std::vector<UiHit>& hits = HitsAt(input.MousePosition(), true);
    if (hits.empty()) return;
    PointerEvent event;
    event.position = event.pressPosition = input.MousePosition();
    event.scroll = input.Wheel();
    event.hit = hits.front().object;
    event.pressCamera = hits.front().camera;
    EventDispatcher::SendUp(event.hit, &EventHandler::OnScroll, event);
}

void PointerTracker::CancelAll() {
    // The list is emptied before the first event goes out, so a handler that comes back here finds
    // no pointers to release twice.
    for (Pointer& pointer : std::exchange(pointers, {})) {
        if (!pointer.isForGui) Release(pointer, true);
    }
    if (hovered) hovered->Hover(false);
    hovered = nullptr;
}

bool PointerTracker::IsOverUi(int pointerId) const {
    for (const Pointer& pointer : pointers) {
        if (pointer.event.pointerId == pointerId) return pointer.isForGui || pointer.isOverUi;
    }
    // An id that is not down gets the answer for the mouse.
    return isMouseOverUi;
}

} // namespace engine
