/*
 * Fetches the build's node from the configuration on each call and keeps nothing itself; the date
 * is stored as text and parsed when asked for.
 */
#include "framework/core/metadata/BuildInfo.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"

namespace Nembrio {

using namespace engine;

DESCRIBE(BuildInfoConfigNode) {
    c.Base<Config::ConfigNode>().FIELD(infoString).FIELD(version).FIELD(build).FIELD(dateTimeText);
}

Ref<BuildInfoConfigNode> BuildInfo::ConfigNode() {
    return Core::Config()->GetDeserializedPropertyTree<BuildInfoConfigNode>(BuildInfoConfigNode::ConfigKey);
}

engine::DateTime BuildInfo::BuildDateTime() {
    // Text that doesn't parse gives DateTime::Min().
    return ParseDateTime(ConfigNode()->dateTimeText).value_or(engine::DateTime::Min());
}

} // namespace Nembrio
