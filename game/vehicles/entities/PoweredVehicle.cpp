#include "game/vehicles/entities/PoweredVehicle.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(PoweredVehicle) {
    c.Base<Component>();
}

void PoweredVehicle::OnPhysicsStep() {
    velocity = body->Velocity().Length();
    drivingDirection = Dot(Transform().Forward(), body->Velocity());
}

} // namespace Lotmark
