#pragma once

#include "framework/core/services/CoreService.h"

namespace Nembrio::Networking {

// Ends the connection with the services. A service that has a last word for the room requires this one.
class NetworkingService final : public CoreService {
    DESCRIBED(NetworkingService)

    void Initialize() override {}
    void Deinitialize() override;
};

} // namespace Nembrio::Networking
