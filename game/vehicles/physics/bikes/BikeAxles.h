#pragma once

#include "game/vehicles/physics/Axles.h"

namespace Kordyn {

// Axles with one wheel each. Give that wheel as both the left and the right one.
class BikeAxles : public Axles {
    DESCRIBED(BikeAxles)

public:
    void SetWheels() override;
    void CheckWheels() const override;
};

} // namespace Kordyn
