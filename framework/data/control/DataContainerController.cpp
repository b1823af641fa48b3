/*
 * Moves the records of one container between its storage and the shared properties. Initialize
 * makes the container if needed, starts its provider, loads the records, turns to earlier
 * definitions when there are none, sets the properties and only then listens for changes in
 * storage. Saves pass CheckSave, which refuses them until that path is done, while properties are
 * being set and after corruption; deletes need only a container and no setting in progress. Writes
 * are counted from request to answer, and AfterWrites holds back work that must not overlap them.
 */
#include "framework/data/control/DataContainerController.h"

#include "framework/core/logging/Log.h"
#include "framework/data/conflicts/DataConflictController.h"
#include "framework/data/containers/DataContainerUtility.h"

namespace Nembrio::Data {

using namespace engine;

DESCRIBE(DataContainerController) {
    c.Base<Described>();
}

namespace {

// Empty records count as nothing found, so a container that is merely new still gets its earlier
// definitions searched.
bool HasAny(const Ref<Records>& records) {
    return records && !records->Empty();
}

std::string ListValues(const std::string& containerKey, const Records& records) {
    std::string text = Format("SetProperties in container '{0}':", containerKey);
    for (const auto& [key, record] : records)
        text += Format("\n'{0}' : '{1}'", key, record->property->ToString());
    return text;
}

} // namespace

DataContainerController::DataContainerController(Ref<Configuration::DataContainerConfiguration> configuration,
                                                 std::string profileIdentifier, Surroundings& surroundings)
    : configuration(configuration), key(configuration->key), profileIdentifier(std::move(profileIdentifier)),
      surroundings(surroundings), properties(surroundings.properties) {}

bool DataContainerController::IsInitialized() const {
    return dataContainer && !isDataCorrupted && !isLoadingProperties && dataContainer->IsInitialized();
}

// The write ends only after its callback, so that there is no gap before one that the callback starts.
template <class... A>
Delegate<void(A...)> DataContainerController::CountAsWrite(Delegate<void(A...)> callback) {
    // Counted as soon as the callback is wrapped, so the result must go to a call that answers
    // exactly once. Without an answer, the actions in waitingForWrites would never run.
    ++runningWrites;
    return {this, [this, callback](A... arguments) {
                Tell(callback, arguments...);
                if (--runningWrites > 0) return;
                // The list is emptied before its actions run, and each passes AfterWrites again.
                // If the first of two starts a save that doesn't answer at once, the second goes
                // back into the list and waits for it.
                for (const Action& action : std::exchange(waitingForWrites, {})) AfterWrites(action);
            }};
}

void DataContainerController::AfterWrites(Action action) {
    if (!IsWriting()) return Tell(action);
    waitingForWrites.push_back(std::move(action));
}

Ref<DataContainer> DataContainerController::CreateDataContainer(const Definition& definition) const {
    const std::string& identifier = configuration->uniqueDataIdentifier;
    Ref<DataContainer> container =
        DataContainerUtility::CreateDataContainer(definition, identifier, profileIdentifier);
    if (!container) return nullptr;
    container->provider->otherDataIdentifiers = surroundings.dataIdentifiers;
    // The shared list names all containers, so this one's own identifier has to come out.
    std::erase(container->provider->otherDataIdentifiers, identifier);
    return container;
}

// Makes the container on first need, so that deletes and profile questions work without
// Initialize. If the provider is unavailable, the default definition takes its place and
// isFallbackProvider tells of it. False means that there is no container to work with.
bool DataContainerController::EnsureContainer() {
    if (dataContainer) return true;
    const Definition* definition = configuration->CurrentDataContainerDefinition();
    if (!definition) {
        Log::ErrorFormat("Data container '{0}' has no storage definition.", key);
        return false;
    }
    dataContainer = CreateDataContainer(*definition);
    if (dataContainer && !dataContainer->provider->IsAvailable()) {
        dataContainer = CreateDataContainer(Definition::Default());
        isFallbackProvider = true;
        Log::ErrorFormat(
            "Data provider '{0}' is unavailable. Data dataContainerKey '{1}' will use default data "
            "dataContainerKey",
            definition->providerTypeName, key);
    }
    if (!dataContainer) return false;
    dataContainer->serializeOnThread = configuration->serializeOnThread;
    // Reached once for a container, since later calls return at the top.
    surroundings.conflicts.Watch(key, dataContainer);
    return true;
}

void DataContainerController::Initialize(Callback callback) {
    // A call during a start or after a successful one answers false and changes nothing. After a
    // failed start it can be tried again.
    if (isInitializing || isLoadingProperties || IsInitialized()) return Tell(callback, false);
    Log::InfoFormat("Initialize Data Container Controller for Data Container '{0}'", key);
    if (!EnsureContainer()) return FinishInitialization(false, callback);
    // Set before the call, because the callback clears it: a provider that answers at once would
    // otherwise leave it true.
    isInitializing = true;
    dataContainer->provider->Initialize(false, {this, [this, callback](bool isProviderReady) {
                                                    isInitializing = false;
                                                    Load(isProviderReady, callback);
                                                }});
}

void DataContainerController::Deinitialize() {
    if (isInitializing || !IsInitialized()) return;
    // Listening ends first, so that nothing the provider announces while it stops is taken for new
    // data.
    storageChanges.clear();
    dataContainer->provider->Deinitialize();
}

// Loads even if the provider failed to start. The properties then get what could be read, but
// FinishLoad still reports a failure.
void DataContainerController::Load(bool isProviderReady, Callback callback) {
    isLoadingProperties = true;
    DataContainer::Loaded loaded = dataContainer->LoadAll();
    // Before anything is written over it.
    isUnreadableDataKept = !loaded.unreadable.empty() && dataContainer->Report(loaded.unreadable);
    if (HasAny(loaded.records)) return FinishLoad(loaded.records, isProviderReady, callback);

    // The last definition counts as the current one, which has just been read. With three in the
    // history, LoadEarlier gets 2 and tries index 1, then 0. The test for zero keeps an empty
    // history from wrapping around.
    std::size_t definitionCount = configuration->dataContainerDefinitionHistory.size();
    LoadEarlier(definitionCount > 0 ? definitionCount - 1 : 0, [=, this](Ref<Records> earlier) {
        // A provider that failed to start may hold data that it didn't show.
        if (earlier && isProviderReady) TakeOver(*earlier);
        FinishLoad(earlier ? earlier : loaded.records, isProviderReady, callback);
    });
}

// Gives the records of the newest among the first definitions that has any.
void DataContainerController::LoadEarlier(std::size_t definitionCount,
                                          std::function<void(Ref<Records>)> callback) {
    if (definitionCount == 0) return callback(nullptr);
    std::size_t index = definitionCount - 1;
    Ref<DataContainer> earlier = CreateDataContainer(configuration->dataContainerDefinitionHistory.at(index));
    if (!earlier) return LoadEarlier(index, callback);
    // The callback holds the container and so keeps it alive until its provider has answered. A
    // failed start, null records and empty records all lead on to the next older definition.
    earlier->Initialize({this, [=, this](bool isReady) {
                             Ref<Records> records = isReady ? earlier->LoadAll().records : nullptr;
                             if (HasAny(records)) return callback(records);
                             LoadEarlier(index, callback);
                         }});
}

// Goes straight to the container, since the saving methods refuse while properties are loading.
// Nobody is told of a failure, but the earlier place is not cleared here: if nothing was stored,
// the next start finds the records there again.
void DataContainerController::TakeOver(const Records& earlier) {
    RecordList records;
    for (const auto& [propertyKey, record] : earlier) {
        // Containers save a record under its own key, so it must match the key under which it was
        // found.
        record->key = propertyKey;
        records.push_back(record);
    }
    dataContainer->SaveAll(records, true, CountAsWrite(SaveCallback()));
}

void DataContainerController::FinishLoad(const Ref<Records>& records, bool isProviderReady,
                                         Callback callback) {
    // Empty records are a valid start; only null means that the data could not be read.
    if (records)
        SetProperties(*records);
    else
        MarkCorrupted(
            Format("Unable to load data from container '{0}'. Marking container as corrupted.", key));
    // Cleared after the properties are set but before the provider has its last word below, so
    // that it can already save through this controller.
    isLoadingProperties = false;
    if (!records || !isProviderReady) return FinishInitialization(false, callback);

    auto lastWord = As<IDataContainerControllerPropertiesLoadedCallback>(dataContainer->provider);
    if (!lastWord) return FinishInitialization(true, callback);
    // The provider can still turn the start down. It is then stopped again, though the properties
    // keep the values they were given.
    lastWord->OnPropertiesLoaded(*this, {this, [this, callback](bool succeeded) {
                                             if (!succeeded) Deinitialize();
                                             FinishInitialization(succeeded, callback);
                                         }});
}

void DataContainerController::FinishInitialization(bool succeeded, const Callback& callback) {
    // Dropped first, so that a repeated initialization doesn't subscribe twice and load each
    // change twice.
    storageChanges.clear();
    if (succeeded) {
        IDataProvider& provider = *dataContainer->provider;
        storageChanges.push_back(provider.DataUpdated.Add({this, &DataContainerController::OnDataUpdated}));
        storageChanges.push_back(
            provider.PropertyDataUpdated.Add({this, &DataContainerController::OnPropertyDataUpdated}));
    }
    Log::InfoFormat("Data container controller '{0}' initialization {1}", key,
                    succeeded ? "succeeded" : "failed");
    DataEvents& events = surroundings.events;
    (succeeded ? events.ContainerInitializationSucceeded : events.ContainerInitializationFailed).Raise(key);
    Tell(callback, succeeded);
}

void DataContainerController::SetProperties(const Records& records) {
    Log::Info([&] { return ListValues(key, records); });
    // Setting a property can lead to requests to save or delete. They are refused meanwhile,
    // because the container's properties are only partly set.
    isSettingProperties = true;
    for (const auto& [propertyKey, record] : records) properties.SetPropertyData(propertyKey, record, key);
    isSettingProperties = false;
}

// Unlike Load, this takes empty records as they are and doesn't search the earlier definitions.
void DataContainerController::OnDataUpdated() {
    DataContainer::Loaded loaded = dataContainer->LoadAll();
    isUnreadableDataKept = !loaded.unreadable.empty() && dataContainer->Report(loaded.unreadable);
    if (loaded.records) return SetProperties(*loaded.records);
    MarkCorrupted(Format(
        "Unable to load data from container '{0}' on data update. Marking container as corrupted.", key));
}

void DataContainerController::OnPropertyDataUpdated(const std::string& propertyKey) {
    Ref<PropertyData> record = dataContainer->Load(propertyKey);
    // One announced key without a record is enough to stop saving for the whole container.
    if (!record)
        return MarkCorrupted(Format(
            "Unable to load data of property '{0}' from container '{1}'. Marking container as corrupted.",
            propertyKey, key));
    Log::InfoFormat("Set Property data '{0}' in Data Container '{1}'", propertyKey, key);
    properties.SetPropertyData(propertyKey, record, key);
}

void DataContainerController::MarkCorrupted(const std::string& message) {
    isDataCorrupted = true;
    Log::Error(message);
    surroundings.events.DataFormatError.Raise(key);
}

Ref<ISmartProperty> DataContainerController::GetProperty(std::string_view propertyKey,
                                                         const Class& propertyType) {
    return properties.GetProperty(propertyKey, propertyType, nullptr, key);
}

// Logs and gives the reason why nothing can be saved now; empty when there is none.
std::string DataContainerController::CheckSave() const {
    if (IsInitialized() && !isSettingProperties) return "";
    std::string refusal =
        Format("Trying to save properties of data container '{0}'. Saving is not possible ", key);
    // Asked before initialization, because corruption makes IsInitialized false too and would be
    // reported as a missing start.
    if (isDataCorrupted) {
        refusal += "after data has been corrupted.";
        Log::Error(refusal);
        return refusal;
    }
    if (IsInitialized())
        refusal += "while properties are being set up.";
    else
        refusal = Format("Trying to save data container '{0}' before it is initialized.", key);
    Log::Warning(refusal);
    return refusal;
}

// A request may have waited while its property was deleted; it must not bring that back.
bool DataContainerController::IsToBeSaved(const Ref<PropertyData>& record) const {
    // Compares the record itself, not only its key: a property made anew under the same key has
    // another record, and a request for the old one must not be saved in its place.
    return properties.GetPropertyData(record->key) == record && !keysBeingDeleted.contains(record->key);
}

void DataContainerController::CanSave(Callback callback) {
    if (!CheckSave().empty()) return Tell(callback, false);
    // The question counts as a write too, so that a deinitialization waiting in AfterWrites
    // doesn't stop the provider before it has answered.
    dataContainer->provider->CanSave(CountAsWrite(std::move(callback)));
}

void DataContainerController::SaveAllProperties(bool isImmediate, SaveCallback callback) {
    Log::InfoFormat("Saving data container '{0}'", key);
    if (std::string refusal = CheckSave(); !refusal.empty()) return Tell(callback, false, refusal);
    RecordList records = properties.GetRecords(key);
    // Properties stay until their delete has succeeded, so a full save in between would write them
    // again.
    std::erase_if(records,
                  [&](const Ref<PropertyData>& record) { return keysBeingDeleted.contains(record->key); });
    dataContainer->SaveAll(records, isImmediate, CountAsWrite(std::move(callback)));
}

void DataContainerController::SaveProperties(const RecordList& records, bool isImmediate,
                                             SaveCallback callback) {
    if (std::string refusal = CheckSave(); !refusal.empty()) return Tell(callback, false, refusal);
    RecordList wanted = records;
    // Records that are no longer wanted are left out without a word, and the answer speaks for the
    // rest.
    std::erase_if(wanted, [&](const Ref<PropertyData>& record) { return !IsToBeSaved(record); });
    dataContainer->SaveProperties(wanted, isImmediate, CountAsWrite(std::move(callback)));
}

void DataContainerController::SaveProperty(const Ref<PropertyData>& record, bool isImmediate,
                                           SaveCallback callback) {
    Log::InfoFormat("Saving property '{0}' in data container '{1}'", record->key, key);
    if (std::string refusal = CheckSave(); !refusal.empty()) return Tell(callback, false, refusal);
    // With a single record there is nothing left to save, so this answers false, with an empty
    // text instead of a reason.
    if (!IsToBeSaved(record)) return Tell(callback, false, "");
    dataContainer->SaveProperty(record, isImmediate, CountAsWrite(std::move(callback)));
}

void DataContainerController::SaveProperty(const std::string& propertyKey, KeyCallback callback) {
    Ref<PropertyData> record = properties.GetPropertyData(propertyKey);
    if (!record) return Tell(callback, propertyKey, false);
    SaveProperty(record, true, [=](bool succeeded, const std::string& error) {
        if (!succeeded) Log::ErrorFormat("Failed to save property. Error: {0}", error);
        Tell(callback, propertyKey, succeeded);
    });
}

// Neither initialization nor corruption matters here, so a corrupted container can still be
// emptied.
bool DataContainerController::CanDelete() const {
    if (isSettingProperties)
        Log::Warning("Deleting properties is not possible while properties are being set up.");
    return !isSettingProperties;
}

void DataContainerController::DeleteProperties(const std::vector<std::string>& keys, bool isImmediate,
                                               Callback callback) {
    if (isSettingProperties && keys.size() == 1) {
        Log::WarningFormat("Deleting property '{0}' is not possible while properties are being set up.",
                           keys[0]);
        return Tell(callback, false);
    }
    if (!CanDelete() || !EnsureContainer()) return Tell(callback, false);
    // Marked before the write starts, so that saves asked for until the answer leave these keys
    // out.
    keysBeingDeleted.insert(keys.begin(), keys.end());
    Callback deleted = [=, this](bool succeeded) {
        for (const std::string& propertyKey : keys) {
            // Takes away one mark only. If two deletes of the same key are running, the first
            // answer leaves the other's mark in place; erasing by key would remove both and let a
            // save through too early.
            keysBeingDeleted.erase(keysBeingDeleted.find(propertyKey));
            // After a failure the property stays and, with its mark gone, can be saved again.
            if (succeeded) properties.RemoveProperty(propertyKey);
        }
        Tell(callback, succeeded);
    };
    dataContainer->DeleteProperties(keys, isImmediate, CountAsWrite(deleted));
}

void DataContainerController::DeleteAllProperties(Callback callback) {
    if (!CanDelete() || !EnsureContainer()) return Tell(callback, false);
    // The reverse of DeleteProperties: the properties go first, whatever the storage answers
    // later.
    RemoveContainerProperties();
    // Also those that listeners have just made again. What is made after this call stays.
    RemoveContainerProperties();
    EraseEverywhere([](DataContainer& container, Callback done) { container.DeleteAll(done); }, callback);
}

void DataContainerController::RemoveContainerProperties() {
    for (const Ref<PropertyData>& record : properties.GetRecords(key)) {
        Log::InfoFormat("Remove property '{0}' of container '{1}'.", record->key, key);
        properties.RemoveProperty(record->key);
    }
}

void DataContainerController::IsProfileEmpty(const std::string& profile, EmptinessCallback callback) {
    const Definition* definition = configuration->CurrentDataContainerDefinition();
    // Without profile support nothing here belongs to a profile, so the answer is a successful
    // "empty" without asking the provider.
    if (definition && !definition->enableProfileSupport) {
        Log::InfoFormat("Is Profile Empty Profile support disabled for container '{0}'.", key);
        return Tell(callback, true, true);
    }
    if (!EnsureContainer()) return Tell(callback, false, true);
    dataContainer->provider->IsProfileEmpty(profile, std::move(callback));
}

void DataContainerController::ClearProfileData(const std::string& profile, Callback callback) {
    if (!EnsureContainer()) return Tell(callback, false);
    EraseEverywhere(
        [profile](DataContainer& container, Callback done) { container.ClearProfileData(profile, done); },
        callback);
}

// What stays under an earlier definition would fill the container again at the next start.
void DataContainerController::EraseEverywhere(const Eraser& erase, Callback callback) {
    const std::vector<Definition>& history = configuration->dataContainerDefinitionHistory;
    std::vector<Ref<DataContainer>> containers = {dataContainer};
    // Leaves out the last definition, which dataContainer already stands for. Adding on the left,
    // instead of subtracting on the right, keeps an empty history from wrapping around.
    for (std::size_t i = 0; i + 1 < history.size(); ++i) {
        // The place from before there were profiles is now that of the default profile.
        bool belongsToDefaultProfile = !history[i].enableProfileSupport &&
                                       history[i].providerTypeName == history.back().providerTypeName &&
                                       !dataContainer->provider->profileIdentifier.empty();
        // Suppose history[0] has no profiles but the same provider type as the last definition.
        // For a controller with a profile identifier it is passed over, as erasing there would
        // take the default profile's data.
        Ref<DataContainer> earlier = belongsToDefaultProfile ? nullptr : CreateDataContainer(history[i]);
        if (earlier && earlier->provider->IsAvailable()) containers.push_back(earlier);
    }
    // Captures by reference, so it may only be called before this method returns. The callbacks
    // inside copy what they need, because a provider can answer later.
    auto eraseOne = [&](std::size_t i, Callback done) {
        if (i == 0) return erase(*dataContainer, done);
        containers[i]->provider->Initialize(false, [earlier = containers[i], erase, done](bool isReady) {
            if (!isReady) return done(false);
            erase(*earlier, [earlier, done](bool succeeded) { done(succeeded); }); // keeps it until then
        });
    };
    // All places together are one write, which ends with their joint answer.
    AllAtOnce(containers.size(), eraseOne, CountAsWrite(std::move(callback)));
}

} // namespace Nembrio::Data
