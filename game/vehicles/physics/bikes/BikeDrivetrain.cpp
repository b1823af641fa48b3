#include "game/vehicles/physics/bikes/BikeDrivetrain.h"

using namespace engine;

namespace Kordyn {

DESCRIBE(BikeDrivetrain) {
    c.Base<Drivetrain>();
}

} // namespace Kordyn
