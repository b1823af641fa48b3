#pragma once

#include <functional>

namespace Nembrio::Initialization {

// Changes the configuration while the game runs. `Core` makes one before the services, of the class that the
// configuration names.
class IRemoteConfigHandler {
public:
    virtual ~IRemoteConfigHandler() = default;
    virtual void Initialize(std::function<void()> callback) = 0; // the callback may be empty
    virtual void Deinitialize(std::function<void()> callback) = 0;
};

} // namespace Nembrio::Initialization
