#pragma once

#include "engine/scene/Component.h"

namespace Nembrio::Networking {
class NetworkingView;
}

namespace Nembrio::Networking::VeltranCore {

class VeltranConnection;

// Ties its object to a view of the room, and destroys the object when that view ends or this client is out of
// the room. A `NetworkingView` adds it.
class VeltranView final : public engine::Component {
    DESCRIBED(VeltranView)

public:
    void Attach(VeltranConnection& connection, int viewID, NetworkingView& observed);

    int viewID() const { return id; }
    int ownerID() const; // the last known one once it has ended
    bool IsInRoom() const { return bool(connection); }

private:
    void End();

    engine::Handle<VeltranConnection> connection;
    int id = -1;
    mutable int owner = -1;
};

} // namespace Nembrio::Networking::VeltranCore
