/*
 * Stands between callers and the parts that do the work: properties holds the records, controllers
 * the containers, and saves does the writing. Initialize reads the configuration, adds the
 * internal container first and then, knowing the profile, those of the game. Calls that save,
 * delete or set up a container check that the service is ready and answer false through the
 * callback if not. While the program quits, saves and deletions become immediate, and
 * FinishSavesNow holds the thread until they are done or time is up. Deinitialize lets saves end
 * before it takes the containers down.
 */
#include "framework/data/DataService.h"

#include "engine/base/MainThread.h"
#include "engine/scene/Application.h"
#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ILoggerConfiguratorService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/utilities/ReflectionUtility.h"

#include <chrono>
#include <thread>

namespace Nembrio::Data {

using namespace engine;
using Configuration::DataConfigNode;

DESCRIBE(DataService) {
    c.Base<AsyncCoreService, IDataService>().Formerly("Nembrio.Data.Data");
    // Initialize subscribes to the quit event of this host, so the host has to be there by then.
    c.With(RequiredServices{ClassOf<Orvane::ITarselHostService>()});
    c.With(InitializeAfterServices{ClassOf<Logging::ILoggerConfiguratorService>()});
}

namespace {

// The key getters return references, so their empty answer needs an object that outlives the call.
const std::string NoKey;
constexpr const char* ServiceName = "DataService";
constexpr const char* NodeName = "DataConfigNode";
constexpr std::chrono::seconds LongestWaitAtQuit{10};

// Once the program is ending, no frame would finish what is left for later.
bool MustHurry() {
    // Passed on as the immediate flag of saves and deletions.
    return application.IsQuitting();
}

void Reinitialize(Action done = {}) {
    // Takes the whole Core down and up again; done is told however the initialization ended.
    Core::Deinitialize([done] { Core::Initialize([done](bool) { Tell(done); }); });
}

Callback ThenReinitialize(Callback callback) {
    // The restart follows a failure too, and the answer is that of the first action, not of the
    // restart. With clearing disabled, ClearAllAndReinitialize still reinitializes and then
    // answers false.
    return [callback](bool succeeded) { Reinitialize([=] { Tell(callback, succeeded); }); };
}

} // namespace

void DataService::Initialize(std::function<void(bool)> onFinished) {
    dataConfigNode = Core::Config()->GetDeserializedPropertyTree<DataConfigNode>(DataConfigNode::ConfigKey);
    // Comes before any container is added, so that earlier names are known by the time saved data
    // is read.
    RegisterFormerTypeNames();
    // Subscribed before properties is initialized, so that no record made from then on is missed.
    subscriptions.push_back(properties.PropertyCreated.Add(
        [this](const Ref<PropertyData>& record) { PropertyCreated.Raise(record->key); }));
    subscriptions.push_back(properties.PropertyRemoved.Add({this, &DataService::OnPropertyRemoved}));
    properties.Initialize(dataConfigNode);
    profiles.Initialize(dataConfigNode->profiles);
    controllers.Initialize(dataConfigNode->GetAllDataContainers());

    Action finish = [this, onFinished] {
        // Runs after the internal container was added, or at once when there is none.
        // CurrentProfile, which AddGameContainers asks, reads from that container.
        AddGameContainers();
        saves.Initialize(InternalContainerKey());
        automaticSaves.Initialize(*dataConfigNode);
        subscriptions.push_back(
            Core::TarselHost()->ApplicationQuit.Add({this, &DataService::FinishSavesNow}));
        // True in each case: neither path hands a container's outcome on to this point.
        onFinished(true);
    };
    // The internal container comes first, because it knows the profile of the others.
    if (!dataConfigNode->internalDataContainer) return finish();
    // No profile is known yet, hence the empty identifier.
    controllers.Add(dataConfigNode->internalDataContainer, "", finish);
}

void DataService::RegisterFormerTypeNames() {
    using Utility::ReflectionUtility;
    for (const auto& [typeName, formerTypeName] : dataConfigNode->formerTypeNameDefinitions) {
        // typeName may itself be an earlier name, so a definition can build on one handled before
        // it. A type that isn't found costs a warning, and the others are still registered.
        if (const Class* type = ReflectionUtility::GetTypeIncludingFormerNames(typeName))
            ReflectionUtility::AddFormerTypeName(*type, formerTypeName);
        else
            Log::WarningFormat(
                "Data Service unable to load type '{0}' from former type name definition. Check '{1}'.",
                typeName, NodeName);
    }
}

void DataService::AddGameContainers() {
    Configuration::DataContainerConfigurations containers = dataConfigNode->GetAllDataContainers();
    // Initialize has already added the internal container.
    std::erase(containers, dataConfigNode->internalDataContainer);
    conflicts.Initialize(containers);
    // Null when no profile matches; the containers then get an empty identifier.
    Ref<IProfile> profile = CurrentProfile();
    // No callback is given, so Initialize does not wait for these; IsContainerInitializing tells
    // whether one is still on its way.
    for (const auto& container : containers)
        controllers.Add(container, profile ? profile->UniqueIdentifier() : "");
}

void DataService::Deinitialize(std::function<void()> onDone) {
    // Asked for before FinishSaves, so that these saves are among those waited for.
    if (dataConfigNode->saveAllDataOnDeinitialization) SaveAll();
    // Stopped before the wait, so that no new automatic save begins while the last ones end.
    automaticSaves.Deinitialize();
    // The containers go only in the callback, since a save still running needs its controller.
    // This object must live until then.
    saves.FinishSaves([this, onDone] {
        conflicts.Deinitialize();
        subscriptions.clear();
        for (const auto& controller : controllers.All()) controller->Deinitialize();
        dataConfigNode->ForgetDataContainers();
        onDone();
    });
}

void DataService::FinishSavesNow() {
    // Shared, because after a timeout the callback may still come when this function has returned.
    auto isDone = std::make_shared<bool>(false);
    saves.FinishSaves([isDone] { *isDone = true; });
    auto end = std::chrono::steady_clock::now() + LongestWaitAtQuit;
    while (!*isDone) {
        if (std::chrono::steady_clock::now() > end)
            return Log::Error("A save did not end before the program.");
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        // The loop blocks the thread on which posted work would run, so it runs that work itself;
        // an ending that was posted would otherwise not arrive before the time is up.
        RunPosted();
    }
}

template <class... A>
bool DataService::IsReady(const char* warningOtherwise, const A&... arguments) const {
    // Only logs; the caller must still answer its callback.
    if (!IsInitialized()) Log::WarningFormat(warningOtherwise, arguments...);
    return IsInitialized();
}

void DataService::OnPropertyRemoved(const Ref<PropertyData>& record) {
    PropertyRemoved.Raise(record->key);
    PropertyDeleted.Raise(record->key);
}

Ref<ISmartProperty> DataService::LookUp(std::string_view key, const Class& propertyType,
                                        const void* defaultValue,
                                        std::optional<std::string_view> containerKey) {
    return properties.GetProperty(key, propertyType, defaultValue, containerKey);
}

Ref<ISmartProperty> DataService::GetProperty(std::string_view key, const Class& valueType,
                                             const engine::Value& defaultValue,
                                             std::string_view containerKey) {
    return properties.GetUntypedProperty(key, valueType, defaultValue, containerKey);
}

OrderedMap<std::string, Ref<ISmartProperty>> DataService::GetProperties(std::string_view containerKey) const {
    OrderedMap<std::string, Ref<ISmartProperty>> found;
    for (const Ref<PropertyData>& record : properties.GetRecords(containerKey))
        found.Add(record->key, record->property);
    return found;
}

bool DataService::ContainsPropertyKey(std::string_view key) const {
    return properties.GetPropertyData(key) != nullptr;
}

const Class* DataService::GetPropertyType(std::string_view key) const {
    Ref<PropertyData> record = properties.GetPropertyData(key);
    // The class of the property object itself, null for an unknown key; GetPropertyValueType
    // answers for the value it holds.
    return record ? &record->property->GetClass() : nullptr;
}

const Class* DataService::GetPropertyValueType(std::string_view key) const {
    Ref<PropertyData> record = properties.GetPropertyData(key);
    return record ? &record->property->ValueClass() : nullptr;
}

bool DataService::RemoveProperty(std::string_view key) {
    // Goes to the records only, while DeleteProperty and DeleteProperties go through the
    // controllers.
    return properties.RemoveProperty(key);
}

void DataService::DeleteProperty(const std::string& key, Callback callback) {
    if (!IsReady("Cannot delete property '{0}' until '{1}' is initialized.", key, ServiceName))
        return Tell(callback, false);
    Ref<PropertyData> record = properties.GetPropertyData(key);
    if (!record) Log::WarningFormat("Unable to remove property '{0}'.Properties does not exist.", key);
    // Asks for the container the record is in now. When that one has no controller, the call fails
    // without a warning of its own.
    auto controller = record ? controllers.Find(record->CurrentDataContainerKey()) : nullptr;
    if (!controller) return Tell(callback, false);
    controller->DeleteProperties({key}, MustHurry(), std::move(callback));
}

void DataService::DeleteProperties(const std::vector<std::string>& keys, Callback callback) {
    if (!IsReady("Cannot delete properties until '{0}' is initialized.", ServiceName))
        return Tell(callback, false);
    Records records;
    // The keys are checked before anything is deleted, so one key without a record, or one that
    // records refuses, fails the whole call and leaves the properties in place.
    for (const std::string& key : keys) {
        Ref<PropertyData> record = properties.GetPropertyData(key);
        if (record && records.Add(key, record)) continue;
        Log::Warning("Unable to remove all properties. Trying to remove properties that do not exist.");
        return Tell(callback, false);
    }
    controllers.DeleteProperties(records, MustHurry(), std::move(callback));
}

void DataService::MoveProperties(const std::string& sourceContainerKey, const std::string& targetContainerKey,
                                 Callback callback) {
    // Without a target the save fails, and the properties must stay where they are saved.
    if (IsInitialized() && HasContainer(targetContainerKey))
        properties.MoveProperties(sourceContainerKey, targetContainerKey);
    // Runs in either case: when nothing was moved, this brings the warning or the failed answer.
    // Only the target is saved here, not the source.
    Save(targetContainerKey, [callback](const std::string&, bool succeeded) { Tell(callback, succeeded); });
}

const std::string& DataService::DefaultContainerKey() const {
    // Empty until Initialize has read the configuration; the other key getters do the same.
    return dataConfigNode ? dataConfigNode->defaultDataContainerKey : NoKey;
}

const std::string& DataService::DefaultLocalContainerKey() const {
    return dataConfigNode ? dataConfigNode->defaultLocalDataContainerKey : NoKey;
}

const std::string& DataService::DefaultCloudContainerKey() const {
    return dataConfigNode ? dataConfigNode->defaultCloudDataContainerKey : NoKey;
}

const std::string& DataService::InternalContainerKey() const {
    // Also empty when no internal container is configured, which CurrentProfileIdentifierProperty
    // takes as its sign to use a temporary property.
    return dataConfigNode && dataConfigNode->internalDataContainer
               ? dataConfigNode->internalDataContainer->key
               : NoKey;
}

bool DataService::HasContainer(std::string_view containerKey) const {
    // Asks the configuration, while the state getters below ask the controllers, so a configured
    // container can be known here before it has a controller.
    return dataConfigNode && dataConfigNode->FindDataContainer(containerKey);
}

bool DataService::IsContainerInitialized(std::string_view containerKey) const {
    auto controller = controllers.Find(containerKey);
    return controller && controller->IsInitialized();
}

bool DataService::IsContainerInitializing(std::string_view containerKey) const {
    auto controller = controllers.Find(containerKey);
    return controller && controller->IsInitializing();
}

bool DataService::IsContainerAvailable(std::string_view containerKey) const {
    auto controller = controllers.Find(containerKey);
    // False for an unknown container, and for one that runs on a fallback.
    return controller && !controller->IsFallbackProvider();
}

bool DataService::IsDataFormatCorrect(std::string_view containerKey) const {
    auto controller = controllers.Find(containerKey);
    // An unknown container counts as correct here, unlike in the neighbouring getters, which
    // answer false for it.
    return !controller || !controller->IsDataCorrupted();
}

bool DataService::IsUnreadableDataKept(std::string_view containerKey) const {
    auto controller = controllers.Find(containerKey);
    return controller && controller->IsUnreadableDataKept();
}

Ref<IDataProvider> DataService::GetDataProvider(std::string_view containerKey) const {
    auto controller = controllers.Find(containerKey);
    return controller ? controller->DataProvider() : nullptr;
}

bool DataService::IsResolvingConflict() const {
    return conflicts.IsResolvingConflict();
}

void DataService::InitializeDataContainer(const std::string& containerKey, Callback callback) {
    if (!IsReady("Cannot initialize data container '{0}'. Data module is not yet initialized.", containerKey))
        return Tell(callback, false);
    controllers.InitializeDataContainer(containerKey, std::move(callback));
}

void DataService::DeinitializeDataContainer(const std::string& containerKey, Callback callback) {
    if (!IsReady("Cannot deinitialize data container '{0}'. Data module is not initialized.", containerKey))
        return Tell(callback, false);
    // Has to come first, because waiting saves need the container that the next line takes down.
    saves.StartWaitingSaves(containerKey);
    controllers.DeinitializeDataContainer(containerKey, std::move(callback));
}

void DataService::CanSave(const std::string& containerKey, KeyCallback callback) {
    bool isReady = IsReady(
        "Cannot save data of data container '{0}' until all data containers are initialized", containerKey);
    auto controller = controllers.Find(containerKey);
    // A missing controller is answered with false and no warning of its own.
    if (!isReady || !controller) return Tell(callback, containerKey, false);
    // The controller answers without a key; WithKey puts it back for the caller.
    controller->CanSave(WithKey(containerKey, std::move(callback)));
}

void DataService::SaveAll(Callback callback) {
    // Immediate only while the program quits; SaveAllImmediately is so at any time. The pairs for
    // containers and properties work alike.
    RequestSaveAll(MustHurry(), std::move(callback));
}

void DataService::SaveAllImmediately(Callback callback) {
    RequestSaveAll(true, std::move(callback));
}

void DataService::Save(const std::string& containerKey, KeyCallback callback) {
    RequestSave(containerKey, MustHurry(), std::move(callback));
}

void DataService::SaveImmediately(const std::string& containerKey, KeyCallback callback) {
    RequestSave(containerKey, true, std::move(callback));
}

void DataService::SaveProperty(const std::string& key, KeyCallback callback) {
    RequestSaveProperty(key, MustHurry(), std::move(callback));
}

void DataService::SavePropertyImmediately(const std::string& key, KeyCallback callback) {
    RequestSaveProperty(key, true, std::move(callback));
}

void DataService::RequestSaveAll(bool isImmediate, Callback callback) {
    if (!IsReady("Cannot save all data until '{0}' is initialized.", ServiceName))
        return Tell(callback, false);
    saves.SaveAll(isImmediate, std::move(callback));
}

void DataService::RequestSave(const std::string& containerKey, bool isImmediate, KeyCallback callback) {
    if (!IsReady("Cannot save data container '{0}' until '{1}' is initialized.", containerKey, ServiceName))
        return Tell(callback, containerKey, false);
    saves.SaveContainer(containerKey, isImmediate, std::move(callback));
}

void DataService::RequestSaveProperty(const std::string& key, bool isImmediate, KeyCallback callback) {
    if (!IsReady("Cannot save property '{0}' until '{1}' is initialized.", key, ServiceName))
        return Tell(callback, key, false);
    saves.SaveProperty(key, isImmediate, std::move(callback));
}

// Looked up each time: a clear replaces it.
Ref<SmartProperty<std::string>> DataService::CurrentProfileIdentifierProperty() {
    // Without an internal container the choice of profile has no saved place and lives in a
    // temporary property.
    if (InternalContainerKey().empty())
        return GetTemporaryProperty<std::string>(CurrentProfileIdentifierPropertyKey);
    return GetProperty<std::string>(CurrentProfileIdentifierPropertyKey, "", InternalContainerKey());
}

Ref<IProfile> DataService::CurrentProfile() {
    Ref<SmartProperty<std::string>> identifier = CurrentProfileIdentifierProperty();
    return profiles.GetProfileByIdentifier(identifier ? identifier->Value() : "");
}

std::string DataService::CurrentProfileKey() {
    Ref<IProfile> profile = CurrentProfile();
    return profile ? profile->Key() : "";
}

std::vector<std::string> DataService::GetProfilesKeys() const {
    return profiles.GetProfilesKeys();
}

Ref<IProfile> DataService::GetProfile(std::string_view profileKey) const {
    return profiles.GetProfile(profileKey);
}

std::vector<Ref<IProfile>> DataService::GetProfiles() const {
    return profiles.GetProfiles();
}

Ref<IProfile> DataService::FindProfileOrWarn(const std::string& profileKey) const {
    Ref<IProfile> profile = profiles.GetProfile(profileKey);
    if (!profile) Log::WarningFormat("Profile does not exist '{0}'", profileKey);
    return profile;
}

void DataService::SwitchProfile(const std::string& profileKey) {
    // CurrentProfileKey is empty when there is no profile, so an empty key then counts as already
    // set.
    if (CurrentProfileKey() == profileKey)
        return Log::WarningFormat("Profile already set to '{0}'", profileKey);
    Ref<IProfile> profile = FindProfileOrWarn(profileKey);
    if (!profile) return;
    // Set and saved before the restart: Deinitialize waits for saves to end, and AddGameContainers
    // then reads the new identifier. That method is called only from Initialize, so without the
    // restart the game containers are not added anew for the new profile.
    CurrentProfileIdentifierProperty()->SetValue(profile->UniqueIdentifier());
    SaveProperty(CurrentProfileIdentifierPropertyKey);
    if (dataConfigNode->reinitializeCoreOnProfileSwitch) Reinitialize();
}

void DataService::GetProfileState(const std::string& profileKey, ProfileStateCallback callback) {
    Ref<IProfile> profile = FindProfileOrWarn(profileKey);
    // An unknown profile still gives a state that carries the asked key, so the listener can tell
    // which call failed.
    if (!profile) return Tell(callback, false, {profileKey, false});
    controllers.GetProfileState(profile, std::move(callback));
}

void DataService::GetProfileState(const std::string& profileKey, const std::string& containerKey,
                                  ProfileStateCallback callback) {
    Ref<IProfile> profile = FindProfileOrWarn(profileKey);
    if (!profile) return Tell(callback, false, {profileKey, true});
    controllers.GetProfileState(profile, containerKey, std::move(callback));
}

void DataService::GetProfilesStates(ProfileStatesCallback callback) {
    controllers.GetProfilesStates(profiles.GetProfiles(), std::move(callback));
}

void DataService::ClearProfileData(const std::string& profileKey, Callback callback) {
    Ref<IProfile> profile = FindProfileOrWarn(profileKey);
    // IsClearAllowed is asked by ClearAll and Clear, not here for a single profile.
    if (!profile) return Tell(callback, false);
    controllers.ClearProfileData(*profile, std::move(callback));
}

void DataService::ClearProfileData(const std::string& profileKey, const std::string& containerKey,
                                   Callback callback) {
    Ref<IProfile> profile = FindProfileOrWarn(profileKey);
    if (!profile) return Tell(callback, false);
    controllers.ClearProfileData(*profile, containerKey, std::move(callback));
}

bool DataService::IsClearAllowed() const {
    // Before the configuration is read, clearing is allowed.
    if (!dataConfigNode || dataConfigNode->allowClear) return true;
    Log::WarningFormat("'{0}' clearing properties is disabled in '{1}'. Check remote config to change this.",
                       ServiceName, NodeName);
    return false;
}

void DataService::ClearAll(Callback callback) {
    if (!IsClearAllowed()) return Tell(callback, false);
    controllers.ClearAll(std::move(callback));
}

void DataService::Clear(const std::string& containerKey, Callback callback) {
    if (!IsClearAllowed()) return Tell(callback, false);
    controllers.Clear(containerKey, std::move(callback));
}

void DataService::ClearAllAndReinitialize(Callback callback) {
    // ThenReinitialize goes in as the callback, so the restart waits until the clear has answered.
    ClearAll(ThenReinitialize(std::move(callback)));
}

void DataService::ClearAndReinitialize(const std::string& containerKey, Callback callback) {
    Clear(containerKey, ThenReinitialize(std::move(callback)));
}

} // namespace Nembrio::Data
