/*
 * Describes two components that add no fields to their base.
 */
#include "game/vehicles/physics/extras/Markers.h"

namespace Kordyn {

DESCRIBE(CarDebug) {
    c.Base<engine::Component>();
}

DESCRIBE(StartGame) {
    c.Base<engine::Component>();
}

} // namespace Kordyn
