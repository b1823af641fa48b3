#pragma once

#include "framework/networking/NetworkingView.h"

namespace Lotmark::Multiplayer {

// Makes a car of the traffic known to the room.
class MultiplayerTrafficCarController final : public engine::Component {
    DESCRIBED(MultiplayerTrafficCarController)

public:
    engine::Handle<Nembrio::Networking::NetworkingView> view;

    void OnCreated() override;
    void OnDestroyed() override;
};

} // namespace Lotmark::Multiplayer
