#include "game/vehicles/towing/TowView.h"

#include "game/vehicles/towing/TowController.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(TowView) {
    c.Base<Lotmark::Cameras::NearbyView>();
}

bool TowView::IsWantedBy(const SceneObject& vehicle) const {
    Handle<TowController> hook = vehicle.GetBelow<TowController>();
    return hook && !hook->IsHooked() && vehicle.Transform().ToLocal(Transform().Position()).z < 0;
}

} // namespace Kordyn
