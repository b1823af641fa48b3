#include "framework/networking/NetworkingService.h"

#include "framework/networking/IConnection.h"

namespace Nembrio::Networking {

DESCRIBE(NetworkingService) {
    c.Base<CoreService>();
}

void NetworkingService::Deinitialize() {
    if (connection()) Disconect("the services have stopped", true);
}

} // namespace Nembrio::Networking
