#include "framework/core/logging/LoggerConfiguratorOutputLoader.h"

#include "framework/core/config/ConfigTools.h"

namespace Nembrio::FilteredLoggerConfigurator {

DESCRIBE(LoggerConfiguratorOutputLoader) {
    c.Base<engine::Described, FilteredLogger::ILoggerOutputConfigLoader>();
}

engine::Ref<FilteredLogger::ILoggerOutputConfig> LoggerConfiguratorOutputLoader::Load() {
    inUse = this;
    configNode = Config::ConfigTools::LoadConfig()->GetConfigNode<LoggerConfiguratorConfigNode>();
    updates = configNode->UpdatedExternally.Add(
        {this, &LoggerConfiguratorOutputLoader::OnConfigNodeUpdatedExternally});
    return configNode;
}

bool LoggerConfiguratorOutputLoader::AutogenerateCategories() {
    return configNode && configNode->CurrentBuildFilterSettings().autogenerateCategories;
}

void LoggerConfiguratorOutputLoader::Reload() {
    engine::Ref<LoggerConfiguratorConfigNode> previous = configNode;
    if (Load() != previous) LoggerOutputConfigChangedFrom.Raise(configNode, previous);
}

void LoggerConfiguratorOutputLoader::OnConfigNodeUpdatedExternally() {
    LoggerOutputConfigChangedFrom.Raise(configNode, configNode);
}

} // namespace Nembrio::FilteredLoggerConfigurator
