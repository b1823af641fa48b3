#pragma once

#include "game/garage/cars/GarageCar.h"

namespace Lotmark::Garage {

// The cars of a garage scene.
class GarageCarList final : public engine::Component {
    DESCRIBED(GarageCarList)

public:
    static engine::Handle<GarageCarList> Instance(); // none outside the garage

    engine::Handle<GarageCar> CurrentGarageObject; // the one on show
    bool isCarDealer = false;

    inline static engine::Event<> OnCarChanged, OnStoreExit, OnCarUpgraded;

    int GetOccupiedSlotAmount() const { return 0; }
    void MoveCarToCustomizationArea() {}
    void MoveCarToOrigin() {}
};

} // namespace Lotmark::Garage
