#pragma once

#include "engine/base/OnlyOne.h"
#include "framework/ui/states/State.h"
#include "game/common/GameplayEvents.h"

namespace TrafficSystem {
class LocalTrafficManager;
}

namespace Lotmark {

class CarLock;
class CarPause;
class ComfortPoints;
class CompoundVehicle;
class GameplayTime;
class GameStateRecorder;
class LevelLoader;
class LocalNavMeshManager;
class LotmarkGhostManager;
class MessagesWindow;
class VehicleInfo;
namespace Cameras {
class LotmarkCamera;
}
namespace GPS {
class GPSManager;
}

// The state in which the player drives.
class GameplayState : public Nembrio::States::State,
                      public GameplayEvents,
                      public engine::OnlyOne<GameplayState> {
    DESCRIBED(GameplayState)

public:
    GameplayState();
    ~GameplayState() override;

    // Behind the loading window, from any state. During a switch of states it only notes the name.
    static void LoadLevel(const std::string& levelName);

    inline static engine::Event<engine::Handle<GameplayState>> Entered; // the first level has begun to load

    // Made anew at each entry.
    engine::Ref<LevelLoader> levelLoader;
    engine::Ref<GameplayTime> gameplayTiming;
    engine::Ref<CarLock> carLock;
    engine::Ref<CarPause> carPause;
    engine::Ref<Lotmark::ComfortPoints> ComfortPoints;
    engine::Ref<TrafficSystem::LocalTrafficManager> localTrafficManager;
    engine::Ref<Lotmark::LocalNavMeshManager> LocalNavMeshManager;
    engine::Ref<Lotmark::GameStateRecorder> GameStateRecorder;
    engine::Ref<Lotmark::LotmarkGhostManager> LotmarkGhostManager;
    engine::Handle<MessagesWindow> messagesWindow;
    const engine::Ref<GPS::GPSManager>& GPSManager() const { return gpsManager; }

    bool returnedFromMission = false; // the next level that loads raises ReturnedFromMission

    // See PlayersCar.
    const engine::Handle<CompoundVehicle>& Vehicle() const;
    const engine::Ref<Lotmark::VehicleInfo>& VehicleInfo() const;
    const engine::Ref<Cameras::LotmarkCamera>& LotmarkCamera() const;
    void SetVehicleInfo(engine::Ref<Lotmark::VehicleInfo> info);

    Lotmark::GameState GameState() const { return gameState; }
    void SetGameState(Lotmark::GameState phase);

    std::string MissionCarType() const; // the id of the vehicle for the next level; else the selected one
    void SetMissionCarType(std::string vehicleId) { missionCarType = std::move(vehicleId); }
    void ClearMissionCarType() { missionCarType.clear(); }

    // Each raises the event of its name.
    void OnGameWillRestart();
    void OnLevelWillUnload();
    void OnLevelUnloaded();
    void OnLevelPreload();
    void OnVehicleInfoLoaded(const engine::Ref<Lotmark::VehicleInfo>& info);
    void OnVehicleDestroyed();
    void OnVehicleLoaded(const engine::Handle<CompoundVehicle>& loaded);
    void OnLevelLoaded();
    void OnGameRestart();
    void OnGameStarted();
    void OnGameFinished();
    static void OnLevelDataReloaded();

    void ProcessBackRequest() override;

protected:
    void OnLoaded() override;
    void OnEntered(const engine::Ref<State>& previousState) override;
    void OnExited(const engine::Ref<State>& nextState) override;
    void OnUnloaded() override;

private:
    void LevelLoading(); // of the level that GameplaySettings names, if any

    bool isEntered = false;
    engine::Ref<GPS::GPSManager> gpsManager;
    Lotmark::GameState gameState = Lotmark::GameState::LoadingOrvaneScene;
    std::string missionCarType;
};

} // namespace Lotmark
