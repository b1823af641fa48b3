#pragma once

#include "game/vehicles/cameras/NearbyView.h"

namespace Lotmark {

// Raises the view near its object while the next waypoint is near it too, so that the driver sees who stands
// before him.
class RouteView final : public Cameras::NearbyView {
    DESCRIBED(RouteView)

private:
    bool IsWantedBy(const CompoundVehicle& vehicle) const override;
};

} // namespace Lotmark
