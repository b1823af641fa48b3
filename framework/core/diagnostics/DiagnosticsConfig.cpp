#include "framework/core/diagnostics/DiagnosticsConfig.h"

namespace Nembrio {

DESCRIBE(DiagnosticsConfig) {
    c.Base<Config::ConfigNode>().FIELD(throwExceptions);
}

} // namespace Nembrio
