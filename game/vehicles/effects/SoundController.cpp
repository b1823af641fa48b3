#include "game/vehicles/effects/SoundController.h"

namespace Kordyn {

using namespace engine;

DESCRIBE(SoundController) {
    c.Base<Component>().FIELD(blinkers);
}

} // namespace Kordyn
