/*
 * Starts the game, loads a level and waits until a car can be driven, so that tests can begin with
 * the player at the wheel. DriveOff has to run first, as the other helpers need a loaded level and
 * a vehicle. TakeCar then changes the vehicle and ends in the same wait as the first load.
 */
#pragma once

#include "engine/physics/BoxCollider.h"
#include "framework/core/services/IStateService.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/GameplayState.h"
#include "game/flow/states/LoadingCover.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageModule.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/traffic/TrafficManager.h"
#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;

// The player at the wheel in a town without traffic.
class OpenWorldTest : public PlayerTest {
protected:
    void DriveOff(const std::function<void()>& prepare = [] {}) {
        Begin(prepare);
        player.WaitUntil("the start", [] { return !Core::States()->IsSwitchingState(); });
        // Another state switch may begin shortly after the first has ended; the pause gives it
        // time to start, so that the second wait catches it.
        player.Wait(1);
        player.WaitUntil("the start", [] { return !Core::States()->IsSwitchingState(); });
        GameplayState::LoadLevel("level00");
        WaitForCar();
    }
    void WaitForCar() {
        player.WaitUntil("the car", [] {
            Handle<GameplayState> game = GameplayState::Instance();
            return game && game->Vehicle() && !game->levelLoader->IsLoading() && !LoadingCover::IsUp();
        });
        // Done here rather than in DriveOff, so that a reload through TakeCar also ends without
        // traffic.
        TrafficSystem::TrafficManager::Instance().Deactivate();
        player.Wait(1);
    }
    void TakeCar(const std::string& id) {
        Gameplay::RentCarTimer::Instance().Prolong(3600); // or the rental is over at once
        Garage::GarageModule::Config()->SetLastSelectedVehicle(id);
        GameplayState::Instance()->levelLoader->ReloadVehicle();
        WaitForCar();
    }

    // Looked up at each call because TakeCar reloads the vehicle; don't keep the reference across
    // it.
    static CompoundVehicle& Vehicle() { return *PlayersCar::Vehicle(); }
    static Vector3 Position() { return Vehicle().Body()->Position(); }
    Handle<SceneObject> AddBox(const Vector3& centre, const Vector3& size, const Quaternion& rotation = {}) {
        Handle<SceneObject> box = Create("Box");
        box->Transform().SetPose(centre, rotation);
        box->Add<BoxCollider>()->SetSize(size);
        return box;
    }
    // Flat ground high above the town, with no road and nothing else near.
    Vector3 MoveToPlateau() {
        // The box is 2 m high and centred 1 m lower, so the returned point lies on its upper face.
        const Vector3 top = {Position().x, 300, Position().z};
        AddBox(top - Vector3::Up(), {200, 2, 200})->SetLayer(Layers::Find("Chanks"));
        Vehicle().PlaceAt(top, {});
        player.Wait(1);
        return top;
    }
};

} // namespace Lotmark
