/*
 * Chooses and assembles data containers from type names found in the configuration. The formatter
 * decides the kind of container: the overload that takes a definition creates the provider and
 * passes it on to the one that creates the formatter, while CreateAndSetupDataContainer starts
 * from a provider the caller already has. Failures are logged and give none, which the sequential
 * initialization tolerates by leaving such entries out.
 */
#include "framework/data/containers/DataContainerUtility.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/utilities/ReflectionUtility.h"
#include "framework/data/config/DataConfigNode.h"
#include "framework/data/containers/DictionaryDataContainer.h"
#include "framework/data/containers/StringSerializedDataContainer.h"

namespace Nembrio::Data {

using namespace engine;
using Utility::ReflectionUtility;

Ref<DataContainer>
DataContainerUtility::CreateDataContainer(const Configuration::DataContainerDefinition& definition,
                                          const std::string& dataIdentifier,
                                          const std::string& profileIdentifier) {
    if (definition.formatterTypeName.empty()) {
        Log::Error(
            "Invalid formatter type. Check Data Config's Data Storing Config and Storing Config History "
            "of each provider.");
        return nullptr;
    }
    Ref<IDataProvider> provider =
        ReflectionUtility::CreateInstance<IDataProvider>(definition.providerTypeName);
    if (!provider) {
        Log::ErrorFormat("Could not load provider type '{0}'. Check configuration of Data Containers in Data "
                         "Config to fix the issue.",
                         definition.providerTypeName);
        return nullptr;
    }
    provider->dataIdentifier = dataIdentifier;
    // Without profile support the caller's profile identifier is dropped, so the provider gets the
    // same identifier whichever profile is active.
    provider->profileIdentifier = definition.enableProfileSupport ? profileIdentifier : "";
    return CreateDataContainer(provider, definition.formatterTypeName, definition.serializationFormat);
}

Ref<DataContainer> DataContainerUtility::CreateDataContainer(Ref<IDataProvider> provider,
                                                             const std::string& formatterTypeName,
                                                             SerializationFormat format) {
    // Replaces the provider's formatter, even if no container comes of it in the end.
    provider->formatter = ReflectionUtility::CreateInstance<DictionaryProviderFormatter>(formatterTypeName);
    // The order counts: a formatter that fits both kinds gets the string container.
    if (As<StringContainerToDictionaryProviderFormatter>(provider->formatter))
        return Make<StringSerializedDataContainer>(provider, format);
    if (As<DictionaryContainerFormatter>(provider->formatter))
        return Make<DictionaryDataContainer>(provider, format);
    Log::Error("Invalid formatter type.");
    return nullptr;
}

Ref<IReadonlyDataContainer>
DataContainerUtility::CreateAndSetupDataContainer(const std::string& dataContainerKey,
                                                  Ref<IDataProvider> provider) {
    using Configuration::DataConfigNode;
    auto node = Core::Config()->GetDeserializedPropertyTree<DataConfigNode>(DataConfigNode::ConfigKey);
    auto configuration = node->FindDataContainer(dataContainerKey);
    if (!configuration) {
        Log::ErrorFormat("Data Container Config with key '{0}' not found.", dataContainerKey);
        return nullptr;
    }
    Ref<DataContainer> container;
    // Only the formatter and the format are taken from the definition. Its provider type and
    // profile setting play no part, as the caller brings the provider.
    if (const auto* definition = configuration->CurrentDataContainerDefinition())
        container =
            CreateDataContainer(provider, definition->formatterTypeName, definition->serializationFormat);
    // Also covers a configuration without a current definition. When the building itself failed,
    // this follows the more precise message logged there.
    if (!container) Log::Error("Could not create data container from provided config.");
    return container;
}

void DataContainerUtility::InitializeContainersSequentially(
    std::vector<Ref<IReadonlyDataContainer>> containers, Callback callback) {
    // A container that couldn't be built is left out and doesn't count as a failure.
    std::erase(containers, nullptr);
    // Each container starts after the previous one has reported. Of three entries with one null,
    // two remain and are initialized as 0 and 1. The closure copies the list, which keeps the
    // containers alive and, unlike a move, can't disturb the size read in the same argument list.
    InTurn(
        containers.size(), [containers](std::size_t i, Callback done) { containers[i]->Initialize(done); },
        std::move(callback));
}

} // namespace Nembrio::Data
