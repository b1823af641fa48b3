#pragma once

#include "game/world/traffic/CarTrafficManager.h"

namespace TrafficSystem {

class TrafficCarBehaviour;

// The cars of the open world, outside of tutorials and shared traffic. It knows the spawn points of every
// level.
class TrafficManager final : public CarTrafficManager {
    DESCRIBED(TrafficManager)

public:
    static TrafficManager& Instance(); // made on first use
    static void DropInstance();

    TrafficManager() : CarTrafficManager("CarTraffic") {}
    void Deinitialize() override;

private:
    void InitializeGamestateHandlers() override;
    void LoadConfiguration() override;
    void SpawnTrafficBehaviours() override;
    bool MustSpawningWait() const override { return GameStateRecorderIsRewinding() || !PlayersVehicle(); }
    bool MaySpawnInView() const override { return Config()->spawnInView || IsInServerRoom(); }

    void HandleGameRestart();
    void HandleLevelDataReloaded();
    void OnLevelUnloaded();
    bool IsUnneeded(const TrafficCarBehaviour& car) const;
    engine::Routine HandleDespawnOnOptionalPoints();

    inline static engine::Ref<TrafficManager> instance;
};

} // namespace TrafficSystem
