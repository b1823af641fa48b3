/*
 * Offers the view to a truck with a free hook and a body, as long as this object lies behind it
 * and it drives forwards at less than 4 m/s.
 */
#include "game/vehicles/towing/TowView.h"

#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/towing/TowController.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(TowView) {
    c.Base<Lotmark::Cameras::NearbyView>();
}

bool TowView::IsWantedBy(const Lotmark::CompoundVehicle& vehicle) const {
    constexpr float passing = 4; // m/s forwards; who drives by needs the road ahead
    Handle<TowController> hook = vehicle.GetBelow<TowController>();
    if (!hook || hook->IsHooked() || !vehicle.Body()) return false;
    const engine::Transform& truck = vehicle.Transform();
    // Reversing gives a negative z and so passes at any speed.
    return truck.DirectionToLocal(vehicle.Body()->Velocity()).z < passing &&
           truck.ToLocal(Transform().Position()).z < 0;
}

} // namespace Kordyn
