#pragma once

#include "game/common/Moment.h"
#include "game/world/roads/ObjectPool.h"
#include "game/world/roads/QuadTree.h"
#include "game/world/traffic/BaseTrafficBehaviour.h"
#include "game/world/traffic/ITrafficManager.h"
#include "game/world/traffic/TrafficSystemConfig.h"

namespace engine {
class RigidBody;
}

namespace Lotmark {
class CompoundVehicle;
}

namespace TrafficSystem {

// Keeps a pool of cars or people, puts them onto the lanes and takes them back. When and where is up to the
// derived class. Make one, then call Initialize.
class BaseTrafficManager : public engine::Described, public ITrafficManager {
    DESCRIBED(BaseTrafficManager)

public:
    using Entity = engine::Handle<BaseTrafficBehaviour>;
    using Entities = std::vector<Entity>;
    using Pool = std::map<int, Entities>; // by variant
    using Points = std::vector<engine::Ref<SpawnPoint>>;

    // The recorder of the game answers these.
    inline static engine::Delegate<bool()> isRecordingEnabled;

    static bool IsInServerRoom();
    static engine::Handle<Lotmark::CompoundVehicle> PlayersVehicle(); // may be none

    virtual bool Initialize(); // false when its configuration switches it off
    virtual void Deinitialize();
    virtual void Activate();   // takes back who is out, collects the level's spawn points, and spawns
    virtual void Deactivate(); // stops the routines and takes all back

    bool Initialized() const { return initialized; }
    const engine::Ref<TrafficSystemConfig>& Config() const { return config; }
    const Entities& ActiveTrafficBehaviours() const { return activeTrafficBehaviours; }
    const Pool& EntityBehavioursPool() const { return trafficEntityBehavioursPool; } // the idle ones
    const Points& SpawnPoints() const { return spawnPoints; }
    const engine::Handle<engine::SceneObject>& TrafficBehavioursPoolParent() const { return poolParent; }

    // Without an entity it takes an idle one. None when it is refused.
    virtual Entity SpawnTrafficBehaviour(int type, const engine::Ref<SpawnPoint>& point,
                                         Entity behaviour = nullptr);
    int GetRandomAvailableBehaviourVariant() const; // the one with the most idle; -1 when all are out
    void DisableEntity(BaseTrafficBehaviour& behaviour);
    void RemoveEntity(BaseTrafficBehaviour& behaviour); // one that is being destroyed
    virtual void DisableAllBehaviours();
    // After it was switched on or off from outside: it stands in the right list.
    void UpdateVehicleStatus(BaseTrafficBehaviour& behaviour, bool active);
    void SpawnBehavioursContinue();

    // Those among whom its cars drive. They last until the next call.
    virtual std::span<const engine::Handle<engine::RigidBody>> Players();

    engine::Ref<engine::AudioClip> GetRandomCarHornAudio() override { return nullptr; }
    bool GameStateRecorderIsRewinding() const override { return Lotmark::Moment::isRewinding; }
    const std::vector<engine::Handle<TrafficLineGroup>>& TrafficLineGroups() const override;
    bool DeactivateBehaviours() const override { return config->deactivateBehaviour; }

protected:
    // The ObjectPool of one class of entities.
    struct SharedPool {
        template <class T>
        static SharedPool Of() {
            return {[] {
                        Pool all;
                        for (const auto& [variant, list] : ObjectPool<T>::GetPool())
                            all[variant].assign(list.begin(), list.end());
                        return all;
                    },
                    [](int variant, Entity entity) {
                        ObjectPool<T>::AddElement(variant, engine::As<T>(entity));
                    }};
        }
        Pool (*elements)();
        void (*add)(int variant, Entity entity);
    };

    BaseTrafficManager(std::string configKey, SharedPool sharedPool);

    virtual void InitializeGamestateHandlers() = 0; // into `subscriptions`, which end with Deinitialize
    virtual void SpawnTrafficBehaviours() = 0;
    virtual engine::Routine SpawnOnOptionalPoints();

    virtual void LoadConfiguration();
    virtual void FindTrafficRouteContainer();
    virtual void CollectSpawnPoints();
    virtual void CreateEntitiesPool();
    virtual engine::Handle<engine::SceneObject> CreateTrafficBehaviourInstance(const std::string& path);
    virtual Entity InitializeTrafficBehaviourInstance(engine::SceneObject& entity, int type,
                                                      const std::string& prefix);
    virtual void HandlePathFinished(BaseTrafficBehaviour& behaviour,
                                    const engine::Ref<TrafficRoute>& trafficRoute,
                                    const engine::Ref<SpawnPoint>& spawnPoint);

    void BeginAnew();
    // When only the car changes, who is out goes on around the next one.
    void HandleVehicleLoaded();
    void HandleVehicleDestroyed();

    void CollectLevel();      // the container and the spawn points of the lanes that are loaded now
    void LevelDataReloaded(); // the next collection makes the optional routes anew

    void ActivateRecording();
    void RunAndRegisterRoutine(engine::Routine routine);
    void StopRunningRoutines();

    // For choosing places. Distances are metres.
    void FindOptionalPoints(const engine::Vector3& centre, float from, float to, Points& shuffled) const;
    bool IsBeside(const engine::Transform& vehicle, const engine::Vector3& position,
                  const engine::Vector3& middle = {}) const;     // of the vehicle; too near to spawn
    bool IsBesideTrailer(const engine::Vector3& position) const; // of the player
    bool IsNearOthers(const engine::Vector3& position, float distance) const;
    bool IsFramesLastCheck(std::size_t index) const; // a routine that has looked at this one waits a frame

    std::vector<engine::Subscription> subscriptions;
    Points spawnPoints;
    QuadTree<engine::Ref<SpawnPoint>> optionalPoints{{}};
    int maxActiveBehaviours = 20;

private:
    void GoOnAroundNewCar();
    bool AdoptSharedEntities();
    void MakeOptionalRoutes();
    engine::Ref<TrafficRoute> RouteOf(const SpawnPoint& point) const; // none when nobody can start there

    std::string configKey;
    SharedPool sharedPool;
    engine::Ref<TrafficSystemConfig> config;
    bool initialized = false;

    engine::Handle<engine::SceneObject> poolParent;
    Entities activeTrafficBehaviours;
    Pool trafficEntityBehavioursPool;
    std::set<int> scriptedVariants;
    engine::Handle<engine::RigidBody> player;
    std::vector<engine::RunningRoutine> runningRoutines;
};

} // namespace TrafficSystem
