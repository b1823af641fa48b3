#pragma once

#include "framework/core/events/Event.h"
#include "framework/ui/controls/Selectable.h"

namespace Nembrio::UI {

class ToggleGroup;

enum class ToggleTransition { None = 0, Fade = 1 };

// A control that is on or off, alone or as one choice of a group.
class Toggle : public Selectable {
    DESCRIBED(Toggle)

public:
    ToggleTransition toggleTransition = ToggleTransition::Fade;
    engine::Handle<engine::Graphic> graphic; // seen while it is on; may be none
    Events::Event<bool> onValueChanged;
    engine::Event<bool> ValueChanged;

    bool IsOn() const { return isOn; }
    void SetIsOn(bool on) { Set(on, true); }
    // Without the callback `onValueChanged` stays silent, but `ValueChanged` is still raised.
    void Set(bool value, bool sendCallback = true);
    void Flip(); // as a press does; nothing unless it is usable

    engine::Handle<ToggleGroup> Group() const { return group; }
    void SetGroup(engine::Handle<ToggleGroup> newGroup);

    void OnEnabled() override;
    void OnStarted() override;
    void OnDisabled() override;
    void OnPointerClick(engine::PointerEvent& e) override;
    void OnSubmit(engine::UiEvent& e) override;
    void OnAnimationApplied() override;

private:
    void FollowGroupRules();
    void PlayEffect(bool atOnce);

    engine::Handle<ToggleGroup> group;
    bool isOn = false;
};

} // namespace Nembrio::UI
