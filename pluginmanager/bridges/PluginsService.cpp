#include "pluginmanager/bridges/PluginsService.h"

#include "engine/base/Guarded.h"
#include "framework/core/services/ILoggerConfiguratorService.h"
#include "framework/core/services/ITarselHostService.h"
#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

using namespace engine;

DESCRIBE(PluginsService) {
    c.Base<Nembrio::TestPlugins::TestPluginsService>();
    c.With(Nembrio::RequiredServices{ClassOf<Nembrio::Orvane::ITarselHostService>()});
    c.With(Nembrio::InitializeAfterServices{ClassOf<Nembrio::Logging::ILoggerConfiguratorService>()});
}

void PluginsService::Initialize() {
    Guarded("The game has no partners", [] { PluginManager::StartPluginManager(); });
    TestPluginsService::Initialize();
}

} // namespace PM::CoreModule
