#pragma once

#include "engine/ui/EventHandler.h"
#include "game/controls/InputControll.h"

namespace Steering::UI {

// Steps through whole numbers: in the direction of a slide, or to the side of its middle that is tapped.
class StateControll : public InputControl<int>, public engine::EventHandler {
    DESCRIBED(StateControll)

public:
    enum class Axis : std::int32_t { x = 0, y = 1 };

    int minState = 0;
    int maxState = 1;
    int defaultState = 0;
    Axis axis = Axis::x;
    bool allowRotateState = false; // beyond one end comes the other

    engine::Event<int, int> StateChange; // the current state, the last one

    int LastState() const { return lastState; }
    void IncreaseState();
    void DecreaseState();
    void ResetState();
    virtual void SetStateWithoutEvent(int state);

    void OnStarted() override { ResetState(); }
    void OnPointerUp(engine::PointerEvent& e) override { ChangeState(e); }

protected:
    virtual void OnStateChange() { StateChange.Raise(Value(), lastState); }

    int lastState = 0;

private:
    void ChangeState(const engine::PointerEvent& e);
    void StepTo(int state);
};

} // namespace Steering::UI
