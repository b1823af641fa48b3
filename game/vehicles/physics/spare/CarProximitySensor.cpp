/*
 * Describes a component with one field and the names of the values that the field can take.
 */
#include "game/vehicles/physics/spare/CarProximitySensor.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(CarProximitySensor::RelativeCameraPosition) {
    c.VALUE(Back).VALUE(Front).VALUE(Right).VALUE(Left).VALUE(Center).VALUE(Free).VALUE(Bonnet);
}

DESCRIBE(CarProximitySensor) {
    c.Base<Component>().FIELD(relativePosition);
}

} // namespace Kordyn
