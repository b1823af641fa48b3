/*
 * Registers a vehicle text and a difficulty text as the fields of two event parameters.
 */
#include "game/common/spare/ItemParams.h"

namespace Lotmark {

DESCRIBE(VehicleParam) {
    c.Base<Nembrio::Events::EventParameterComponent>().FIELD(vehicle);
}

DESCRIBE(DifficultyParam) {
    c.Base<Nembrio::Events::EventParameterComponent>().FIELD(difficulty);
}

} // namespace Lotmark
