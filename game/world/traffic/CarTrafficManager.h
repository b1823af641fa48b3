#pragma once

#include "game/world/traffic/BaseTrafficManager.h"

namespace TrafficSystem {

// What all managers of cars share: horns and paint, the tier's limit, and the spawning around the player.
class CarTrafficManager : public BaseTrafficManager {
    DESCRIBED(CarTrafficManager)

public:
    // While its owner lives, it makes the cars in place of their templates.
    inline static engine::Delegate<engine::Handle<engine::SceneObject>(const std::string&)> customInstantiate;

    // While there is one, the open world is its alone.
    static const engine::Handle<BaseTrafficManager>& RoomManager() { return roomManager; }
    static void SetRoomManager(engine::Handle<BaseTrafficManager> manager);

    static bool CheckIfCarIsInCamera(const engine::Vector3& position); // or as far behind it

    bool Initialize() override;
    engine::Ref<engine::AudioClip> GetRandomCarHornAudio() override;

protected:
    inline static engine::Event<> RoomManagerChanged;

    explicit CarTrafficManager(std::string configKey);

    void LoadConfiguration() override;
    engine::Handle<engine::SceneObject> CreateTrafficBehaviourInstance(const std::string& path) override;
    Entity InitializeTrafficBehaviourInstance(engine::SceneObject& entity, int type,
                                              const std::string& prefix) override;
    void SpawnTrafficBehaviours() override; // fills the surroundings, and goes on spawning
    engine::Routine SpawnOnOptionalPoints() override;

    virtual bool MustSpawningWait() const { return !PlayersVehicle(); }
    virtual bool MaySpawnInView() const { return Config()->spawnInView; }
    // It may be taken back, being optional and so many times the usual distance away.
    bool HasDrivenOff(const BaseTrafficBehaviour& car, float times = 1) const;

private:
    void SpawnOnCertainPoints();
    void SpawnOptionalCarsInRange();
    Entity SpawnOn(const engine::Ref<SpawnPoint>& point);
    bool HasRoom(const SpawnPoint& point) const;
    bool MayAppearOn(const SpawnPoint& point) const;
    bool IsUnseen(const SpawnPoint& point, float distance) const;
    float Appeal(const SpawnPoint& point) const;
    float OuterRange() const;

    inline static engine::Handle<BaseTrafficManager> roomManager;

    std::vector<engine::Ref<engine::AudioClip>> carHorn;
    Points candidates;
};

} // namespace TrafficSystem
