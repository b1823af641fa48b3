/*
 * Registers the update interfaces and node classes with reflection. A JSON node takes its key from
 * the stored name of its class, the same name by which Config::GetConfigNode looks it up.
 */
#include "framework/core/config/ConfigNode.h"

namespace Nembrio {

DESCRIBE(IExternalUpdateController) {}
DESCRIBE(IExternalUpdateNotifier) {}
DESCRIBE(IContainerUpdateWatcher) {}
DESCRIBE(IPropertyTreeUpdateWatcher) {}

} // namespace Nembrio

namespace Nembrio::Serialization {

DESCRIBE(IDeserializationCallback) {}

} // namespace Nembrio::Serialization

namespace Nembrio::Config {

DESCRIBE(ConfigNode) {
    c.Base<engine::Described>();
}

DESCRIBE(JsonConfigNode) {
    c.Base<ConfigNode>();
}

std::string JsonConfigNode::Key() const {
    return GetClass().StoredName();
}

} // namespace Nembrio::Config
