#include "pluginmanager/crosspromo/StudioMoreGamesProvider.h"

namespace PM {

using namespace engine;

DESCRIBE(StudioMoreGamesProvider) {
    c.Base<IProvider>();
}

Handle<StudioMoreGamesProvider> StudioMoreGamesProvider::Instance() {
    return nullptr;
}

bool StudioMoreGamesProvider::IsShowed() {
    return false;
}

void StudioMoreGamesProvider::EndOfMoreGames() {}

void StudioMoreGamesProvider::Initialize(Handle<SceneObject> parent, const Texts&) {
    PlaceBelow(parent);
}

bool StudioMoreGamesProvider::ShowAd(const std::string&) {
    return false;
}

bool StudioMoreGamesProvider::ShowMoreGames(const std::string&) {
    return false;
}

} // namespace PM
