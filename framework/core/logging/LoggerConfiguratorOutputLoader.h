#pragma once

#include "framework/core/logging/LoggerConfiguratorConfigNode.h"

namespace Nembrio::FilteredLoggerConfigurator {

// Brings the logger its settings from the configuration, and again whenever they change.
class LoggerConfiguratorOutputLoader final : public engine::Described,
                                             public FilteredLogger::ILoggerOutputConfigLoader {
    DESCRIBED(LoggerConfiguratorOutputLoader)

public:
    // The loader that the logger made; none before that.
    static engine::Handle<LoggerConfiguratorOutputLoader> InUse() { return inUse; }

    engine::Ref<FilteredLogger::ILoggerOutputConfig> Load() override;
    bool AutogenerateCategories() override;

    void Reload(); // the configuration may have been read anew
    const engine::Ref<LoggerConfiguratorConfigNode>& LoggerOutputConfig() const { return configNode; }

private:
    void OnConfigNodeUpdatedExternally();

    inline static engine::Handle<LoggerConfiguratorOutputLoader> inUse;
    engine::Ref<LoggerConfiguratorConfigNode> configNode;
    engine::Subscription updates;
};

} // namespace Nembrio::FilteredLoggerConfigurator
