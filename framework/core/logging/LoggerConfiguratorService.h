#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/core/services/ILoggerConfiguratorService.h"

namespace Nembrio::FilteredLoggerConfigurator {

// The first service: lets the logger follow the configuration of this start.
class LoggerConfiguratorService final : public CoreService, public Logging::ILoggerConfiguratorService {
    DESCRIBED(LoggerConfiguratorService)

public:
    engine::Ref<FilteredLogger::ILoggerOutputConfig> LoggerOutputConfig() const override;

protected:
    void Initialize() override;
    void Deinitialize() override {}
};

} // namespace Nembrio::FilteredLoggerConfigurator
