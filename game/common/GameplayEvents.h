#pragma once

#include "engine/base/Event.h"
#include "engine/base/Ref.h"

namespace Lotmark {

class VehicleInfo;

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

// Each step in a level's life, in the order in which they come. GameplayState raises them.
class GameplayEvents {
public:
    inline static engine::Event<> GameWillRestart;
    inline static engine::Event<> LevelWillUnload;
    inline static engine::Event<> LevelUnloaded; // its scenes go within a frame
    inline static engine::Event<> LevelPreload;  // the level's scenes are there, the car is not yet
    // A change of car begins here. The entry may be none.
    inline static engine::Event<const engine::Ref<VehicleInfo>&> VehicleInfoLoaded;
    inline static engine::Event<> VehicleDestroyed; // the player's car is gone; not when it is only moved
    inline static engine::Event<> VehicleLoaded;    // it stands at its start: see PlayersCar
    inline static engine::Event<> LevelLoaded;
    inline static engine::Event<> GameRestart; // inside the LevelLoaded that ends a restart
    inline static engine::Event<> ReturnedFromMission;
    inline static engine::Event<GameState> GameStateChanged;
    inline static engine::Event<> GameStarted;  // the player may drive off; in a mission after the countdown
    inline static engine::Event<> GameFinished; // the mission is completed
    inline static engine::Event<> LevelDataReloaded;
    inline static engine::Event<> Left; // for a garage or the start; the town may stay
};

} // namespace Lotmark
