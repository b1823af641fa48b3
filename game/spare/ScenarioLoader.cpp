/*
 * Picks the game mode once, on creation. A non-empty override in the settings wins over the
 * property flag; with neither set, the game mode is left as it is.
 */
#include "game/spare/ScenarioLoader.h"

#include "game/common/config/MiscConfigNode.h"
#include "game/missions/scenarios/GameModes.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ScenarioLoader) {
    c.Base<Component>();
}

void ScenarioLoader::OnCreated() {
    Ref<MiscConfigNode> settings = MiscConfigNode::Config();
    if (!settings->OverrideAppScenario.empty()) {
        GameModes::InitGameMode(MiscConfigNode::GetAppScenario(settings->OverrideAppScenario));
    } else if (settings->LoadScenarioFromProperty) {
        GameModes::InitGameMode();
    }
}

} // namespace Lotmark
