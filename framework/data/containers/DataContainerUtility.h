#pragma once

#include "framework/data/containers/DataContainer.h"

namespace Nembrio::Data {

// Builds containers. Each function logs an error and gives none when it can't.
class DataContainerUtility {
public:
    // With a new provider, as the definition says.
    static engine::Ref<DataContainer>
    CreateDataContainer(const Configuration::DataContainerDefinition& definition,
                        const std::string& dataIdentifier, const std::string& profileIdentifier);
    // Of the kind that fits the formatter, which the provider gets.
    static engine::Ref<DataContainer> CreateDataContainer(engine::Ref<IDataProvider> provider,
                                                          const std::string& formatterTypeName,
                                                          SerializationFormat format);
    // Reads the provider's data the way the configured container with this key would.
    static engine::Ref<IReadonlyDataContainer>
    CreateAndSetupDataContainer(const std::string& dataContainerKey, engine::Ref<IDataProvider> provider);

    // For reading. Stops at the first that fails.
    static void InitializeContainersSequentially(std::vector<engine::Ref<IReadonlyDataContainer>> containers,
                                                 Callback callback);
};

} // namespace Nembrio::Data
