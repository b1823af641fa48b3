#pragma once

#include "game/vehicles/cameras/NearbyView.h"

namespace Kordyn {

// Lets who backs up to the car on its object see it behind his own.
class TowView final : public Lotmark::Cameras::NearbyView {
    DESCRIBED(TowView)

private:
    bool IsWantedBy(const Lotmark::CompoundVehicle& vehicle) const override;
};

} // namespace Kordyn
