#pragma once

#include "pluginmanager/bridges/Relaying.h"

#include "framework/core/services/IPluginsService.h"

namespace PM::CoreModule {

// The plug-in manager's parameters: what its server says, else what the game was delivered with.
class Config : public Relaying<Nembrio::Plugins::IConfig> {
public:
    void Initialize() override;

    bool IsConfigDownloaded() const override;
    bool IsInReview() const override;
    std::string GetParameter(const std::string& key, const std::string& defaultValue) override;
};

} // namespace PM::CoreModule
