#include "framework/core/logging/LoggerConfiguratorConfigNode.h"

#include "framework/core/utilities/ReflectionUtility.h"

namespace Nembrio::FilteredLoggerConfigurator {

using namespace engine;

DESCRIBE(BuildFilterSettings) {
    c.FIELD(outputType).FIELD(typeFilter).FIELD(autogenerateCategories);
}

DESCRIBE(CategoryGroup) {
    c.FIELD(name).FIELD(categories);
}

DESCRIBE(LoggerConfiguratorConfigNode) {
    c.Base<Config::JsonConfigNode, FilteredLogger::ILoggerOutputConfig>();
    c.FIELD(releaseBuildFilterSettings).FIELD(devBuildFilterSettings).FIELD(editorFilterSettings);
    c.FIELD(predefinedCategories).FIELD(customCategories).FIELD(groupedCategories);
}

std::vector<FilteredLogger::CategoryConfig> LoggerConfiguratorConfigNode::Categories() {
    std::vector<FilteredLogger::CategoryConfig> all = predefinedCategories.categories;
    std::ranges::copy(customCategories, std::back_inserter(all));
    for (const CategoryGroup& group : groupedCategories)
        std::ranges::copy(group.categories, std::back_inserter(all));
    return all;
}

const Class* LoggerConfiguratorConfigNode::OutputProviderType() {
    return Utility::ReflectionUtility::GetTypeIncludingFormerNames(CurrentBuildFilterSettings().outputType);
}

} // namespace Nembrio::FilteredLoggerConfigurator
