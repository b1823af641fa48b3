#pragma once

#include "game/vehicles/cameras/NearbyView.h"

namespace Lotmark {

// Raises the view near the bay on its object, so that the driver sees the frame on the ground.
class BayView final : public Cameras::NearbyView {
    DESCRIBED(BayView)

private:
    bool IsWantedBy(const CompoundVehicle& vehicle) const override;
};

} // namespace Lotmark
