#pragma once

#include "game/controls/hud/StateControll.h"

namespace Steering::UI {

// Changes between reverse and forward each time it is let go. The gear lives in its property alone, so it
// outlasts the lock and the stick itself, and a stick that appears shows the car's direction.
class GearStick : public StateControll {
    DESCRIBED(GearStick)

public:
    engine::Handle<engine::RectTransform> stickModel;      // may be none
    engine::Handle<engine::RectTransform> backgroundModel; // the slot
    bool lockWhileCarMoving = true;
    float maximumVelocityForShift = 7; // m/s from which it refuses

    void OnInputGearIsReverse(bool isReverse);
    void SetStateWithoutEvent(int state) override;

    void OnCreated() override;
    void OnStarted() override { OnStateChange(); }
    void OnFrame() override;
    void OnPointerUp(engine::PointerEvent& e) override;
    void OnDrag(engine::PointerEvent& e) override;

protected:
    int FirstValue() const override { return defaultState; }
    void Rest() override { PutStickInPosition(); }
    void OnStateChange() override;

private:
    void HandleLevelLoaded();
    bool MayShift() const;
    void PutStickInPosition();
    void PutStickAt(float share); // 0 at the lowest state, 1 at the highest
    float Travel() const;         // in units of the slot

    int shownState = 0;
};

// Shows one of two objects for the state of a gear stick.
class GearIndicator : public engine::Component {
    DESCRIBED(GearIndicator)

public:
    engine::Handle<GearStick> gearStick;
    std::vector<engine::Handle<engine::SceneObject>> states; // for state 0, and for any other

    void OnCreated() override;
    void OnEnabled() override;

private:
    void OnGearStickStateChange(int currentState, int lastState);
};

} // namespace Steering::UI
