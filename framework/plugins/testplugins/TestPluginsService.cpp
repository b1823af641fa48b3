/*
 * Starts and stops the test parts as one service and declares which other services it depends on.
 * Initialized is raised after the last part has started, so its handlers find the parts with their
 * nodes.
 */
#include "framework/plugins/testplugins/TestPluginsService.h"

#include "framework/core/logging/Log.h"
#include "framework/core/services/ILoggerConfiguratorService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/plugins/testplugins/Utils.h"

namespace Nembrio::TestPlugins {

using namespace engine;

DESCRIBE(TestPluginsService) {
    c.Base<CoreService, Plugins::IPluginsService>();
    // SystemNative subscribes to the host's pause event while starting, so the host has to exist.
    c.With(RequiredServices{ClassOf<Orvane::ITarselHostService>()});
    c.With(InitializeAfterServices{ClassOf<Logging::ILoggerConfiguratorService>()});
}

// localNotification is absent because it has no node to fetch.
std::array<Plugins::IPlugin*, 7> TestPluginsService::StartedParts() {
    return {&ads, &tracking, &system, &pushNotification, &config, &social, &gameServices};
}

void TestPluginsService::Initialize() {
    for (Plugins::IPlugin* part : StartedParts()) part->Initialize();
    Initialized.Raise();
}

void TestPluginsService::Deinitialize() {
    // Waiting actions hold plain pointers to the parts, so they are cancelled before the parts
    // stop.
    Utils::CancelAllPendingActions();
    for (Plugins::IPlugin* part : StartedParts()) part->Deinitialize();
}

void TestPluginsService::SetGameState(Plugins::GameState gameState) {
    Log::InfoFormat("Set game state to {0}", gameState);
}

} // namespace Nembrio::TestPlugins
