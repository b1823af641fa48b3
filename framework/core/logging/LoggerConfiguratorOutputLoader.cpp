#include "framework/core/logging/LoggerConfiguratorOutputLoader.h"

#include "framework/core/config/ConfigTools.h"

namespace Nembrio::FilteredLoggerConfigurator {

using namespace engine;

DESCRIBE(LoggerConfiguratorOutputLoader) {
    c.Base<Described, FilteredLogger::ILoggerOutputConfigLoader>();
}

Ref<FilteredLogger::ILoggerOutputConfig> LoggerConfiguratorOutputLoader::Load() {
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
    Ref<LoggerConfiguratorConfigNode> previous = configNode;
    if (Load() != previous) LoggerOutputConfigChangedFrom.Raise(configNode, previous);
}

void LoggerConfiguratorOutputLoader::OnConfigNodeUpdatedExternally() {
    LoggerOutputConfigChangedFrom.Raise(configNode, configNode);
}

} // namespace Nembrio::FilteredLoggerConfigurator
