/*
 * Turns its object about one local axis in proportion to the car's steering, each time starting
 * from the angles at rest, so turns never pile up.
 */
#include "game/vehicles/physics/extras/SteeringWheel.h"

#include "game/vehicles/physics/controllers/CarController.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(SteeringWheel) {
    c.Base<Component>().FIELD(maxSteeringAngle).FIELD(rotateAroundY);
}

void SteeringWheel::OnFrame() {
    if (!carController) return;
    Vector3 axis = rotateAroundY ? Vector3::Up() : Vector3::Forward();
    Transform().SetLocalAngles(restAngles + axis * (maxSteeringAngle * carController->steering));
}

} // namespace Kordyn
