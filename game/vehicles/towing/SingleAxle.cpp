/*
 * Warns of missing wheels on the front axle alone, leaving the rear unchecked.
 */
#include "game/vehicles/towing/SingleAxle.h"

namespace Kordyn {

DESCRIBE(SingleAxle) {
    c.Base<Axles>();
}

void SingleAxle::CheckWheels() const {
    if (!frontAxle.leftWheel) WarnOfMissing("front left");
    if (!frontAxle.rightWheel) WarnOfMissing("front right");
}

} // namespace Kordyn
