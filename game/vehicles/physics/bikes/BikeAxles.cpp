/*
 * Cuts the front and rear axle down to one wheel each, so a wheel given as both left and right
 * counts once.
 */
#include "game/vehicles/physics/bikes/BikeAxles.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(BikeAxles) {
    c.Base<Axles>();
}

void BikeAxles::SetWheels() {
    Axles::SetWheels();
    // Rebuilt from these two axles alone, so wheels of other axles drop out.
    allWheels.clear();
    for (Axle* axle : {&frontAxle, &rearAxle}) {
        if (axle->wheels.empty()) continue;
        axle->wheels.resize(1);
        allWheels.push_back(axle->wheels.front());
    }
}

void BikeAxles::CheckWheels() const {
    if (!frontAxle.leftWheel || !frontAxle.rightWheel) WarnOfMissing("front");
    if (!rearAxle.leftWheel || !rearAxle.rightWheel) WarnOfMissing("rear");
}

} // namespace Kordyn
