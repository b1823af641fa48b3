#pragma once

#include "framework/core/events/EventParameterComponent.h"

namespace Lotmark {

// Names a vehicle to the method that an event calls.
class VehicleParam : public Nembrio::Events::EventParameterComponent {
    DESCRIBED(VehicleParam)

public:
    std::string vehicle;
};

// Names a difficulty to the method that an event calls.
class DifficultyParam : public Nembrio::Events::EventParameterComponent {
    DESCRIBED(DifficultyParam)

public:
    std::string difficulty;
};

} // namespace Lotmark
