#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/core/logging/LoggerOutputConfig.h"

namespace Nembrio::FilteredLoggerConfigurator {

// What is logged in one kind of build, and where to.
struct BuildFilterSettings {
    std::string outputType = "Nembrio.FilteredLogger.Output.OrvaneOutput";
    Severity typeFilter = AnySeverity;
    bool autogenerateCategories = true;
};

struct CategoryGroup {
    std::string name = "New Group";
    std::vector<FilteredLogger::CategoryConfig> categories = {};
};

// The settings of the log. Once loaded they take the place of its built-in output.
class LoggerConfiguratorConfigNode : public Config::JsonConfigNode,
                                     public FilteredLogger::ILoggerOutputConfig {
    DESCRIBED(LoggerConfiguratorConfigNode)

public:
    BuildFilterSettings releaseBuildFilterSettings = {.typeFilter = Severity::Warning | Severity::Error};
    BuildFilterSettings devBuildFilterSettings; // this and the next are carried along, never used
    BuildFilterSettings editorFilterSettings;
    CategoryGroup predefinedCategories = {.name = "Predefined Categories"};
    std::vector<FilteredLogger::CategoryConfig> customCategories;
    std::vector<CategoryGroup> groupedCategories;

    const BuildFilterSettings& CurrentBuildFilterSettings() const { return releaseBuildFilterSettings; }

    std::vector<FilteredLogger::CategoryConfig> Categories() override;
    Severity TypeFilter() override { return CurrentBuildFilterSettings().typeFilter; }
    const engine::Class* OutputProviderType() override;
    bool DisableBuiltInOutput() override { return true; }
};

} // namespace Nembrio::FilteredLoggerConfigurator
