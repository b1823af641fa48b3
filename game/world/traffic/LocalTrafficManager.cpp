/*
 * Decides when local car traffic runs, which routes it uses and when its cars go. A level being
 * loaded, or a change of the room's manager in the open world, leads to LevelLoaded, which turns
 * the traffic on or off. The choice of the route container sets usesLocalRouteContainer, and
 * CollectSpawnPoints reads it, so the container has to be found first. After the first spawning a
 * routine runs on and takes back cars left behind.
 */
#include "game/world/traffic/LocalTrafficManager.h"

#include "engine/scene/Scene.h"
#include "game/common/GameplayEvents.h"
#include "game/common/Moment.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/world/roads/TrafficRouteContainer.h"

namespace TrafficSystem {

using namespace engine;

using Lotmark::GameplayEvents;
using Lotmark::LevelsConfigHelper;
using Nembrio::Log;

DESCRIBE(LocalTrafficManager) {
    c.Base<CarTrafficManager>();
}

bool LocalTrafficManager::Initialize() {
    instance = this;
    return CarTrafficManager::Initialize();
}

// The instance is cleared only if it is still this manager, so that one which registered in the
// meantime stays known.
void LocalTrafficManager::Deinitialize() {
    CarTrafficManager::Deinitialize();
    if (instance.Get() == this) instance = nullptr;
}

void LocalTrafficManager::InitializeGamestateHandlers() {
    subscriptions.push_back(GameplayEvents::LevelLoaded.Add({this, &LocalTrafficManager::LevelLoaded}));
    subscriptions.push_back(GameplayEvents::LevelUnloaded.Add({this, &LocalTrafficManager::Deactivate}));
    subscriptions.push_back(RoomManagerChanged.Add({this, &LocalTrafficManager::HandleRoomManagerChanged}));
}

void LocalTrafficManager::LevelLoaded() {
    Log::InfoFormat("<color=cyan> {0}:  LevelLoaded  </color>", GetClass().ShortName());
    // In the open world a lesson gets local traffic only while no room manager is set. Elsewhere
    // the mission decides, and there one must be loaded, for it is read without a check.
    bool isWanted = Lotmark::Moment::isOpenWorld ? Lotmark::Moment::IsLesson() && !RoomManager()
                                                 : LevelsConfigHelper::LoadedMission()->localTrafficEnabled;
    isWanted ? Activate() : Deactivate();
}

void LocalTrafficManager::HandleRoomManagerChanged() {
    if (Lotmark::Moment::isOpenWorld && PlayersVehicle()) LevelLoaded();
}

void LocalTrafficManager::FindTrafficRouteContainer() {
    std::vector<Handle<TrafficRouteContainer>> containers = scenes.FindAll<TrafficRouteContainer>();
    Log::InfoFormat("<color=cyan> {0}:  FindTrafficRouteContainer</color>", GetClass().ShortName());
    // Exactly one container counts as shared and is taken whatever its scene. With two or more,
    // only the one whose scene bears the mission's identifier will do; with none, the flag is true
    // and routeContainer ends up null.
    usesLocalRouteContainer = containers.size() != 1;
    Log::InfoFormat("<color=cyan> {0}:  FindTrafficRouteContainer  usesLocalRouteContainer {1}</color>",
                    GetClass().ShortName(), usesLocalRouteContainer ? "TRUE" : "FALSE");
    const Ref<Lotmark::LotmarkMission>& mission = LevelsConfigHelper::LoadedMission();
    auto found = std::ranges::find_if(containers, [&](const Handle<TrafficRouteContainer>& container) {
        return !usesLocalRouteContainer || (mission && container->Scene().Name() == mission->Identifier());
    });
    routeContainer = found == containers.end() ? nullptr : *found;
}

void LocalTrafficManager::CollectSpawnPoints() {
    // Points are taken over only if both managers use the very same container; otherwise the base
    // class gathers them from this manager's own routes.
    bool sharesPoints =
        !usesLocalRouteContainer && RoomManager() && RoomManager()->routeContainer == routeContainer;
    if (!sharesPoints) return CarTrafficManager::CollectSpawnPoints();
    spawnPoints = RoomManager()->SpawnPoints();
}

void LocalTrafficManager::SpawnTrafficBehaviours() {
    CarTrafficManager::SpawnTrafficBehaviours();
    RunAndRegisterRoutine(HandleDespawnOnOptionalPoints());
}

// Seen or not.
Routine LocalTrafficManager::HandleDespawnOnOptionalPoints() {
    const Entities& cars = ActiveTrafficBehaviours();
    while (true) {
        co_await Seconds(0.1);
        // The list may shrink while the routine waits for the next frame, hence the second test of
        // i, which ends the pass instead of reading past the end. A pass takes back one car at
        // most, then comes the pause of 0.1 seconds.
        for (std::size_t i = cars.size(); i-- > 0 && i < cars.size();) {
            if (cars[i] && HasDrivenOff(*cars[i])) {
                DisableEntity(*cars[i]);
                break;
            }
            if (IsFramesLastCheck(i)) co_await NextFrame();
        }
    }
}

} // namespace TrafficSystem
