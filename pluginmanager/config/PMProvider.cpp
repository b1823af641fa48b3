#include "pluginmanager/config/PMProvider.h"

#include "pluginmanager/common/Surroundings.h"

namespace PM {

std::string PMSerializer::SerializePMProviderList(const std::vector<PMProvider>&) {
    return "";
}

std::vector<PMProvider> PMSerializer::DeserializePMProviderList(std::string_view) {
    return {};
}

std::string PMSerializer::ProvidersDataFile() {
    return Surroundings::isInEditor ? "PluginManager/common/pm_editor_providers_data.csv"
                                    : "PluginManager/common/pm_android_providers_data.csv";
}

} // namespace PM
