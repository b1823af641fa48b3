/*
 * Describes the node's item list, and answers the definitions' ids from the catalogue, since
 * GetStrings has no node of its own.
 */
#include "game/common/properties/PropertiesConfigNode.h"

#include "game/common/properties/BrimHoltProperties.h"

namespace Lotmark {

DESCRIBE(PropertiesConfigNode) {
    c.Base<Nembrio::Config::ConfigNode>().FIELD(items);
}

std::vector<std::string> PropertiesConfigNode::GetStrings() {
    return BrimHoltProperties::GetAllIDs();
}

} // namespace Lotmark
