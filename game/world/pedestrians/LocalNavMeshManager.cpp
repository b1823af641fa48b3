/*
 * Runs the people that belong to this player alone, on top of the spawning in NavMeshManager. Each
 * loaded level decides through its mission whether they appear and how many may be out; a room
 * with people of its own empties the open world of them. The same level handler serves both cases,
 * so it may run several times in one level. It also keeps the obstacle on the player's car in step
 * with the configuration.
 */
#include "game/world/pedestrians/LocalNavMeshManager.h"

#include "engine/base/Clock.h"
#include "engine/navigation/NavigationObstacle.h"
#include "engine/scene/Scene.h"
#include "framework/core/logging/Log.h"
#include "framework/networking/Networking.h"
#include "game/common/Moment.h"
#include "game/common/performance/PerformanceConfigNode.h"
#include "game/flow/levels/LevelLoader.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/PoweredVehicle.h"
#include "game/world/pedestrians/NavMeshPointsContainer.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;
namespace Networking = Nembrio::Networking;

DESCRIBE(LocalNavMeshManager) {
    c.Base<NavMeshManager>();
}

void LocalNavMeshManager::SetRoomHasPeople(bool hasPeople) {
    // Stored before the checks, because a level that is still loading reads it in
    // GameplayState_LevelLoaded.
    roomHasPeople = hasPeople;
    Handle<GameplayState> state = GameplayState::Instance();
    if (!state || state->levelLoader->IsLoading() || !Moment::isOpenWorld) return;
    if (!NavMeshPointsContainer::Instance()) return; // the town has gone before its room
    if (state->LocalNavMeshManager->config->agentsEnabled)
        state->LocalNavMeshManager->GameplayState_LevelLoaded();
}

void LocalNavMeshManager::Initialize() {
    // The parent has to exist before the base class runs, which creates the pool beneath it.
    agentsParent = scenes.Active()->Create("LocalPedestrians");
    agentsParent->KeepForGood();
    NavMeshManager::Initialize();
    Networking::PlayerConnectedEvent.Add(this, &LocalNavMeshManager::OnPlayerConnected);
}

void LocalNavMeshManager::Deinitialize() {
    Networking::PlayerConnectedEvent.Remove(this, &LocalNavMeshManager::OnPlayerConnected);
    NavMeshManager::Deinitialize();
}

// Having none is no fault until a level asks for people: it may bring the town along.
void LocalNavMeshManager::SetPointsContainerRef() {
    pointsContainer = NavMeshPointsContainer::LevelInstance();
    if (!pointsContainer) pointsContainer = NavMeshPointsContainer::Instance();
}

void LocalNavMeshManager::GameplayState_LevelLoaded() {
    SetPointsContainerRef();
    Ref<LotmarkMission> mission = LevelsConfigHelper::LoadedMission();
    if (!mission || !mission->localPedestriansEnabled || (roomHasPeople && Moment::isOpenWorld)) {
        // Spawning stops first, or the routine would fill the places that are emptied next.
        StopSpawning();
        return DespawnDownTo(0);
    }
    if (!pointsContainer) ReportOnce("no NavMeshPointsContainer");
    // InitialCount() and not Count(), since people may be out already: with 20 made and 12 of them
    // out, Count() is only 8.
    maxActiveAgents = std::min({Performance::PerformanceConfigNode::CurrentTier().maxPedestrians,
                                mission->maxActiveLocalPedestrians, Pool.InitialCount()});
    DespawnDownTo(maxActiveAgents);
    // Starts the routine only if none is running; a running one picks up the new maximum on its
    // next pass.
    NavMeshManager::GameplayState_LevelLoaded();
    CheckNavmeshObstacle();
}

void LocalNavMeshManager::DespawnDownTo(int count) {
    // Goes from the back, so the list may shrink under the loop. With 8 out and a count of 5,
    // those at 7, 6 and 5 go; a negative count is taken as 0.
    for (int i = int(activeAgents.size()); i-- > std::max(count, 0);) activeAgents[i]->Despawn();
}

void LocalNavMeshManager::DespawnAgents() {
    // With a limit of 30 seconds at time 100, somebody last seen at 65 goes and somebody last seen
    // at 80 stays.
    double longAgo = Clock::RealTime() - config->timeToDespawnWhenNotRendered;
    for (std::size_t i = activeAgents.size(); i-- > 0;) {
        INavMeshAgent& agent = *activeAgents[i];
        if (agent.LastVisibleTime() < longAgo && !agent.IsVisible()) agent.Despawn();
    }
}

void LocalNavMeshManager::OnPlayerConnected(const Ref<Networking::IPlayer>& player) {
    // The car's obstacle is checked again once this player himself has connected; others joining
    // do not matter to it.
    if (player == Networking::myPlayer()) CheckNavmeshObstacle();
}

void LocalNavMeshManager::CheckNavmeshObstacle() {
    Handle<CompoundVehicle> vehicle = PlayersCar::Vehicle();
    if (!vehicle) return;
    Handle<NavigationObstacle> obstacle = vehicle->Get<NavigationObstacle>();
    if (!obstacle) return Log::ErrorFormat("The car '{0}' has no NavigationObstacle.", vehicle->VehicleID());
    if (vehicle->mainPoweredVehicle) obstacle->size = vehicle->mainPoweredVehicle->vehicleBounds.size;
    // The car blocks the mesh only in the mode in which it can hit people; otherwise it drives
    // through them and they need no way round it.
    obstacle->SetEnabled(config->brakkarMode);
}

} // namespace Lotmark
