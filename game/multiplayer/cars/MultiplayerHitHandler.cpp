#include "game/multiplayer/cars/MultiplayerHitHandler.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MultiplayerHitHandler) {
    c.Base<Component>();
}

} // namespace Lotmark
