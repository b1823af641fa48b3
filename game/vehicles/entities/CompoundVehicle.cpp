#include "game/vehicles/entities/CompoundVehicle.h"

namespace Lotmark {

DESCRIBE(CompoundVehicle) {
    c.Base<engine::Component>().FIELD(vehicleID);
}

} // namespace Lotmark
