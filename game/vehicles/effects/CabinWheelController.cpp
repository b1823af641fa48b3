/*
 * Looks up the steering wheel's animation when its object is created, and enables or disables it
 * on request; where there is none, the request does nothing.
 */
#include "game/vehicles/effects/CabinWheelController.h"

#include "game/vehicles/effects/CabinWheelAnimation.h"

namespace Kordyn {

DESCRIBE(CabinWheelController) {
    c.Base<engine::Component>();
}

void CabinWheelController::OnCreated() {
    cabinWheelAnimationBase = Get<CabinWheelAnimationBase>();
}

void CabinWheelController::ToggleCabinWheel(bool isSet) {
    if (cabinWheelAnimationBase) cabinWheelAnimationBase->SetEnabled(isSet);
}

} // namespace Kordyn
