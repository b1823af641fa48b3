#include "framework/core/host/TarselWatcher.h"

namespace Nembrio {

using namespace engine;

DESCRIBE(TarselWatcher) {
    c.Base<Component>();
}

} // namespace Nembrio
