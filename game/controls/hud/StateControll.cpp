/*
 * Moves a whole number by single steps between two ends and reports each step with the state
 * before it. Buttons and pointer releases alike end in StepTo, which stores before it raises the
 * event.
 */
#include "game/controls/hud/StateControll.h"

namespace Steering::UI {

using namespace engine;

DESCRIBE(StateControll::Axis) {
    c.VALUE(x).VALUE(y);
}

DESCRIBE(StateControll) {
    c.Base<InputControllBase>().FIELD(minState).FIELD(maxState).FIELD(defaultState);
    c.FIELD(axis).FIELD(allowRotateState);
}

void StateControll::IncreaseState() {
    if (Value() < maxState)
        StepTo(Value() + 1);
    else if (allowRotateState)
        StepTo(minState);
}

void StateControll::DecreaseState() {
    if (Value() > minState)
        StepTo(Value() - 1);
    else if (allowRotateState)
        StepTo(maxState);
}

void StateControll::ResetState() {
    // Set first so that StepTo also records the default as the last state: from 3 with a default
    // of 0, listeners get 0 and 0.
    SetValue(defaultState);
    StepTo(defaultState);
}

void StateControll::SetStateWithoutEvent(int state) {
    lastState = Value();
    SetValue(state);
}

void StateControll::StepTo(int state) {
    StateControll::SetStateWithoutEvent(state);
    OnStateChange();
}

void StateControll::ChangeState(const PointerEvent& e) {
    constexpr float minimumSlideDistance = 5; // pixels
    float way = (e.position - e.pressPosition)[int(axis)];
    // A slide of 3 pixels counts as a tap, and its side of the middle decides. The exact middle
    // steps down.
    if (std::abs(way) < minimumSlideDistance)
        way = (Rect().ToLocal(e.position, e.pressCamera).value_or(Vector2()) -
               Rect().Area().Centre())[int(axis)];
    if (way > 0)
        IncreaseState();
    else
        DecreaseState();
}

} // namespace Steering::UI
