#pragma once

#include "game/world/pedestrians/NavMeshManager.h"

namespace Nembrio::Networking {
class IPlayer;
}

namespace Lotmark {

// The people that only this player sees, in the levels that ask for them. The gameplay state has one.
class LocalNavMeshManager final : public NavMeshManager {
    DESCRIBED(LocalNavMeshManager)

public:
    // While a room has people of its own, the open world is theirs alone.
    static void SetRoomHasPeople(bool hasPeople);

    void Initialize() override;
    void Deinitialize() override;

protected:
    void SetPointsContainerRef() override;
    void GameplayState_LevelLoaded() override;
    void DespawnAgents() override;

private:
    void DespawnDownTo(int count);
    void OnPlayerConnected(const engine::Ref<Nembrio::Networking::IPlayer>& player);
    void CheckNavmeshObstacle();

    inline static bool roomHasPeople = false;
};

} // namespace Lotmark
