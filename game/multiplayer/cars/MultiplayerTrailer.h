#pragma once

#include "framework/networking/NetworkingView.h"

namespace Lotmark::Multiplayer {

class MultiplayerCarController;

// A trailer that is a networked object of its own.
class MultiplayerTrailer final : public engine::Component {
    DESCRIBED(MultiplayerTrailer)

public:
    engine::Handle<Nembrio::Networking::NetworkingView> view;
    engine::Handle<MultiplayerCarController> car; // that of its owner, once it is registered

    void OnStarted() override;
    void OnDestroyed() override;
};

} // namespace Lotmark::Multiplayer
