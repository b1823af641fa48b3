#pragma once

#include "framework/core/logging/LoggerOutputConfig.h"
#include "framework/core/services/ICoreService.h"

namespace Nembrio::Logging {

// The settings that the logger uses.
class ILoggerConfiguratorService : public virtual ICoreService {
public:
    virtual engine::Ref<FilteredLogger::ILoggerOutputConfig> LoggerOutputConfig() const = 0;
};

} // namespace Nembrio::Logging
