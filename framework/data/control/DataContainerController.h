/*
 * Declares the controller that stands between one container's storage and the properties, with the
 * flags that decide what it accepts at a given moment. Callers start it with Initialize, then save
 * and delete through it, and pass Deinitialize to AfterWrites so that no answer is still due when
 * the provider stops. Results come through callbacks, and the members at the end keep track of
 * those not yet given. The surroundings are held by reference and shared, so a change to them
 * reaches every controller.
 */
#pragma once

#include "framework/data/containers/DataContainer.h"
#include "framework/data/properties/Properties.h"

#include <set>

namespace Nembrio::Data {

class DataConflictController;

// Loads one container into the properties, and is the only way to save or delete in it. Data that it could
// not read are never saved over.
class DataContainerController : public engine::Described, public IDataContainerController {
    DESCRIBED(DataContainerController)

public:
    // What all controllers share; it outlives them.
    struct Surroundings {
        Properties& properties;
        DataEvents& events;
        // Is given the container to watch as soon as one is made.
        DataConflictController& conflicts;
        std::vector<std::string> dataIdentifiers = {}; // of all containers
    };

    DataContainerController(engine::Ref<Configuration::DataContainerConfiguration> configuration,
                            std::string profileIdentifier, Surroundings& surroundings);

    const std::string& Key() const { return key; }
    const Configuration::DataContainerConfiguration& Settings() const { return *configuration; }
    // Null until something has needed the container, so callers must check it.
    engine::Ref<IDataProvider> DataProvider() const {
        return dataContainer ? dataContainer->provider : nullptr;
    }
    // Not the opposite of IsInitializing: both are false before the first start, while properties
    // load and after a failed start.
    bool IsInitialized() const;
    bool IsInitializing() const { return isInitializing; }
    bool IsDataCorrupted() const { return isDataCorrupted; }
    // Speaks of the last full load: true if it met unreadable data and Report answered true for
    // them.
    bool IsUnreadableDataKept() const { return isUnreadableDataKept; }
    bool IsFallbackProvider() const { return isFallbackProvider; }

    void Initialize(Callback callback);
    // Does nothing unless initialized, and doesn't itself wait for running writes.
    void Deinitialize();

    void CanSave(Callback callback);
    void SaveAllProperties(bool isImmediate, SaveCallback callback);
    void SaveProperties(const RecordList& records, bool isImmediate, SaveCallback callback);
    void SaveProperty(const engine::Ref<PropertyData>& record, bool isImmediate, SaveCallback callback);
    void SaveProperty(const std::string& propertyKey, KeyCallback callback) override;

    void DeleteProperties(const std::vector<std::string>& keys, bool isImmediate, Callback callback);
    void DeleteAllProperties(Callback callback);
    void IsProfileEmpty(const std::string& profile, EmptinessCallback callback);
    void ClearProfileData(const std::string& profile, Callback callback);

    // Whether a save or delete has not answered yet.
    bool IsWriting() const { return runningWrites > 0; }
    // Runs the action at once if nothing is being written, otherwise after the last answer and its
    // callback.
    void AfterWrites(Action action);

private:
    using Definition = Configuration::DataContainerDefinition;
    using Eraser = std::function<void(DataContainer& container, Callback done)>;

    // Private here but open through IDataContainerController, which is how a provider sees the
    // controller in OnPropertiesLoaded.
    engine::Ref<ISmartProperty> GetProperty(std::string_view propertyKey,
                                            const engine::Class& propertyType) override;

    engine::Ref<DataContainer> CreateDataContainer(const Definition& definition) const;
    bool EnsureContainer();

    void Load(bool isProviderReady, Callback callback);
    void LoadEarlier(std::size_t definitionCount, std::function<void(engine::Ref<Records>)> callback);
    void TakeOver(const Records& earlier);
    void FinishLoad(const engine::Ref<Records>& records, bool isProviderReady, Callback callback);
    void FinishInitialization(bool succeeded, const Callback& callback);
    void SetProperties(const Records& records);
    void OnDataUpdated();
    void OnPropertyDataUpdated(const std::string& propertyKey);
    void MarkCorrupted(const std::string& message);

    std::string CheckSave() const;
    bool IsToBeSaved(const engine::Ref<PropertyData>& record) const;
    bool CanDelete() const;
    void RemoveContainerProperties();
    void EraseEverywhere(const Eraser& erase, Callback callback);
    template <class... A>
    engine::Delegate<void(A...)> CountAsWrite(engine::Delegate<void(A...)> callback);

    const engine::Ref<Configuration::DataContainerConfiguration> configuration; // patches change it in place
    const std::string key;
    const std::string profileIdentifier;
    Surroundings& surroundings;
    Properties& properties;

    engine::Ref<DataContainer> dataContainer; // none until it is needed
    // Filled only by a successful initialization; clearing the list ends the listening.
    std::vector<engine::Subscription> storageChanges;
    bool isInitializing = false;
    bool isLoadingProperties = false;
    // True while loaded records are put into the properties; saves and deletes are refused for
    // that time.
    bool isSettingProperties = false;
    bool isDataCorrupted = false; // for good
    bool isUnreadableDataKept = false;
    bool isFallbackProvider = false;

    // Holds a key once for each delete that has not answered yet.
    std::multiset<std::string> keysBeingDeleted;
    int runningWrites = 0;
    std::vector<Action> waitingForWrites;
};

} // namespace Nembrio::Data
