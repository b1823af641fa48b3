#pragma once

#include "engine/base/OnlyOne.h"
#include "game/world/traffic/CarTrafficManager.h"

namespace TrafficSystem {

// The cars of missions that ask for traffic, and of the lessons in the open world. The gameplay state has
// one.
class LocalTrafficManager final : public CarTrafficManager, public engine::OnlyOne<LocalTrafficManager> {
    DESCRIBED(LocalTrafficManager)

public:
    LocalTrafficManager() : CarTrafficManager("LocalCarTraffic") {}
    bool Initialize() override;
    void Deinitialize() override;

private:
    void InitializeGamestateHandlers() override;
    void FindTrafficRouteContainer() override;
    void CollectSpawnPoints() override;
    void SpawnTrafficBehaviours() override;

    void LevelLoaded();
    void HandleRoomManagerChanged();
    engine::Routine HandleDespawnOnOptionalPoints();

    bool usesLocalRouteContainer = false; // the level has routes of its own
};

} // namespace TrafficSystem
