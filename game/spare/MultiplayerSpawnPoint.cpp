/*
 * Reads a spawn point's index from the last pair of brackets in its object's name.
 */
#include "game/spare/MultiplayerSpawnPoint.h"

#include "engine/scene/SceneObject.h"

#include <charconv>

namespace Lotmark::Multiplayer {

using namespace engine;

DESCRIBE(MultiplayerSpawnPoint) {
    c.Base<Component>().FIELD(index).FIELD(inTriggerCnt).FIELD(spawnPointSize).METHOD(SetIndexBasedByName);
}

void MultiplayerSpawnPoint::SetIndexBasedByName() {
    const std::string& name = Object().Name();
    std::size_t open = name.rfind('('), close = name.rfind(')');
    index = 0;
    if (close == name.npos || open >= close) return;
    // The number must reach up to the closing bracket: "(3)" gives 3, while "(3a)" and a number
    // too large for an int give 0.
    if (std::from_chars(&name[open + 1], &name[close], index).ptr != &name[close]) index = 0;
}

} // namespace Lotmark::Multiplayer
