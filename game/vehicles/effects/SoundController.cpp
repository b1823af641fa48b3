#include "game/vehicles/effects/SoundController.h"

namespace Kordyn {

DESCRIBE(SoundController) {
    c.Base<engine::Component>().FIELD(blinkers);
}

} // namespace Kordyn
