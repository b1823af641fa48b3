/*
 * Draws a gear stick for the state property and shifts it on release. Dragging moves only the
 * picture; OnPointerUp changes the state, if shifting is allowed, and puts the stick back where
 * the state says. shownState holds the state last drawn, and OnFrame compares it with the property
 * to catch changes made elsewhere. GearIndicator listens to the resulting StateChange.
 */
#include "game/controls/hud/GearStick.h"

#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"

namespace Steering::UI {

using namespace engine;
using Lotmark::GameplayEvents;
using Lotmark::PlayersCar;

DESCRIBE(GearStick) {
    c.Base<StateControll>().FIELD(stickModel).FIELD(backgroundModel);
    c.FIELD(lockWhileCarMoving).FIELD(maximumVelocityForShift);
}

void GearStick::OnCreated() {
    StateControll::OnCreated();
    GameplayEvents::LevelLoaded.Add(this, &GearStick::HandleLevelLoaded);
}

void GearStick::HandleLevelLoaded() {
    if (Object().IsActive()) ResetState();
}

// The car writes the property too: a new one, and one that the brake reversed while the stick was hidden.
void GearStick::OnFrame() {
    if (Value() == shownState) return;
    // Set before the change is told, so that LastState gives the state that was on show until now.
    lastState = shownState;
    OnStateChange();
}

void GearStick::OnDrag(PointerEvent& e) {
    if (!stickModel || !backgroundModel) return;
    std::optional<Vector2> from = backgroundModel->ToLocal(e.pressPosition, e.pressCamera);
    std::optional<Vector2> to = backgroundModel->ToLocal(e.position, e.pressCamera);
    // Without travel there is nothing to divide by below.
    if (!from || !to || Travel() <= 0) return;
    // Starts from the place of the present state: at state 0 of 0 to 1, a drag of 30 along a
    // travel of 60 gives 0.5.
    PutStickAt(Clamp01(InverseLerp(float(minState), float(maxState), float(Value())) +
                       (*to - *from)[int(axis)] / Travel()));
}

void GearStick::OnPointerUp(PointerEvent&) {
    // Asks for the opposite of the present state, however far the stick was dragged.
    if (MayShift()) OnInputGearIsReverse(Value() == maxState);
    PutStickInPosition();
}

// Without the lock or without a car only rewinding and the countdown prevent a shift.
bool GearStick::MayShift() const {
    if (Lotmark::Moment::isRewinding || Lotmark::Moment::isCountingDown) return false;
    if (!lockWhileCarMoving || !PlayersCar::Vehicle()) return true;
    return PlayersCar::Vehicle()->Velocity() < maximumVelocityForShift;
}

// Acts only from the opposite end, so asking twice for the same direction shifts once.
void GearStick::OnInputGearIsReverse(bool isReverse) {
    if (isReverse && Value() == maxState)
        DecreaseState();
    else if (!isReverse && Value() == minState)
        IncreaseState();
}

void GearStick::SetStateWithoutEvent(int state) {
    StateControll::SetStateWithoutEvent(state);
    // Keeps OnFrame from taking this for a change made elsewhere and raising the event after all.
    shownState = state;
    PutStickInPosition();
}

void GearStick::OnStateChange() {
    shownState = Value();
    PutStickInPosition();
    StateControll::OnStateChange();
}

void GearStick::PutStickInPosition() {
    if (stickModel && backgroundModel)
        PutStickAt(InverseLerp(float(minState), float(maxState), float(Value())));
}

// Stick and slot have the same parent and are centred on their pivots.
void GearStick::PutStickAt(float share) {
    // Uses both models unchecked, so callers test them first. With a travel of 60, a share of 0
    // lies 30 below the middle and 1 lies 30 above it.
    float middle = backgroundModel->LocalPosition().XY()[int(axis)];
    engine::Transform& stick = *stickModel;
    stick.SetLocalPosition(SpaceAxis(axis), middle + (share - 0.5f) * Travel());
}

float GearStick::Travel() const {
    constexpr float rendererSizeMultiplier = 0.925f; // share of the slot that the stick may use
    // A slot of 100 and a stick of 32.5 leave 92.5 - 32.5 = 60.
    return (backgroundModel->Size() * rendererSizeMultiplier - stickModel->Size())[int(axis)];
}

DESCRIBE(GearIndicator) {
    c.Base<Component>().FIELD(gearStick).FIELD(states);
}

void GearIndicator::OnCreated() {
    if (gearStick) gearStick->StateChange.Add(this, &GearIndicator::OnGearStickStateChange);
}

// Catches up with the stick's present state whenever the indicator is enabled.
void GearIndicator::OnEnabled() {
    if (gearStick) OnGearStickStateChange(gearStick->Value(), gearStick->LastState());
}

void GearIndicator::OnGearStickStateChange(int currentState, int) {
    if (states.size() < 2) return;
    states[0]->SetActive(currentState == 0);
    states[1]->SetActive(currentState != 0);
}

} // namespace Steering::UI
