#include "framework/core/logging/LoggerConfiguratorService.h"

#include "framework/core/logging/LoggerConfiguratorOutputLoader.h"

namespace Nembrio::FilteredLoggerConfigurator {

using namespace engine;

DESCRIBE(LoggerConfiguratorService) {
    c.Base<CoreService, Logging::ILoggerConfiguratorService>().With(RequiredServices{});
    c.Formerly("FilteredLoggerConfigurator.LoggerConfigurator");
    c.Formerly("FilteredLoggerConfigurator.LoggerConfiguratorService");
}

void LoggerConfiguratorService::Initialize() {
    if (auto loader = LoggerConfiguratorOutputLoader::InUse()) loader->Reload();
}

Ref<FilteredLogger::ILoggerOutputConfig> LoggerConfiguratorService::LoggerOutputConfig() const {
    auto loader = LoggerConfiguratorOutputLoader::InUse();
    return loader ? loader->LoggerOutputConfig() : nullptr;
}

} // namespace Nembrio::FilteredLoggerConfigurator
