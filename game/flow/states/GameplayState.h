#pragma once

#include "framework/ui/states/State.h"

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

// The phases of play. The game sets only Playing, and stays there.
enum class GameState : std::int32_t {
    LoadingOrvaneScene = 0,
    LoadingLevel = 1,
    RestartingLevel = 2,
    WaitingForPlayer = 3,
    Playing = 4,
    CheckingContinue = 5,
    EndGameAnimation = 6,
    EndGameScreen = 7,
    EndGameStory = 8
};

// The state in which the player drives. Its events tell the whole game of each step in a level's life.
class GameplayState : public Nembrio::States::State {
    DESCRIBED(GameplayState)

public:
    GameplayState();
    ~GameplayState() override;

    static engine::Handle<GameplayState> Instance() { return instance; } // none outside of it

    static engine::Handle<CompoundVehicle> PlayersVehicle(); // may be none

    // Behind the loading window, from any state. During a switch of states it only notes the name.
    static void LoadLevel(const std::string& levelName);

    // In the order in which they come.
    inline static engine::Event<engine::Handle<GameplayState>> Entered; // the first level has begun to load
    inline static engine::Event<> GameWillRestart;
    inline static engine::Event<> LevelWillUnload;
    inline static engine::Event<> LevelUnloaded; // its scenes go within a frame
    inline static engine::Event<> LevelPreload;  // the level's scenes are there, the car is not yet
    // A change of car begins here. The entry may be none.
    inline static engine::Event<const engine::Ref<Lotmark::VehicleInfo>&> VehicleInfoLoaded;
    inline static engine::Event<> VehicleDestroyed; // the player's car is gone; not when it is only moved
    inline static engine::Event<> VehicleLoaded;    // it stands at its start: see Vehicle
    inline static engine::Event<> LevelLoaded;
    inline static engine::Event<> GameRestart; // inside the LevelLoaded that ends a restart
    inline static engine::Event<> ReturnedFromMission;
    inline static engine::Event<Lotmark::GameState> GameStateChanged;
    inline static engine::Event<> GameStarted;  // the player may drive off; in a mission after the countdown
    inline static engine::Event<> GameFinished; // the mission is completed
    inline static engine::Event<> LevelDataReloaded;
    inline static engine::Event<> Left; // for a garage or the start; the town may stay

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
    const engine::Ref<Cameras::LotmarkCamera>& LotmarkCamera() const { return lotmarkCamera; }

    bool returnedFromMission = false; // the next level that loads raises ReturnedFromMission

    const engine::Handle<CompoundVehicle>& Vehicle() const { return vehicle; }           // the player's
    const engine::Ref<Lotmark::VehicleInfo>& VehicleInfo() const { return vehicleInfo; } // may be none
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

    inline static engine::Handle<GameplayState> instance;

    bool isEntered = false;
    engine::Handle<CompoundVehicle> vehicle;
    engine::Ref<Lotmark::VehicleInfo> vehicleInfo;
    engine::Ref<GPS::GPSManager> gpsManager;
    engine::Ref<Cameras::LotmarkCamera> lotmarkCamera;
    Lotmark::GameState gameState = Lotmark::GameState::LoadingOrvaneScene;
    std::string missionCarType;
};

} // namespace Lotmark
