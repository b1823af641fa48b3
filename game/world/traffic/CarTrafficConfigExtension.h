#pragma once

#include "engine/scene/Component.h"

namespace TrafficSystem {

// Marks the object of a scene that belongs to the settings of the road traffic.
class CarTrafficConfigExtension : public engine::Component {
    DESCRIBED(CarTrafficConfigExtension)
};

} // namespace TrafficSystem
