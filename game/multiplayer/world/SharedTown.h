#pragma once

#include "engine/base/Ref.h"

namespace TrafficSystem::Multiplayer {
class MultiplayerTrafficManager;
}

namespace NavMeshPedestrians {
class MultiplayerNavMeshManager;
}

namespace Lotmark::Multiplayer {

// Gives the town's traffic, lights and people to the room for as long as the player is in one on a server.
class SharedTown {
public:
    void Update(); // each frame
    void End();

private:
    void Begin();

    bool isShared = false;
    engine::Ref<TrafficSystem::Multiplayer::MultiplayerTrafficManager> traffic;
    engine::Ref<NavMeshPedestrians::MultiplayerNavMeshManager> people;
};

} // namespace Lotmark::Multiplayer
