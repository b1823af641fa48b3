#include "game/garage/cars/GarageCar.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageCar) {
    c.Base<Component>();
}

} // namespace Lotmark::Garage
