#include "game/controls/TouchProcessController.h"

#include "engine/input/Input.h"
#include "engine/ui/EventDispatcher.h"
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

// The held mouse button is among the touches.
void TouchProcessController::OnInputEnableStateChanged(const bool& reset) {
    presses.clear();
    Handle<EventDispatcher> dispatcher = EventDispatcher::Current();
    if (reset || !dispatcher) return;
    for (const Touch& touch : input.Touches()) {
        std::vector<UiHit> hits = dispatcher->HitsAt(touch.position);
        if (touch.IsOver() || hits.empty() || !hits.front().object->IsBelow(Object())) continue;
        PointerEvent& press = presses.emplace_back();
        press.pointerId = touch.id;
        press.position = press.pressPosition = touch.position;
        press.pressCamera = hits.front().camera;
        press.pressed = press.hit = hits.front().object;
        EventDispatcher::SendUp(&Object(), &EventHandler::OnPointerDown, press);
    }
    SetEnabled(!presses.empty());
}

void TouchProcessController::OnFrame() {
    for (PointerEvent& press : presses) Drag(press);
    std::erase_if(presses, [this](PointerEvent press) {
        auto touch = std::ranges::find(input.Touches(), press.pointerId, &Touch::id);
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
    if (touch == input.Touches().end() || touch->position == press.position) return;
    press.movement = touch->position - press.position;
    press.position = touch->position;
    if (!std::exchange(press.isDragging, true))
        EventDispatcher::Send(&Object(), &EventHandler::OnDragBegin, press);
    EventDispatcher::Send(&Object(), &EventHandler::OnDrag, press);
}

} // namespace Steering
