#pragma once

#include "framework/core/config/ConfigNode.h"
#include "framework/data/config/DataContainerConfiguration.h"
#include "framework/data/profiles/Profiles.h"

namespace Nembrio::Data::Configuration {

// A name under which old saves know a class.
struct FormerTypeNameDefinition {
    std::string typeName;
    std::string formerTypeName;
};

// The containers and profiles of the game. Without settings there is the container "Local" for the game and
// "Internal" for the framework.
class DataConfigNode : public Config::ConfigNode {
    DESCRIBED(DataConfigNode)

public:
    static constexpr const char* ConfigKey = "data";

    DataConfigNode();
    std::string Key() const override { return ConfigKey; }

    // The internal one, the listed ones, the generated ones. The first call fixes the list: a patch changes
    // the settings of containers, but adds none while the data service runs.
    const DataContainerConfigurations& GetAllDataContainers();
    void ForgetDataContainers() { allDataContainers.reset(); }
    engine::Ref<DataContainerConfiguration> FindDataContainer(std::string_view key);

    int version = 1;
    bool allowClear = true;
    std::string defaultDataContainerKey = "Local";
    std::string defaultLocalDataContainerKey = "Local";
    std::string defaultCloudDataContainerKey;
    DataContainerConfigurations dataContainers;
    DataContainerConfigurations generatedDataContainers;
    engine::Ref<DataContainerConfiguration> internalDataContainer;
    bool reinitializeCoreOnProfileSwitch = true;
    std::vector<engine::Ref<ProfileDefinition>> profiles;
    bool saveAllDataOnDeinitialization = false;
    std::vector<FormerTypeNameDefinition> formerTypeNameDefinitions;

private:
    std::optional<DataContainerConfigurations> allDataContainers;
};

} // namespace Nembrio::Data::Configuration
