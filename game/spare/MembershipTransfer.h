#pragma once

#include "framework/networking/NetworkingView.h"

namespace Lotmark::Multiplayer {

// Names the player to whom the view on its object, or above it, is to go.
class MembershipTransfer final : public engine::Component {
    DESCRIBED(MembershipTransfer)

public:
    int targetOwnerId = 0;
    engine::Handle<Nembrio::Networking::NetworkingView> networkingView;

    void OnEnabled() override;
};

} // namespace Lotmark::Multiplayer
