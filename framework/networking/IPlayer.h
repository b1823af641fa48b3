#pragma once

#include "engine/base/Handle.h"
#include "framework/networking/NetworkingTypes.h"

namespace Nembrio::Networking {

class IConnection;
class INetworkingInput;

// A player of the room, the local one too. One player is one object for as long as he stays; after he has
// left it still tells his id and his last properties.
class IPlayer {
public:
    virtual ~IPlayer() = default;

    virtual int actorID() const = 0;
    virtual float ping() const = 0; // ms; 0 while he has told none
    virtual bool isMasterClient() const = 0;
    virtual engine::Handle<IConnection> connection() const = 0;
    virtual INetworkingInput& input() = 0;

    virtual Value GetPlayerProperty(std::string_view key) const = 0; // none when it is not set
    // For the whole room; none removes it. False once he or this client has left.
    virtual bool SetPlayerProperty(std::string_view key, Value value) = 0;
};

} // namespace Nembrio::Networking
