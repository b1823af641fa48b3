#pragma once

#include "framework/plugins/testplugins/TestPluginsService.h"

namespace PM::CoreModule {

// The framework's adverts, sign-in, tracking and remote values, all by way of the plug-in manager.
class PluginsService : public Nembrio::TestPlugins::TestPluginsService {
    DESCRIBED(PluginsService)

protected:
    void Initialize() override;
};

} // namespace PM::CoreModule
