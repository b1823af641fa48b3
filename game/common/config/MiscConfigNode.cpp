#include "game/common/config/MiscConfigNode.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"

namespace Lotmark {

DESCRIBE(MiscConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>();
    c.FIELD(GameplayStateName).FIELD(minCameraDistance).FIELD(maxCameraDistance);
}

engine::Ref<MiscConfigNode> MiscConfigNode::Config() {
    return Core::Config()->GetDeserializedPropertyTree<MiscConfigNode>(configKey);
}

} // namespace Lotmark
