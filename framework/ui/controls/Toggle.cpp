/*
 * Clicks and submits go through Flip into Set, which stores the value, applies the rules of the
 * group, fades the graphic and then raises the events. A toggle registers with its group when
 * enabled and leaves it when disabled.
 */
#include "framework/ui/controls/Toggle.h"

#include "framework/ui/controls/ToggleGroup.h"

namespace Nembrio::UI {

using namespace engine;

namespace {
constexpr float FadeSeconds = 0.1f;
}

DESCRIBE(ToggleTransition) {
    c.VALUE(None).VALUE(Fade);
}
DESCRIBE(Toggle) {
    c.Base<Selectable>();
    c.FIELD(toggleTransition).FIELD(graphic).FIELD(group).FIELD(onValueChanged).FIELD(isOn);
    c.METHOD(SetIsOn);
}

void Toggle::Set(bool value, bool sendCallback) {
    if (isOn == value) return;
    // Stored before the group is told: the toggles it switches off then find one that is on and
    // stay off.
    isOn = value;
    if (group && IsActive()) FollowGroupRules();
    // Handlers of the other toggles run inside the group's call and may have destroyed this one.
    if (IsDestroyed()) return;
    PlayEffect(toggleTransition == ToggleTransition::None);
    if (sendCallback) onValueChanged.Execute(isOn);
    if (!IsDestroyed()) ValueChanged.Raise(isOn);
}

void Toggle::FollowGroupRules() {
    // isOn is already false here, so only the others count. If none is on, this one goes back on
    // and the events carry true.
    if (!group->allowSwitchOff && !group->AnyTogglesOn()) isOn = true;
    if (isOn) group->NotifyToggleOn(this);
}

void Toggle::SetGroup(Handle<ToggleGroup> newGroup) {
    Handle<ToggleGroup> previous = std::exchange(group, newGroup);
    PlayEffect(true);
    // An inactive toggle only remembers the group; OnEnabled registers it later.
    if (previous == group || !IsActive()) return;
    if (previous) previous->UnregisterToggle(this);
    if (!group) return;
    group->RegisterToggle(this);
    if (isOn) group->NotifyToggleOn(this);
}

void Toggle::Flip() {
    if (IsUsable()) WithClick([this] { Set(!isOn); });
}

void Toggle::PlayEffect(bool atOnce) {
    if (graphic) graphic->CrossFadeAlpha(isOn ? 1 : 0, atOnce ? 0 : FadeSeconds);
}

void Toggle::OnEnabled() {
    Selectable::OnEnabled();
    if (group) group->RegisterToggle(this);
    PlayEffect(true);
}

void Toggle::OnStarted() {
    PlayEffect(true);
}

void Toggle::OnDisabled() {
    if (group) group->UnregisterToggle(this);
    Selectable::OnDisabled();
}

void Toggle::OnPointerClick(PointerEvent& e) {
    Selectable::OnPointerClick(e);
    if (e.button == PointerButton::Left) Flip();
}

void Toggle::OnSubmit(UiEvent&) {
    Flip();
}

// An animation writes `isOn` past Set. The graphic still shows the old value, so the change is made again.
void Toggle::OnAnimationApplied() {
    if (graphic) {
        bool wasOn = !Approximately(graphic->DrawnAlpha(), 0);
        // Puts the old value back and hands the animated one to Set, which would otherwise see no
        // change. With isOn written as true and an alpha of 0, this becomes Set(true) from false.
        Set(std::exchange(isOn, wasOn));
    }
    Selectable::OnAnimationApplied();
}

} // namespace Nembrio::UI
