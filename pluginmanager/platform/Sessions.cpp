#include "pluginmanager/platform/Sessions.h"

namespace PM {

using namespace engine;

DESCRIBE(Sessions) {
    c.Base<Component>();
}

void Sessions::SetGameState(PM::GameState) {}

void Sessions::SetInGameplay(bool) {}

void Sessions::OnBackFromBackground() {}

} // namespace PM
