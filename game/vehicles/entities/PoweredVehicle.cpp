#include "game/vehicles/entities/PoweredVehicle.h"

namespace Lotmark {

DESCRIBE(PoweredVehicle) {
    c.Base<engine::Component>();
}

void PoweredVehicle::OnPhysicsStep() {
    velocity = body->Velocity().Length();
    drivingDirection = engine::Dot(Transform().Forward(), body->Velocity());
}

} // namespace Lotmark
