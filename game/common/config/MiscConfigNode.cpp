#include "game/common/config/MiscConfigNode.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(MiscConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(GameplayStateName).FIELD(minCameraDistance).FIELD(maxCameraDistance);
}

Ref<MiscConfigNode> MiscConfigNode::Config() {
    return Core::Config()->GetDeserializedPropertyTree<MiscConfigNode>(configKey);
}

} // namespace Lotmark
