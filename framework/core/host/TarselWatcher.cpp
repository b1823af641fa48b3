#include "framework/core/host/TarselWatcher.h"

namespace Nembrio {

DESCRIBE(TarselWatcher) {
    c.Base<engine::Component>();
}

} // namespace Nembrio
