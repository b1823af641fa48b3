#pragma once

#include "engine/base/Event.h"
#include "engine/scene/Routine.h"
#include "engine/scene/SceneObject.h"
#include "game/flow/levels/LevelData.h"

namespace Nembrio::Networking {
class IPlayer;
}

namespace Lotmark {

class CarPlacement;
class CompoundVehicle;
class GameplayState;
class LotmarkMission;
class VehicleInfo;

// The car that waits for the room to take it.
struct SpawnPlayerData {
    std::string templatePath;
    engine::Vector3 position;
    engine::Quaternion rotation;
};

// Loads a level's scenes, puts the player's car at its start, and has the gameplay state announce each step.
// One load runs at a time, the newest. One that fails leads to the open world, and from there to the start.
class LevelLoader final : public engine::Described {
    DESCRIBED(LevelLoader)

public:
    using Level = engine::Ref<LotmarkMission>;
    using Object = engine::Handle<engine::SceneObject>;

    // While their owner lives, they make and destroy the player's car in the loader's place.
    inline static engine::Delegate<Object(const std::string&, const engine::Vector3&,
                                          const engine::Quaternion&)>
        customInstantiate;
    inline static engine::Delegate<void(Object)> customDestroy;

    explicit LevelLoader(engine::Handle<GameplayState> gameplayState = nullptr);
    ~LevelLoader() override;
    void Deinitialize(); // gives up a load, and destroys the car

    const Level& LoadedLevel() const { return loadedLevel; } // none while its scenes load
    bool IsLoading() const { return isLoading; }             // until LevelLoaded

    void Load(const std::string& levelName); // in any case of letters
    void Load(Level level);
    void Unload(bool unloadRequiredScenesAlso); // also gives up a load
    void RestartLevelNew();

    void LoadVehicle(); // the one for this level
    void LoadVehicle(const std::string& vehicleID);
    void DestroyVehicle();
    void ReloadVehicle(); // LevelLoaded comes again, and in the open world GameStarted
    void SetSpawnPlayerDataVehicle(const std::string& vehicleID);
    static std::string VehiclePath(const std::string& vehicleID);
    static void DestroyCarPlacements();

private:
    using Player = engine::Ref<Nembrio::Networking::IPlayer>;

    // What is tried after a failure, each only once and in this order.
    enum class Fallback { None, OpenWorld, OpenWorldWithLocalCar };

    void SetLoadedLevel(Level level);
    void LoadScenes(Level level);
    engine::Routine LoadScenesEnumerator(Level level);
    void RunAndRegisterRoutine(engine::Routine routine);
    void StopRunningRoutines();
    void GiveUpLoading();

    std::string VehicleOfLevel() const;
    Object FindStart() const;
    void VehicleLoading(const engine::Transform& start);
    void MakeRoom();
    void Spawn();
    void FinalizeVehicleLoading(engine::Handle<CompoundVehicle> loaded);
    engine::Routine SignalLevelLoadedAfterWaits();
    void SignalLoadingFinished();
    void HandleGameRestarted();

    void Fail(const std::string& cause, Fallback next = Fallback::OpenWorld);
    engine::Routine Recover(Fallback next);

    void AbandonMultiplayerMission(const Player& player);
    void WaitForPlayerConnected(const Player& player);
    void WaitForSync(bool success);
    void StopWaitingForRoom();

    engine::Handle<GameplayState> gameplayState;
    Level loadedLevel;
    LevelData loadedScenes; // of that level
    bool isFirstStart = true;

    // Of the load that runs.
    bool isLoading = false;
    bool isLoadingScenes = false; // until the car's turn
    int attempt = 0;              // grows when one is given up, which any handler of its events may cause
    Fallback fallback = Fallback::None;
    Level requestedLevel;
    std::vector<engine::Handle<CarPlacement>> requestedPlacements; // made for it by who asked
    std::vector<std::string> begunScenes;
    std::vector<engine::RunningRoutine> runningRoutines;
    engine::Subscription waitingForRoom, waitingForSync, waitingForMaster;
    engine::Subscription restarting;
    engine::Subscription watchingReconnection;

    engine::Ref<VehicleInfo> vehicle;
    SpawnPlayerData spawnPlayerData;
    Object car;
    bool isCarLocal = false;
};

} // namespace Lotmark
