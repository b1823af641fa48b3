#pragma once

#include "engine/base/Event.h"
#include "framework/core/logging/Severity.h"

#include <vector>

namespace Nembrio::FilteredLogger {

// A rule for the messages of one namespace, class or method.
struct CategoryConfig {
    std::string category; // "Nembrio.Data", "Nembrio.Data.DataService.Initialize"
    Severity logTypeFilter = AnySeverity;
    std::uint32_t minimumPriority = 0;
    bool readOnlyCategory = false; // for editing tools
};

// Says which messages reach which output. The logger asks when the configuration is added; a changed one is
// removed and added again.
class ILoggerOutputConfig {
public:
    virtual ~ILoggerOutputConfig() = default;
    virtual std::vector<CategoryConfig> Categories() = 0;
    virtual Severity TypeFilter() = 0;
    virtual const engine::Class* OutputProviderType() = 0; // an ILoggerOutput
    virtual bool DisableBuiltInOutput() = 0;
};

// Brings a configuration to the logger. The logger makes one of each described class that implements this.
class ILoggerOutputConfigLoader {
public:
    virtual ~ILoggerOutputConfigLoader() = default;

    engine::Event<engine::Ref<ILoggerOutputConfig>, engine::Ref<ILoggerOutputConfig>>
        LoggerOutputConfigChangedFrom; // the new one, the old one

    virtual bool AutogenerateCategories() = 0;
    virtual engine::Ref<ILoggerOutputConfig> Load() = 0; // may be none
};

} // namespace Nembrio::FilteredLogger
