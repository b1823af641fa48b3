/*
 * Starts and stops the eight parts around the start of the plug-in manager. The parts are
 * initialized first, then the ready event is awaited, and only then is the manager started, so
 * that nothing it tells on the way is missed. Both ways of becoming ready end in
 * OnPluginManagerIsReady, which raises Initialized at most once for each start.
 */
#include "pluginmanager/bridges/PluginsService.h"

#include "engine/base/Guarded.h"
#include "framework/core/services/ILoggerConfiguratorService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/ServiceDeclarations.h"
#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

using namespace engine;

DESCRIBE(PluginsService) {
    c.Base<Described, Nembrio::Plugins::IPluginsService>().Formerly("PM.CoreModule.Plugins");
    c.With(Nembrio::RequiredServices{ClassOf<Nembrio::Orvane::ITarselHostService>()});
    c.With(Nembrio::InitializeAfterServices{ClassOf<Nembrio::Logging::ILoggerConfiguratorService>()});
}

std::array<Nembrio::Plugins::IPlugin*, 8> PluginsService::Parts() {
    return {&ads, &tracking, &system, &pushNotification, &localNotification, &config, &social, &gameServices};
}

void PluginsService::StartService() {
    for (Nembrio::Plugins::IPlugin* part : Parts()) part->Initialize();
    ready = PluginManager::PluginManagerIsReadyEvent.Add([this] { OnPluginManagerIsReady(); });
    Guarded("The game has no partners", [] { PluginManager::StartPluginManager(); });
    // A manager that is ready from an earlier start need not raise its event again, so it is asked
    // as well. If the event came during the call above, isInitialized keeps Initialized from being
    // raised twice.
    if (!isInitialized && PluginManager::IsPluginManagerReady()) OnPluginManagerIsReady();
}

void PluginsService::OnPluginManagerIsReady() {
    // Ended first, so that a later ready event can't raise Initialized again.
    ready.End();
    isInitialized = true;
    Initialized.Raise();
}

void PluginsService::StopService() {
    // Needed when the service stops before the manager was ready: a late event would otherwise
    // mark a stopped service as initialized.
    ready.End();
    for (Nembrio::Plugins::IPlugin* part : Parts()) part->Deinitialize();
    isInitialized = false;
}

PM::GameState PluginsService::GameState() const {
    return PluginManager::GetGameState();
}

void PluginsService::SetGameState(PM::GameState gameState) {
    PluginManager::SetGameState(gameState);
}

} // namespace PM::CoreModule
