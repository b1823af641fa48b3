/*
 * Wants the near view while ParkingActive holds true; the vehicle itself makes no difference.
 */
#include "game/missions/finish/BayView.h"

#include "game/missions/finish/ParkingProperties.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(BayView) {
    c.Base<Cameras::NearbyView>();
}

bool BayView::IsWantedBy(const CompoundVehicle&) const {
    return ParkingProperties::ParkingActive()->Value();
}

} // namespace Lotmark
