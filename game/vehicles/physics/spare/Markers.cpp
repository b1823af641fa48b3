/*
 * Describes two components that add no fields to their base.
 */
#include "game/vehicles/physics/spare/Markers.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(CarDebug) {
    c.Base<Component>();
}

DESCRIBE(StartGame) {
    c.Base<Component>();
}

} // namespace Kordyn
