#include "framework/core/metadata/BuildInfo.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"

namespace Nembrio {

DESCRIBE(BuildInfoConfigNode) {
    c.Base<Config::ConfigNode>().FIELD(infoString).FIELD(version).FIELD(build).FIELD(dateTimeText);
}

engine::Ref<BuildInfoConfigNode> BuildInfo::ConfigNode() {
    return Core::Config()->GetDeserializedPropertyTree<BuildInfoConfigNode>(BuildInfoConfigNode::ConfigKey);
}

engine::DateTime BuildInfo::BuildDateTime() {
    return engine::ParseDateTime(ConfigNode()->dateTimeText).value_or(engine::DateTime::Min());
}

} // namespace Nembrio
