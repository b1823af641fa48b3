/*
 * Describes the data settings for reflection, fills in the containers that exist without any
 * settings, and answers lookups by container key. The constructor builds the default containers;
 * GetAllDataContainers later merges the three sources into one cached list, which
 * FindDataContainer searches.
 */
#include "framework/data/config/DataConfigNode.h"

namespace Nembrio::Data::Configuration {

using namespace engine;

DESCRIBE(FormerTypeNameDefinition) {
    c.FIELD(typeName).FIELD(formerTypeName);
}
DESCRIBE(DataConfigNode) {
    c.Base<Config::ConfigNode>().Formerly("Nembrio.Data.Config.DataConfigNode");
    c.FIELD(version).FIELD(allowClear);
    c.FIELD(defaultDataContainerKey).FIELD(defaultLocalDataContainerKey).FIELD(defaultCloudDataContainerKey);
    c.FIELD(dataContainers).FIELD(generatedDataContainers).FIELD(internalDataContainer);
    c.FIELD(reinitializeCoreOnProfileSwitch).FIELD(profiles);
    c.FIELD(saveAllDataOnDeinitialization).FIELD(formerTypeNameDefinitions);
}

DataConfigNode::DataConfigNode()
    : dataContainers{Make<DataContainerConfiguration>()},
      internalDataContainer(Make<DataContainerConfiguration>()) {
    DataContainerConfiguration& local = *dataContainers.front();
    // Default member initializers run before this body, so the key is already "Local". It is a
    // copy: a later change of defaultDataContainerKey does not rename this container.
    local.key = defaultDataContainerKey;
    local.uniqueDataIdentifier = "0";
    local.dataContainerDefinitionHistory = {DataContainerDefinition::Default()};

    DataContainerDefinition entries = DataContainerDefinition::Default();
    entries.formatterTypeName = "Nembrio.Data.DictionaryContainerFormatter";
    entries.serializationFormat = SerializationFormat::Json;
    entries.enableProfileSupport = false;
    internalDataContainer->key = "Internal";
    internalDataContainer->uniqueDataIdentifier = "-1";
    internalDataContainer->savingMode = SavingMode::ManualOnly;
    internalDataContainer->serializeOnThread = false;
    internalDataContainer->dataContainerDefinitionHistory = {entries};
}

// The returned reference points into the cache, so it must not be used after ForgetDataContainers.
const DataContainerConfigurations& DataConfigNode::GetAllDataContainers() {
    if (allDataContainers) return *allDataContainers;
    DataContainerConfigurations& all = allDataContainers.emplace({internalDataContainer});
    all.insert(all.end(), dataContainers.begin(), dataContainers.end());
    all.insert(all.end(), generatedDataContainers.begin(), generatedDataContainers.end());
    // Callers dereference the entries unchecked, so empty ones go here: one internal, two listed
    // and one null generated entry give a list of three.
    std::erase(all, nullptr);
    return all;
}

// The first match wins, so with a duplicate key the internal container comes before a listed one,
// and a listed one before a generated one. A lookup also builds the cache if there is none.
Ref<DataContainerConfiguration> DataConfigNode::FindDataContainer(std::string_view key) {
    for (const Ref<DataContainerConfiguration>& container : GetAllDataContainers()) {
        if (container->key == key) return container;
    }
    return nullptr;
}

} // namespace Nembrio::Data::Configuration
