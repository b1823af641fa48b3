#pragma once

#include "game/vehicles/cameras/CameraBehaviour.h"

namespace Lotmark::Garage {

// Holds the cameras of a garage scene.
class GarageManager final : public engine::Component {
    DESCRIBED(GarageManager)

public:
    static engine::Handle<GarageManager> Instance(); // none outside the garage

    engine::Handle<OrbitingFollowCamera::CameraBehaviour> cameraBehaviour;
};

} // namespace Lotmark::Garage
