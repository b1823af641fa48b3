#include "pluginmanager/crosspromo/OlvexMoreGamesWindowManager.h"

namespace PM {

using namespace engine;

DESCRIBE(OlvexMoreGamesWindowManager) {
    c.Base<Component>();
}

Handle<OlvexMoreGamesWindowManager> OlvexMoreGamesWindowManager::Instance() {
    return nullptr;
}

void OlvexMoreGamesWindowManager::ShowMoreGames() {}

void OlvexMoreGamesWindowManager::Exit() {}

int OlvexMoreGamesWindowManager::CountMoreGamesAppsToShow() {
    return 0;
}

} // namespace PM
