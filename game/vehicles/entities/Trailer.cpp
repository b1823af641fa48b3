/*
 * Describes a trailer by its index, which CompoundVehicle sorts by.
 */
#include "game/vehicles/entities/Trailer.h"

namespace Lotmark {

DESCRIBE(Trailer) {
    c.Base<Vehicle>().FIELD(index);
}

} // namespace Lotmark
