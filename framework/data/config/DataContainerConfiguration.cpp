/*
 * Describes the container settings for reflection and answers two questions about them: which
 * storage definition is in use, and which definition belongs to a property key. Both answers are
 * pointers into the configuration's own vectors, so they last only until those vectors change.
 */
#include "framework/data/config/DataContainerConfiguration.h"

namespace Nembrio::Data {

DESCRIBE(SerializationFormat) {
    c.VALUE(Binary).VALUE(Json);
}
DESCRIBE(SavingMode) {
    c.VALUE(Minimal).VALUE(Aggresive).VALUE(ManualOnly);
}

namespace Configuration {

DESCRIBE(DataContainerDefinition) {
    c.FIELD(providerTypeName).FIELD(formatterTypeName).FIELD(serializationFormat).FIELD(enableProfileSupport);
}
DESCRIBE(PropertyDefinition) {
    c.FIELD(key).FIELD(converters);
}
DESCRIBE(GeneratedPropertiesDefinition) {
    c.FIELD(propertiesDefinitions);
}
DESCRIBE(DataContainerConfiguration) {
    c.Base<engine::Described>();
    c.FIELD(key).FIELD(initializeAutomatically).FIELD(uniqueDataIdentifier);
    c.FIELD(savingMode).FIELD(enableSaveBatching).FIELD(saveBatchingDuration).FIELD(serializeOnThread);
    c.FIELD(initializeConflictingContainers);
    c.FIELD(propertiesDefinitions).FIELD(generatedPropertiesDefinitions);
    c.FIELD(dataContainerDefinitionHistory);
}

namespace {

// A linear search that returns the first entry with the key, or null if there is none.
const PropertyDefinition* Find(const std::vector<PropertyDefinition>& definitions, std::string_view key) {
    auto found = std::ranges::find(definitions, key, &PropertyDefinition::key);
    return found == definitions.end() ? nullptr : &*found;
}

} // namespace

DataContainerDefinition DataContainerDefinition::Default() {
    // Sets just the first two fields; the format and profile support keep their member defaults,
    // Binary and true.
    return {"Nembrio.Data.KestroveDataProvider", "Nembrio.Data.StringContainerToDictionaryProviderFormatter"};
}

const DataContainerDefinition* DataContainerConfiguration::CurrentDataContainerDefinition() const {
    // With a history of two definitions this gives the second. The check comes first because
    // back() on an empty vector is undefined.
    return dataContainerDefinitionHistory.empty() ? nullptr : &dataContainerDefinitionHistory.back();
}

const PropertyDefinition*
DataContainerConfiguration::FindPropertyDefinition(std::string_view propertyKey) const {
    // Definitions listed directly take precedence over generated ones. If a key stands both here
    // and in a generated group, the converters of this entry apply; among groups, the earlier one
    // wins.
    if (const PropertyDefinition* found = Find(propertiesDefinitions, propertyKey)) return found;
    for (const GeneratedPropertiesDefinition& group : generatedPropertiesDefinitions) {
        if (const PropertyDefinition* found = Find(group.propertiesDefinitions, propertyKey)) return found;
    }
    return nullptr;
}

} // namespace Configuration

} // namespace Nembrio::Data
