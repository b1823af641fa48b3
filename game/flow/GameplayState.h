#pragma once

#include "engine/base/Event.h"
#include "engine/reflect/Describe.h"

namespace Lotmark {

class CompoundVehicle;

// The state in which the player drives. Its events tell the whole game of each step in a level's life.
class GameplayState : public engine::Described {
    DESCRIBED(GameplayState)

public:
    static engine::Handle<GameplayState> Instance() { return instance; } // none before it was first entered

    inline static engine::Event<> LevelPreload;     // the level's scenes are there, the car is not yet
    inline static engine::Event<> VehicleDestroyed; // the player's car is gone
    inline static engine::Event<> VehicleLoaded;    // it stands at its start: see Vehicle
    inline static engine::Event<> LevelLoaded;
    inline static engine::Event<> GameStarted;  // the player may drive off
    inline static engine::Event<> GameFinished; // the mission is completed
    inline static engine::Event<> GameRestart;  // it begins anew

    const engine::Handle<CompoundVehicle>& Vehicle() const { return vehicle; } // the player's

    void OnEntered();
    void OnVehicleLoaded(const engine::Handle<CompoundVehicle>& loaded);

private:
    inline static engine::Handle<GameplayState> instance;

    engine::Handle<CompoundVehicle> vehicle;
};

} // namespace Lotmark
