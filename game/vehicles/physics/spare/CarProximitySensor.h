#pragma once

#include "engine/scene/Component.h"

namespace Kordyn {

// Marks a place on a car from which the distance to obstacles is watched.
class CarProximitySensor : public engine::Component {
    DESCRIBED(CarProximitySensor)

public:
    // Flags.
    enum class RelativeCameraPosition {
        Back = 1,
        Front = 2,
        Right = 4,
        Left = 8,
        Center = 16,
        Free = 32,
        Bonnet = 64
    };

    RelativeCameraPosition relativePosition = {};
};

} // namespace Kordyn
