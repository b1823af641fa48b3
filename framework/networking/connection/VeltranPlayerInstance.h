#pragma once

#include "engine/scene/Component.h"
#include "framework/networking/IPlayer.h"

namespace Nembrio::Networking::VeltranCore {

// Finds the player who owns its networked object, and hangs the object below the connector.
class VeltranPlayerInstance final : public engine::Component {
    DESCRIBED(VeltranPlayerInstance)

public:
    const engine::Ref<IPlayer>& myPlayer() const { return player; } // none until he is found

    void OnCreated() override;

private:
    engine::Routine FindPlayer();
    bool TryToFindPlayer();

    engine::Ref<IPlayer> player;
};

} // namespace Nembrio::Networking::VeltranCore
