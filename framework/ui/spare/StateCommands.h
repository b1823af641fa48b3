#pragma once

#include "framework/core/events/EventParameterComponent.h"

namespace Nembrio::States {

// Names a main state for the event of a control.
class StateParam final : public Events::EventParameterComponent {
    DESCRIBED(StateParam)

public:
    std::string state;
};

// Names a sub-state for the event of a control.
class SubStateParam final : public Events::EventParameterComponent {
    DESCRIBED(SubStateParam)

public:
    std::string subState;
};

// For the events of controls: <call class="Nembrio.States.StateCommands" method="SwitchState"
// object="ToMenu"/>.
struct StateCommands {
    static void SwitchState(engine::Handle<StateParam> parameter);
    static void EnterSubstate(engine::Handle<SubStateParam> parameter);
};

} // namespace Nembrio::States
