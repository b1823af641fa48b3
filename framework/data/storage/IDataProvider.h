#pragma once

#include "framework/data/Callbacks.h"
#include "framework/data/storage/Formatters.h"

namespace Nembrio::Data {

class IDataProvider;

// The ways to end a conflict. Each counts for all profiles of a container.
struct ConflictChoices {
    Action useCurrent;
    Action useAlternative;
    Action resolutionFailed;
};

struct ConflictingDataProviders {
    engine::Ref<IDataProvider> current;
    engine::Ref<IDataProvider> alternative;
};
using ProviderConflicts = engine::OrderedMap<std::string, ConflictingDataProviders>; // by profile identifier

// Moves the texts of one container between its formatter and a storage. The configuration names the class.
class IDataProvider {
public:
    virtual ~IDataProvider() = default;

    virtual bool IsAvailable() const = 0; // when not, the container falls back on the preferences
    virtual bool IsInitialized() const = 0;
    virtual void Initialize(bool readOnly, Callback callback) = 0;
    virtual void Deinitialize() = 0;

    virtual void IsProfileEmpty(const std::string& profile, EmptinessCallback callback) = 0;
    virtual void DeleteProfileData(const std::string& profile, Callback callback) = 0;

    virtual void LoadAll() = 0;
    virtual void Load(const std::string& key) = 0;

    // These answer when all that the provider was given so far will outlast a crash.
    virtual void SaveAll(Callback callback) = 0;
    virtual void SaveProperties(const std::vector<std::string>& keys, Callback callback) = 0;
    virtual void DeleteAll(Callback callback) = 0;
    virtual void CanSave(Callback callback) = 0;

    // Set before the first use.
    engine::Ref<DictionaryProviderFormatter> formatter;
    std::string dataIdentifier;
    std::string profileIdentifier;                 // empty for the default profile and without profiles
    std::vector<std::string> otherDataIdentifiers; // of containers that may share the storage

    // For storages that change by themselves, such as one that several devices share.
    engine::Event<> DataUpdated;
    engine::Event<const std::string&> PropertyDataUpdated;
    engine::Event<> WillCheckDataConflict;
    engine::Event<const ProviderConflicts&, const ConflictChoices&> DataUpdateConflict; // during a check
    engine::Event<> DataConflictChecked;
    // A choice was carried out: whether the core must start anew, and the error if it failed.
    engine::Event<bool, const std::string&> DataConflictResolutionFinished;
};

// What a provider may do with the container it serves.
class IDataContainerController {
public:
    virtual ~IDataContainerController() = default;

    template <class T>
    engine::Ref<SmartProperty<T>> GetProperty(std::string_view key) {
        return engine::As<SmartProperty<T>>(GetProperty(key, engine::ClassOf<SmartProperty<T>>()));
    }
    // At once, without batching and without events.
    virtual void SaveProperty(const std::string& key, KeyCallback callback) = 0;

private:
    virtual engine::Ref<ISmartProperty> GetProperty(std::string_view key,
                                                    const engine::Class& propertyType) = 0;
};

// For a provider that has the last word when its container is loaded.
class IDataContainerControllerPropertiesLoadedCallback {
public:
    virtual ~IDataContainerControllerPropertiesLoadedCallback() = default;

    virtual void OnPropertiesLoaded(IDataContainerController& controller, Callback callback) = 0;
};

} // namespace Nembrio::Data
