/*
 * Describes the bike's drivetrain, which adds no fields to its base.
 */
#include "game/vehicles/physics/bikes/BikeDrivetrain.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(BikeDrivetrain) {
    c.Base<Drivetrain>();
}

} // namespace Kordyn
