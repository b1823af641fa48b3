/*
 * On creation, starts the game mode with the override scenario if the config names one, or else
 * without a given scenario if the config asks for that.
 */
#include "game/common/config/ScenarioLoader.h"

#include "game/common/config/MiscConfigNode.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(ScenarioLoader) {
    c.Base<Component>();
}

void ScenarioLoader::OnCreated() {
    Ref<MiscConfigNode> settings = MiscConfigNode::Config();
    if (!settings->OverrideAppScenario.empty()) {
        MiscConfigNode::InitGameMode(MiscConfigNode::GetAppScenario(settings->OverrideAppScenario));
    } else if (settings->LoadScenarioFromProperty) {
        MiscConfigNode::InitGameMode();
    }
}

} // namespace Lotmark
