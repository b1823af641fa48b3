/*
 * Hands a control the presses that were held while the input was locked, so that the player need
 * not lift his finger. When the lock ends, each held left press is replayed to the control, and
 * those it takes are kept in presses. OnFrame then plays the dispatcher's part for them, sending
 * drags and the final release. The component is enabled only while it has such presses.
 */
#include "game/controls/TouchProcessController.h"

#include "engine/input/Input.h"
#include "engine/ui/PointerTracker.h"
#include "game/controls/ControlOrder.h"
#include "game/controls/SteeringModule.h"

namespace Steering {

using namespace engine;

DESCRIBE(TouchProcessController) {
    // Created after the controls, so that they have heard of the lock's end before it presses them.
    c.Base<UiComponent>().Order(Hook::Created, 1).Order(Hook::Frame, ControlOrder::keys);
}

void TouchProcessController::OnCreated() {
    UiComponent::OnCreated();
    if (Handle<SteeringModule> module = SteeringModule::Instance())
        module->InputEnabled->ValueChanged.Add(this, &TouchProcessController::OnInputEnableStateChanged);
    SetEnabled(false);
}

void TouchProcessController::OnInputEnableStateChanged(const bool& reset) {
    // Dropped at either change: a new lock ends what was being followed, and the lock's end
    // collects afresh from the pointers held now.
    presses.clear();
    if (reset) return;
    for (const PointerEvent& held : PointerTracker::Held()) {
        if (held.button == PointerButton::Left) Press(held);
    }
    SetEnabled(!presses.empty());
}

// What is dragged has its pointer wherever that went meanwhile.
void TouchProcessController::Press(PointerEvent held) {
    const Handle<SceneObject> control = &Object();
    const bool isOver = held.hit && held.hit->IsBelow(*control);
    const bool isDragged = EventDispatcher::HandlerAbove(control, &EventHandler::OnDrag) == control;
    // A pointer that went down on nothing counts as pressing what is under it now.
    if (!held.pressed) held.pressed = held.hit;
    if (!held.pressed || !held.pressed->IsBelow(*control)) {
        // The press belongs to something else, so the control only learns that the pointer is over
        // it.
        if (isOver) EventDispatcher::Send(control, &EventHandler::OnPointerEnter, held);
        return;
    }
    // A press that began here but has slid off is taken up only by a control that handles dragging
    // itself.
    if (!isOver && !isDragged) return;
    // The press starts anew at the present position, so movement made during the lock is not
    // counted as a drag.
    held.pressPosition = held.position;
    held.isDragging = false;
    EventDispatcher::SendUp(control, &EventHandler::OnPointerDown, held);
    presses.push_back(held);
}

void TouchProcessController::OnFrame() {
    // Moves come before releases, so the last movement of a finger reaches the control ahead of
    // its OnPointerUp.
    for (PointerEvent& press : presses) Drag(press);
    std::erase_if(presses, [this](PointerEvent press) {
        auto touch = std::ranges::find(input.Touches(), press.pointerId, &Touch::id);
        // A touch that is gone from the list counts as released, just like one that reports its
        // end.
        if (touch != input.Touches().end() && !touch->IsOver()) return false;
        EventDispatcher::SendUp(&Object(), &EventHandler::OnPointerUp, press);
        if (press.isDragging) EventDispatcher::Send(&Object(), &EventHandler::OnDragEnd, press);
        return true;
    });
    SetEnabled(!presses.empty());
}

// The dispatcher drags only what took the press, and the control was off then.
void TouchProcessController::Drag(PointerEvent& press) {
    auto touch = std::ranges::find(input.Touches(), press.pointerId, &Touch::id);
    // Without movement there is no drag, so a finger held still ends with OnPointerUp alone.
    if (touch == input.Touches().end() || touch->position == press.position) return;
    press.movement = touch->position - press.position;
    press.position = touch->position;
    // True from the first movement on, so OnDragBegin is sent once for a press. A move from x 100
    // to 130 sends it and then OnDrag with a movement of 30.
    if (!std::exchange(press.isDragging, true))
        EventDispatcher::Send(&Object(), &EventHandler::OnDragBegin, press);
    EventDispatcher::Send(&Object(), &EventHandler::OnDrag, press);
}

} // namespace Steering
