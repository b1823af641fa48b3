#include "game/common/catalogues/VehiclesInfo.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"

namespace Lotmark {

DESCRIBE(VehiclesInfoConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
}

DESCRIBE(VehiclesInfo) {
    c.Base<Nembrio::CoreService>();
}

void VehiclesInfo::Initialize() {
    using Node = VehiclesInfoConfigNode;
    LoadItems(Core::Config()->GetDeserializedPropertyTree<Node>(Node::configKey));
}

} // namespace Lotmark
