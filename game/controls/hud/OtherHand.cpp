/*
 * Mirrors, moves or swaps HUD elements while the module's SteeringHand is true, and puts them back
 * once it is false. Each component remembers what it has applied, because every change is made
 * relative to the present place and a repeated call must do nothing. Most follow the property by
 * subscription; FlipBesideMirrored asks anew in each frame, since its answer also depends on which
 * other objects are active.
 */
#include "game/controls/hud/OtherHand.h"

#include "game/controls/SteeringModule.h"
#include "game/controls/hud/ButtonSteer.h"

namespace Steering::UI {

using namespace engine;

namespace {

// Applies the present value right after subscribing, so that an element created while the other
// hand is already set starts out right. Without a module it does neither, and the element stays as
// designed.
template <class Owner>
void FollowHand(Owner* owner, void (Owner::*follow)(const bool&)) {
    Handle<SteeringModule> module = SteeringModule::Instance();
    if (!module) return;
    module->SteeringHand->ValueChanged.Add(owner, follow);
    (owner->*follow)(module->SteeringHand->Value());
}

} // namespace

DESCRIBE(FlipOnInverseSteering) {
    c.Base<UiComponent>();
}

void FlipOnInverseSteering::OnCreated() {
    UiComponent::OnCreated();
    FollowHand(this, &FlipOnInverseSteering::Flip);
}

void FlipOnInverseSteering::Flip(const bool& doFlip) {
    // Mirroring serves for both directions, so it may run only when the flag changes: a second
    // true would undo the first.
    if (std::exchange(isFlipped, doFlip) != doFlip) Rect().Mirror(Axis::Horizontal);
}

DESCRIBE(FlipBesideMirrored) {
    c.Base<FlipOnInverseSteering>().FIELD(mirrored);
}

void FlipBesideMirrored::OnFrame() {
    Handle<SteeringModule> module = SteeringModule::Instance();
    Flip(module && module->SteeringHand->Value() &&
         std::ranges::any_of(mirrored, [](const auto& each) { return each && each->IsActive(); }));
}

DESCRIBE(SwapSteeringButtonPosition) {
    c.Base<Component>();
}

void SwapSteeringButtonPosition::OnCreated() {
    FollowHand(this, &SwapSteeringButtonPosition::Swap);
}

void SwapSteeringButtonPosition::Swap(const bool& inverted) {
    Handle<ButtonSteer> handler = Get<ButtonSteer>();
    // Leaves before the flag is stored, so a call that finds a button missing does not count as a
    // swap.
    if (inverted == isInverted || !handler || !handler->leftButton || !handler->rightButton) return;
    isInverted = inverted;
    engine::Transform& left = handler->leftButton->Transform();
    engine::Transform& right = handler->rightButton->Transform();
    Vector3 leftPlace = left.LocalPosition();
    left.SetLocalPosition(right.LocalPosition());
    right.SetLocalPosition(leftPlace);
}

DESCRIBE(StepAsideForOtherHand) {
    c.Base<UiComponent>().FIELD(way);
}

void StepAsideForOtherHand::OnCreated() {
    UiComponent::OnCreated();
    FollowHand(this, &StepAsideForOtherHand::Follow);
}

void StepAsideForOtherHand::Follow(const bool& isMirrored) {
    if (std::exchange(isAside, isMirrored) == isMirrored) return;
    // With a way of 40, true adds 40 and false takes 40 off again, so other shifts made in between
    // survive.
    Rect().SetAnchoredPosition(Rect().AnchoredPosition() + Vector2(isMirrored ? way : -way, 0));
}

} // namespace Steering::UI
