#pragma once

#include "framework/ui/states/State.h"

namespace Lotmark {

class CompoundVehicle;
class VehicleInfo;
namespace Cameras {
class LotmarkCamera;
}

// The state in which the player drives. Its events tell the whole game of each step in a level's life.
class GameplayState : public Nembrio::States::State {
    DESCRIBED(GameplayState)

public:
    static engine::Handle<GameplayState> Instance() { return instance; } // none outside of it

    inline static engine::Event<> LevelWillUnload;
    inline static engine::Event<> LevelPreload;     // the level's scenes are there, the car is not yet
    inline static engine::Event<> VehicleDestroyed; // the player's car is gone
    inline static engine::Event<> VehicleLoaded;    // it stands at its start: see Vehicle
    inline static engine::Event<> LevelLoaded;
    inline static engine::Event<> GameStarted;  // the player may drive off
    inline static engine::Event<> GameFinished; // the mission is completed
    inline static engine::Event<> GameWillRestart;
    inline static engine::Event<> GameRestart; // it begins anew

    const engine::Handle<CompoundVehicle>& Vehicle() const { return vehicle; }           // the player's
    const engine::Ref<Lotmark::VehicleInfo>& VehicleInfo() const { return vehicleInfo; } // may be none
    const engine::Ref<Cameras::LotmarkCamera>& LotmarkCamera() const { return lotmarkCamera; }

    std::string MissionCarType() const; // the id of the vehicle for the next mission

    void SetVehicleInfo(engine::Ref<Lotmark::VehicleInfo> info) { vehicleInfo = std::move(info); }
    void OnVehicleLoaded(const engine::Handle<CompoundVehicle>& loaded);

protected:
    void OnEntered(const engine::Ref<State>& previousState) override;
    void OnExited(const engine::Ref<State>& nextState) override;
    void OnUnloaded() override;

private:
    inline static engine::Handle<GameplayState> instance;

    engine::Handle<CompoundVehicle> vehicle;
    engine::Ref<Lotmark::VehicleInfo> vehicleInfo;
    engine::Ref<Cameras::LotmarkCamera> lotmarkCamera;
};

} // namespace Lotmark
