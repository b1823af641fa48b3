#include "game/multiplayer/world/MultiplayerTrafficCarController.h"

#include "game/multiplayer/session/MultiplayerModule.h"

namespace Lotmark::Multiplayer {

DESCRIBE(MultiplayerTrafficCarController) {
    c.Base<engine::Component>().FIELD(view);
}

void MultiplayerTrafficCarController::OnCreated() {
    MultiplayerModule::RegisterTrafficCar(this);
}

void MultiplayerTrafficCarController::OnDestroyed() {
    MultiplayerModule::UnregisterTrafficCar(*this);
}

} // namespace Lotmark::Multiplayer
