/*
 * Describes the nodes that list app scenarios, and has the service fetch one of them.
 */
#include "game/common/config/GameModule.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"

namespace Lotmark {

DESCRIBE(GameModuleConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(scenarios);
}

DESCRIBE(AppScenariosConfigNode) {
    c.Base<GameModuleConfigNode>();
}

DESCRIBE(GameModule) {
    c.Base<Nembrio::CoreService>();
}

// Until this has run, `config` is an empty Ref, and so is what Config() gives.
void GameModule::Initialize() {
    config = Core::Config()->GetDeserializedPropertyTree<GameModuleConfigNode>(GameModuleConfigNode::key);
}

} // namespace Lotmark
