#include "game/garage/scene/GarageLoader.h"

#include "framework/core/Core.h"
#include "framework/core/services/IStateService.h"
#include "game/flow/states/GameplayCommands.h"
#include "game/multiplayer/session/MultiplayerModule.h"

namespace Lotmark::Garage {

using namespace engine;

DESCRIBE(GarageLoader) {
    c.Base<Component>();
}

// Its scene comes with a switch of states, and during that no level loads.
void GarageLoader::OnCreated() {
    if (Core::IsInitialized() && Core::States()->IsSwitchingState()) Start(StartAfterSwitch());
}

Routine GarageLoader::StartAfterSwitch() {
    co_await Until([] { return !Core::States()->IsSwitchingState(); });
    bool expectsRoom = Multiplayer::MultiplayerModule::Config().autoConnect;
    while (expectsRoom && !Nembrio::Networking::myPlayer()) co_await NextFrame();
    if (!Core::States()->IsShuttingDown()) StartGame();
}

void GarageLoader::StartGame() {
    GameplayCommands::LoadLevel0();
}

} // namespace Lotmark::Garage
