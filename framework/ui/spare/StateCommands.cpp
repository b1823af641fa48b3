#include "framework/ui/spare/StateCommands.h"

#include "framework/core/Core.h"
#include "framework/core/services/IStateService.h"

namespace Nembrio::States {

using namespace engine;

DESCRIBE(StateParam) {
    c.Base<Events::EventParameterComponent>().FIELD(state);
}

DESCRIBE(SubStateParam) {
    c.Base<Events::EventParameterComponent>().FIELD(subState);
}

DESCRIBE(StateCommands) {
    c.METHOD(SwitchState).METHOD(EnterSubstate);
}

void StateCommands::SwitchState(Handle<StateParam> parameter) {
    Core::States()->SwitchState(parameter->state);
}

void StateCommands::EnterSubstate(Handle<SubStateParam> parameter) {
    Core::States()->EnterSubstate(parameter->subState);
}

} // namespace Nembrio::States
