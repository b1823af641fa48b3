#include "game/multiplayer/cars/MultiplayerTrailer.h"

#include "game/multiplayer/session/MultiplayerModule.h"

namespace Lotmark::Multiplayer {

DESCRIBE(MultiplayerTrailer) {
    c.Base<engine::Component>().FIELD(view);
}

void MultiplayerTrailer::OnStarted() {
    if (view && view->IsInRoom()) MultiplayerModule::RegisterTrailer(this);
}

void MultiplayerTrailer::OnDestroyed() {
    MultiplayerModule::UnregisterTrailer(*this);
}

} // namespace Lotmark::Multiplayer
