/*
 * Reads and writes throttle and brake through whatever properties the chosen setup binds to them.
 * The constructor and every later change of setup look both properties up again. Without a module
 * or a binding, writes are dropped.
 */
#include "game/controls/PlayerInput.h"

#include "game/controls/SteeringModule.h"

namespace Steering {

using namespace engine;

PlayerInput& PlayerInput::Instance() {
    if (SteeringModule::Instance()) return *SteeringModule::Instance()->playerInput;
    // Serves while no module runs: its pedals read 0 and UseRemote is true.
    static PlayerInput withoutModule(nullptr);
    return withoutModule;
}

PlayerInput::PlayerInput(Handle<SteeringModule> module)
    : Module(module),
      ReverseSteering(module ? module->ScreenInverted : Make<Nembrio::SmartProperty<bool>>(false)) {
    if (!module) return;
    followingSetup =
        module->Setup->ValueChanged.Add([this](const std::string& id) { SteeringSetupChanged(id); });
    SteeringSetupChanged(module->Setup->Value());
}

void PlayerInput::SteeringSetupChanged(const std::string& setup) {
    if (!Module) return;
    // Makes the bindings of this setup the current ones. The two lookups below search those, so
    // this call has to come first.
    Module->GetInputBinding(setup);
    throttleProperty = Module->GetInputValueProperty<float>("throttle");
    brakesProperty = Module->GetInputValueProperty<float>("brake");
}

bool PlayerInput::UseRemote() const {
    return !Module || !Module->InputEnabled->Value();
}

void PlayerInput::SetUseRemote(bool isFree) {
    if (Module) Module->InputEnabled->SetValue(!isFree);
}

void PlayerInput::SetThrottle(float value) {
    if (throttleProperty) throttleProperty->SetValue(value);
}

void PlayerInput::SetBrakes(float value) {
    if (brakesProperty) brakesProperty->SetValue(value);
}

} // namespace Steering
