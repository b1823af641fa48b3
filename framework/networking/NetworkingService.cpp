/*
 * Ends a connection that is still open when the services stop, silently, so the data for Reconnect
 * survives.
 */
#include "framework/networking/NetworkingService.h"

#include "framework/networking/IConnection.h"

namespace Nembrio::Networking {

DESCRIBE(NetworkingService) {
    c.Base<CoreService>();
}

void NetworkingService::Deinitialize() {
    // Asking first avoids the warning of Disconnect.
    if (connection()) Disconnect("the services have stopped", true);
}

} // namespace Nembrio::Networking
