/*
 * Switches the shared town on and off as the room's state changes. Update compares what is wanted
 * with isShared and calls Begin or End only at a change. Begin lends the crossings the room's
 * clock and creates the managers that the configuration enables; End takes both back.
 */
#include "game/multiplayer/world/SharedTown.h"

#include "game/flow/states/GameplaySettings.h"
#include "game/multiplayer/session/MultiplayerModule.h"
#include "game/multiplayer/world/MultiplayerNavMeshManager.h"
#include "game/multiplayer/world/MultiplayerTrafficManager.h"
#include "game/world/pedestrians/NavMeshPointsContainer.h"
#include "game/world/roads/TrafficCrossing.h"

namespace Lotmark::Multiplayer {

using namespace engine;
namespace Networking = Nembrio::Networking;

// Before the game's start the room has no clock, and without the town nothing has a place.
void SharedTown::Update() {
    bool isWanted = Networking::connectionState() == Networking::ConnectionStatus::InGame &&
                    GameplaySettings::IsInServerRoom() && NavMeshPointsContainer::Instance();
    if (isWanted != isShared) isWanted ? Begin() : End();
}

void SharedTown::Begin() {
    isShared = true;
    TrafficSystem::TrafficCrossing::roomClock = &Networking::timestamp;
    if (MultiplayerModule::Config().enableTraffic) {
        traffic = Make<TrafficSystem::Multiplayer::MultiplayerTrafficManager>();
        traffic->Initialize();
    }
    if (MultiplayerModule::Config().enableNavMeshPedestrians) {
        people = Make<NavMeshPedestrians::MultiplayerNavMeshManager>();
        people->Initialize();
    }
}

void SharedTown::End() {
    // End can be called from outside too, so a call with nothing shared does nothing.
    if (!std::exchange(isShared, false)) return;
    TrafficSystem::TrafficCrossing::roomClock = nullptr;
    // Goes by what Begin made, not by the configuration. The member is already empty while
    // Deinitialize runs.
    if (traffic) std::exchange(traffic, nullptr)->Deinitialize();
    if (people) std::exchange(people, nullptr)->Deinitialize();
}

} // namespace Lotmark::Multiplayer
