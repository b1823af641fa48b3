/*
 * Publishes the choice of what is played as observable properties, which other code reads through
 * Current(). Initialize fetches each by key from the data service and hands over its first value,
 * and the loggers then watch two of them. Of the two static questions, IsMultiplayer answers from
 * these properties and IsInServerRoom from the network connection alone.
 */
#include "game/flow/states/GameplaySettings.h"

#include "engine/online/RoomClient.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/IDataService.h"
#include "framework/networking/Networking.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/performance/DevicePerformance.h"
#include "game/flow/levels/LevelGroups.h"
#include "game/flow/states/InterstitialAfterMission.h"

namespace Lotmark {

using namespace engine;
using Nembrio::Log;

DESCRIBE(GameplayType) {
    c.VALUE(SinglePlayer).VALUE(AsyncMultiplayer).VALUE(AsyncMultiplayerTournament);
}
DESCRIBE(GameplaySettings) {
    c.Base<Nembrio::CoreService>();
    // Initialize takes the default level group, the default vehicle and the device identifier from
    // these three, so they are declared as required.
    c.With(Nembrio::RequiredServices{ClassOf<LevelGroups>(), ClassOf<VehiclesInfo>(),
                                     ClassOf<Performance::DevicePerformanceNew>()});
}

void GameplaySettings::Initialize() {
    miscConfig = MiscConfigNode::Config();
    auto text = [](std::string_view key, const std::string& initial = "") {
        return Core::Data()->GetTemporaryProperty<std::string>(key, initial);
    };
    LevelGroup = text("levelGroup", LevelGroups::DefaultID());
    LevelName = text("levelName");
    SceneryName = text("sceneryName");
    VehicleType = text("vehicleType", VehiclesInfo::DefaultID());
    Difficulty = text("gameplayDifficulty", "Normal");
    GameplayType = Core::Data()->GetTemporaryProperty<Lotmark::GameplayType>("gameplayType");
    DeviceId = Core::Data()->GetProperty<std::string>("deviceId");
    // Written at each start, so a value saved by an earlier run doesn't outlast this line.
    DeviceId->SetValue(Core::GetService<Performance::DevicePerformanceNew>()->DeviceIdentifier);

    LevelGroup->ValueChanged.Add(this, [](auto&&...) { Log::Info("LevelGroup_ObjectChanged"); });
    VehicleType->ValueChanged.Add(
        this, [this](auto&&...) { Log::Info("Vehicle Type Changed To: " + VehicleType->Value()); });
}

void GameplaySettings::Deinitialize() {
    Gameplay::InterstitialAfterMission::skipAd = false; // it has no service of its own to end with
}

bool GameplaySettings::IsInServerRoom() {
    using namespace Nembrio::Networking;
    // Relies on the order of ConnectionStatus: InRoom and whatever ranks above it count. The
    // client is tested before it is asked, so without one the answer is false.
    return connectionState() >= ConnectionStatus::InRoom && Client() && !Client()->IsOffline();
}

bool GameplaySettings::IsMultiplayer() {
    // False while the service doesn't run, as the property is none then. A tournament doesn't
    // count as multiplayer here either.
    return Current().GameplayType &&
           Current().GameplayType->Value() == Lotmark::GameplayType::AsyncMultiplayer;
}

} // namespace Lotmark
