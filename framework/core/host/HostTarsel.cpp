#include "framework/core/host/HostTarsel.h"

namespace Nembrio::Orvane {

DESCRIBE(HostTarsel) {
    c.Base<engine::Component>();
}

} // namespace Nembrio::Orvane
