#pragma once

#include "game/world/traffic/BaseTrafficManager.h"

namespace TrafficSystem {

// The people who walk the lanes of the pavements: it fills the streets around the player, and takes away who
// is far or hit once nobody sees him.
class PedestrianManager final : public BaseTrafficManager {
    DESCRIBED(PedestrianManager)

public:
    static PedestrianManager& Instance(); // made on first use
    static void DropInstance();

    inline static engine::Delegate<engine::Handle<engine::SceneObject>(const std::string&)> customInstantiate;

    PedestrianManager();

    // Metres.
    float spawnFromDistance = 100; // from the player
    float spawnRange = 50;         // beyond that
    float spawnDistanceToOtherPedestrians = 5;

    void UpdatePedestrianStatus(BaseTrafficBehaviour& pedestrian, bool active) {
        UpdateVehicleStatus(pedestrian, active);
    }

private:
    void InitializeGamestateHandlers() override;
    void LoadConfiguration() override;
    void SpawnTrafficBehaviours() override;
    engine::Handle<engine::SceneObject> CreateTrafficBehaviourInstance(const std::string& path) override;
    Entity InitializeTrafficBehaviourInstance(engine::SceneObject& entity, int type,
                                              const std::string& prefix) override;

    void HandleLevelDataReloaded();
    bool MustWait() const { return GameStateRecorderIsRewinding() || !PlayersVehicle(); }
    bool HasRoom(const SpawnPoint& point) const;
    void FindPoints(float from, Points& shuffled) const;
    engine::Routine KeepSpawning();
    engine::Routine KeepDespawning();

    static engine::Ref<PedestrianManager> instance;
};

} // namespace TrafficSystem
