/*
 * Keeps the one manager of open world traffic and ties it to the events of the game. Instance
 * makes and initializes it on first use, and DropInstance ends it. The events either begin the
 * traffic anew or deactivate it. Where spawning is allowed, SpawnTrafficBehaviours also starts a
 * routine, except in a server room, that goes through the active cars and disables those that
 * IsUnneeded picks.
 */
#include "game/world/traffic/TrafficManager.h"

#include "engine/render/Camera.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/traffic/TrafficCarBehaviour.h"

namespace TrafficSystem {

using namespace engine;

using Lotmark::GameplayEvents;
using Nembrio::Log;

DESCRIBE(TrafficManager) {
    c.Base<CarTrafficManager>();
}

TrafficManager& TrafficManager::Instance() {
    if (!instance) {
        // The instance is stored before Initialize runs, so that a call of Instance from within it
        // finds this manager and does not make a second one.
        instance = Make<TrafficManager>();
        instance->Initialize();
    }
    return *instance;
}

void TrafficManager::DropInstance() {
    // The static is emptied before Deinitialize runs, and a second call finds nothing to end.
    if (instance) std::exchange(instance, nullptr)->Deinitialize();
}

void TrafficManager::Deinitialize() {
    CarTrafficManager::Deinitialize();
    // The flag is static and outlives the manager, so the value that LoadConfiguration put there
    // has to be taken back here.
    TrafficCrossing::allowsGoRightOnRed = false;
}

void TrafficManager::LoadConfiguration() {
    CarTrafficManager::LoadConfiguration();
    TrafficCrossing::allowsGoRightOnRed = Config()->allowsGoRightOnRed;
}

void TrafficManager::InitializeGamestateHandlers() {
    auto on = [this](Event<>& event, void (TrafficManager::*handler)()) {
        subscriptions.push_back(event.Add({this, handler}));
    };
    on(GameplayEvents::VehicleLoaded, &TrafficManager::HandleVehicleLoaded);
    on(GameplayEvents::GameRestart, &TrafficManager::BeginAnew); // it comes after the restart's VehicleLoaded
    on(RoomManagerChanged, &TrafficManager::BeginAnew);
    on(GameplayEvents::VehicleDestroyed, &TrafficManager::HandleVehicleDestroyed);
    // In spite of its name, HandleGameRestart answers the end of a game and only deactivates the
    // traffic. A restart goes to BeginAnew.
    on(GameplayEvents::GameFinished, &TrafficManager::HandleGameRestart);
    on(GameplayEvents::LevelDataReloaded, &TrafficManager::HandleLevelDataReloaded);
    on(GameplayEvents::LevelUnloaded, &TrafficManager::OnLevelUnloaded);
}

void TrafficManager::HandleGameRestart() {
    Log::Info("<Color=yellow>TrafficManager HandleGameRestart </color>");
    Deactivate();
}

void TrafficManager::HandleLevelDataReloaded() {
    HandleGameRestart();
    Log::Info("<Color=yellow>TrafficManager LevelDataReloaded </color>");
    LevelDataReloaded();
}

void TrafficManager::OnLevelUnloaded() {
    Log::Info("<Color=yellow>TrafficManager OnLevelUnloaded </color>");
    Deactivate();
}

void TrafficManager::SpawnTrafficBehaviours() {
    if (RoomManager() || !Lotmark::Moment::isOpenWorld || Lotmark::Moment::IsLesson()) return;
    CarTrafficManager::SpawnTrafficBehaviours();
    if (!IsInServerRoom()) RunAndRegisterRoutine(HandleDespawnOnOptionalPoints());
}

// Whoever has passed the player and is out of view makes room for one who comes.
bool TrafficManager::IsUnneeded(const TrafficCarBehaviour& car) const {
    constexpr float tooFarToBeNoticed = 2.25f, gone = 0.3f;
    const Handle<Camera> camera = Camera::Main();
    if (!camera || !PlayersVehicle()) return false;
    // With some room around it, for the view that turns.
    const Vector3 seen = camera->WorldToViewport(car.Position());
    // The picture spans 0 to 1 on both axes, so 0.7 around the middle accepts -0.2 to 1.2. The
    // test of z leaves out points behind the camera.
    const bool isInPicture =
        car.IsVisible() || (seen.z > 0 && std::abs(seen.x - 0.5f) < 0.7f && std::abs(seen.y - 0.5f) < 0.7f);
    if (isInPicture) return HasDrivenOff(car, tooFarToBeNoticed);
    const Vector3 way = car.Position() - PlayersVehicle()->Transform().Position();
    // A positive product means that the car faces away from the player. Such a car may go at the
    // smaller threshold, while one that faces the player must pass the default one.
    return HasDrivenOff(car) || (HasDrivenOff(car, gone) && Dot(way, car.Transform().Forward()) > 0);
}

// Goes through the cars from last to first and disables at most one in a pass, then starts again
// from the end of the changed list. The list can shrink during a co_await, which is why the index
// is compared with the current size at each step. A rewind ends the pass, and the outer loop tries
// again on the next frame.
Routine TrafficManager::HandleDespawnOnOptionalPoints() {
    const Entities& cars = ActiveTrafficBehaviours();
    while (true) {
        co_await NextFrame();
        for (std::size_t i = cars.size(); i-- > 0 && i < cars.size() && !GameStateRecorderIsRewinding();) {
            Handle<TrafficCarBehaviour> car = As<TrafficCarBehaviour>(cars[i]);
            if (car && IsUnneeded(*car)) {
                DisableEntity(*car);
                co_await NextFrame();
                break;
            }
            if (IsFramesLastCheck(i)) co_await NextFrame();
        }
    }
}

} // namespace TrafficSystem
