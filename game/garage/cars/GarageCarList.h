#pragma once

#include "game/garage/cars/GarageCar.h"

namespace Lotmark::Garage {

// The cars of a garage scene.
class GarageCarList final : public engine::Component {
    DESCRIBED(GarageCarList)

public:
    static engine::Handle<GarageCarList> Instance(); // none outside the garage

    engine::Handle<GarageCar> CurrentGarageObject; // the one on show
};

} // namespace Lotmark::Garage
