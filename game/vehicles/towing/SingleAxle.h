#pragma once

#include "game/vehicles/physics/Axles.h"

namespace Kordyn {

// The axles of a trailer that has only the front one.
class SingleAxle : public Axles {
    DESCRIBED(SingleAxle)

public:
    void CheckWheels() const override;
};

} // namespace Kordyn
