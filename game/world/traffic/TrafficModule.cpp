/*
 * Asks for the car and pedestrian managers each time a GameplayState is entered, and drops them
 * when the service ends.
 */
#include "game/world/traffic/TrafficModule.h"

#include "game/flow/states/GameplayState.h"
#include "game/world/pedestrians/lanes/PedestrianManager.h"
#include "game/world/traffic/LocalTrafficManager.h"
#include "game/world/traffic/TrafficManager.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(TrafficModule) {
    c.Base<Nembrio::CoreService>();
}

void TrafficModule::Initialize() {
    entering = Lotmark::GameplayState::Entered.Add([](Handle<Lotmark::GameplayState>) {
        TrafficManager::Instance();
        PedestrianManager::Instance();
    });
}

void TrafficModule::Deinitialize() {
    // The subscription ends first, so that no later entry into gameplay can bring back the
    // managers dropped below.
    entering.End();
    TrafficManager::DropInstance();
    PedestrianManager::DropInstance();
    if (Handle<LocalTrafficManager> local = LocalTrafficManager::Instance()) local->Deinitialize();
}

} // namespace TrafficSystem
