#pragma once

#include "framework/core/properties/SmartProperty.h"

namespace Kordyn {

// The service that keeps how the player wants to steer. Cars also drive without one.
class ISteeringSettings {
public:
    virtual ~ISteeringSettings() = default;
    // Left and right are swapped.
    virtual engine::Ref<Nembrio::SmartProperty<bool>> ReverseSteering() const = 0;
};

} // namespace Kordyn
