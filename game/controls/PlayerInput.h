#pragma once

#include "framework/core/properties/SmartProperty.h"

namespace Steering {

class SteeringModule;

// The player's pedals as the rest of the game reads them, whatever he drives with.
class PlayerInput {
public:
    static PlayerInput& Instance(); // ask each time: it is made anew with the services

    explicit PlayerInput(engine::Handle<SteeringModule> module);

    engine::Handle<SteeringModule> Module;                     // may be none
    engine::Ref<Nembrio::SmartProperty<bool>> ReverseSteering; // left and right are swapped

    bool UseRemote() const; // the input is not locked
    void SetUseRemote(bool isFree);

    // 0 to 1; 0 without a binding.
    float Throttle() const { return throttleProperty ? throttleProperty->Value() : 0; }
    float Brakes() const { return brakesProperty ? brakesProperty->Value() : 0; }
    void SetThrottle(float value);
    void SetBrakes(float value);

    void SteeringSetupChanged(const std::string& setup);

private:
    engine::Ref<Nembrio::SmartProperty<float>> throttleProperty;
    engine::Ref<Nembrio::SmartProperty<float>> brakesProperty;
    engine::Subscription followingSetup;
};

} // namespace Steering
