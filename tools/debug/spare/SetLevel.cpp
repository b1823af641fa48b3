/*
 * On creation, writes the chosen level and car into the shared settings, lifts the requirements of
 * missions and then either keeps multiplayer from connecting by itself or logs players who
 * connect.
 */
#include "tools/debug/spare/SetLevel.h"

#include "engine/base/Log.h"
#include "framework/networking/Networking.h"
#include "game/flow/states/GameplaySettings.h"
#include "game/garage/scene/GarageModule.h"
#include "game/missions/model/LotmarkMission.h"
#include "game/multiplayer/session/MultiplayerModule.h"

namespace Lotmark {

using namespace engine;

DESCRIBE(SetLevel) {
    c.Base<Component>().FIELD(levelName).FIELD(carID).FIELD(disableMultiplayer);
}

void SetLevel::OnCreated() {
    GameplaySettings::Current().LevelName->SetValue(levelName);
    Garage::GarageModule::Config()->SetLastSelectedVehicle(carID);
    LotmarkMission::overrideRequirements = true;
    if (disableMultiplayer) { // also after this scene has gone
        Multiplayer::MultiplayerModule::Current().DisableAutoConnecting = [] { return true; };
        // With multiplayer off, the handler below is not added.
        return;
    }
    Nembrio::Networking::PlayerConnectedEvent.Add(
        this, [](const auto&) { LogInfo("<color>Player connected</color>"); });
}

} // namespace Lotmark
