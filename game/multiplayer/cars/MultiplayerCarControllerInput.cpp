#include "game/multiplayer/cars/MultiplayerCarControllerInput.h"

namespace Lotmark::Multiplayer {

DESCRIBE(MultiplayerCarControllerInput) {
    c.Base<Nembrio::Networking::NetworkInputData>();
}

} // namespace Lotmark::Multiplayer
