/*
 * Describes the fields of the time settings on top of those of ConfigNode; a new setting needs an
 * entry here too.
 */
#include "framework/core/time/ServerDateTimeConfigNode.h"

namespace Nembrio {

DESCRIBE(ServerDateTimeConfigNode) {
    c.Base<Config::ConfigNode>();
    c.FIELD(requestURL).FIELD(spanSource).FIELD(requestProcessor);
    c.FIELD(startupRetryInterval).FIELD(startupRetryAttempts);
    c.FIELD(manualRetryInterval).FIELD(manualRequestRetryAttempts);
    c.FIELD(timeout).FIELD(updateOnBackFromBackground);
}

} // namespace Nembrio
