/*
 * Connects the named inputs of a vehicle to the properties that the player's setup assigns to
 * them. Initialize takes the bindings from the module and then lets the concrete class fetch its
 * properties through PropertyOf, which goes from input name to key to property.
 */
#include "game/controls/SteeringInputs.h"

#include "engine/base/Format.h"
#include "framework/core/diagnostics/Exceptions.h"
#include "game/controls/SteeringModule.h"

namespace Steering {

using namespace engine;

float BendSteer(float way) {
    // The sign is put back afterwards, since a negative number to a fractional power is not a real
    // number. Half a turn to the left, -0.5, becomes about -0.29.
    return std::copysign(Pow(std::abs(way), steerBend), way);
}

// The inputs are bound before the report, which may throw: the vehicle then stands, with all of them neutral.
void ISteeringInput::Initialize() {
    // The flag is set before the work, so a call that throws is not repeated by the next one.
    if (std::exchange(isInitialized, true)) return;
    if (Handle<SteeringModule> module = SteeringModule::Instance())
        Binding = module->GetInputBinding(module->Setup->Value());
    BindInputs();
    if (Binding.empty())
        Nembrio::Exceptions::Throw(std::runtime_error(Format("'{0}' Invalid InputBinding!", TypeName())));
}

std::string ISteeringInput::GetPropertyKey(std::string_view inputName) const {
    // The whole name must match, including its case, and the first match counts. KeyOfInputWith in
    // the module is looser.
    auto found = std::ranges::find(Binding, inputName, &InputBinding::input);
    return found == Binding.end() ? "" : found->key;
}

template <class T>
ISteeringInput::Property<T> ISteeringInput::PropertyOf(std::string_view inputName) const {
    std::string key = GetPropertyKey(inputName);
    return key.empty() ? Make<Nembrio::SmartProperty<T>>() : Core::Data()->GetTemporaryProperty<T>(key);
}
// Callers outside this file can use PropertyOf for float only through this line; the bool and int
// versions arise from their use in BindInputs below.
template ISteeringInput::Property<float> ISteeringInput::PropertyOf(std::string_view) const;

std::span<const std::string_view> KordynSteeringInput::InputNames() const {
    static constexpr std::string_view names[] = {"throttleInput",  "brakeInput",  "steerInput",
                                                 "handbrakeInput", "clutchInput", "startEngineInput",
                                                 "targetGear"};
    return names;
}

void KordynSteeringInput::BindInputs() {
    throttleInput = PropertyOf<float>("throttleInput");
    brakeInput = PropertyOf<float>("brakeInput");
    steerInput = PropertyOf<float>("steerInput");
    handbrakeInput = PropertyOf<float>("handbrakeInput");
    clutchInput = PropertyOf<float>("clutchInput");
    startEngineInput = PropertyOf<bool>("startEngineInput");
    targetGear = PropertyOf<int>("targetGear");
    // Zero, the neutral value of an int, would mean Reverse, so the car is put into Forward
    // explicitly.
    targetGear->SetValue(Forward);
}

std::span<const std::string_view> DefaultSteeringInput::InputNames() const {
    static constexpr std::string_view names[] = {"horizontal", "vertical"};
    return names;
}

void DefaultSteeringInput::BindInputs() {
    horizontal = PropertyOf<float>("horizontal");
    vertical = PropertyOf<float>("vertical");
}

} // namespace Steering
