#pragma once

#include "engine/reflect/Describe.h"
#include "framework/core/config/ExternalUpdates.h"

namespace Nembrio::Data {

enum class SerializationFormat : std::int32_t {
    Binary = 0, // as Base64
    Json = 1,
};

// When a container is saved without being asked.
enum class SavingMode : std::int32_t {
    Minimal = 0,   // on pause, loss of focus and quit, and about once a minute
    Aggresive = 1, // and each property as soon as it is made or changed
    ManualOnly = 2,
};

namespace Configuration {

// Where and in which form a container is stored.
struct DataContainerDefinition {
    // The preferences, all properties in one binary text, apart for each profile.
    static DataContainerDefinition Default();

    std::string providerTypeName;
    std::string formatterTypeName;
    SerializationFormat serializationFormat = SerializationFormat::Binary;
    bool enableProfileSupport = true;
};

// A property that belongs to a container whichever one the code asks for.
struct PropertyDefinition {
    std::string key;
    std::vector<std::string> converters; // classes with ISmartPropertyConverter; only ever append
};

// Property definitions that a tool has written.
struct GeneratedPropertiesDefinition {
    std::vector<PropertyDefinition> propertiesDefinitions;
};

// A set of properties that are loaded and saved together.
class DataContainerConfiguration : public engine::Described, public IKeyedEntry {
    DESCRIBED(DataContainerConfiguration)

public:
    const DataContainerDefinition* CurrentDataContainerDefinition() const; // none without a history
    const PropertyDefinition* FindPropertyDefinition(std::string_view propertyKey) const;
    std::string EntryKey() const override { return key; }

    std::string key;
    bool initializeAutomatically = true;
    std::string uniqueDataIdentifier; // part of the storage keys: never change it
    SavingMode savingMode = SavingMode::Minimal;
    bool enableSaveBatching = false;
    float saveBatchingDuration = 0.0333f; // seconds
    bool serializeOnThread = true;
    bool initializeConflictingContainers = false;
    std::vector<PropertyDefinition> propertiesDefinitions;
    std::vector<GeneratedPropertiesDefinition> generatedPropertiesDefinitions;
    // Oldest first. The last one is in use; data found only under an earlier one move there.
    std::vector<DataContainerDefinition> dataContainerDefinitionHistory;
};

using DataContainerConfigurations = std::vector<engine::Ref<DataContainerConfiguration>>;

} // namespace Configuration

} // namespace Nembrio::Data
