#pragma once

#include "game/world/traffic/CarTrafficManager.h"

namespace TrafficSystem {

// The cars of missions that ask for traffic, and of the lessons in the open world. The gameplay state has
// one.
class LocalTrafficManager final : public CarTrafficManager {
    DESCRIBED(LocalTrafficManager)

public:
    static engine::Handle<LocalTrafficManager> Instance() { return instance; } // none outside of that state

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

    inline static engine::Handle<LocalTrafficManager> instance;
    bool usesLocalRouteContainer = false; // the level has routes of its own
};

} // namespace TrafficSystem
