#include "framework/data/DataService.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/services/ILoggerConfiguratorService.h"
#include "framework/core/services/ITarselHostService.h"

namespace Nembrio::Data {

using Configuration::DataConfigNode;
using engine::Ref;

DESCRIBE(DataService) {
    c.Base<AsyncCoreService, IDataService>().Formerly("Nembrio.Data.Data");
    c.With(RequiredServices{engine::ClassOf<Orvane::ITarselHostService>()});
    c.With(InitializeAfterServices{engine::ClassOf<Logging::ILoggerConfiguratorService>()});
}

namespace {

const std::string NoKey;

} // namespace

void DataService::Initialize(std::function<void(bool)> onFinished) {
    dataConfigNode = Core::Config()->GetDeserializedPropertyTree<DataConfigNode>(DataConfigNode::ConfigKey);
    properties.PropertyCreated.Add(this, &DataService::OnPropertyCreated);
    properties.PropertyRemoved.Add(this, &DataService::OnPropertyRemoved);
    properties.Initialize(dataConfigNode);
    profiles.Initialize(dataConfigNode->profiles);
    onFinished(true);
}

void DataService::Deinitialize(std::function<void()> onDone) {
    properties.PropertyCreated.Remove(this, &DataService::OnPropertyCreated);
    properties.PropertyRemoved.Remove(this, &DataService::OnPropertyRemoved);
    dataConfigNode->ForgetDataContainers();
    onDone();
}

void DataService::OnPropertyCreated(const Ref<PropertyData>& record) {
    PropertyCreated.Raise(record->key);
}

void DataService::OnPropertyRemoved(const Ref<PropertyData>& record) {
    PropertyRemoved.Raise(record->key);
    PropertyDeleted.Raise(record->key);
}

Ref<ISmartProperty> DataService::LookUp(std::string_view key, const engine::Class& propertyType,
                                        const void* defaultValue,
                                        std::optional<std::string_view> containerKey) {
    return properties.GetProperty(key, propertyType, defaultValue, containerKey);
}

Ref<ISmartProperty> DataService::GetProperty(std::string_view key, const engine::Class& valueType,
                                             const engine::Value& defaultValue,
                                             std::string_view containerKey) {
    return properties.GetUntypedProperty(key, valueType, defaultValue, containerKey);
}

engine::OrderedMap<std::string, Ref<ISmartProperty>>
DataService::GetProperties(std::string_view containerKey) const {
    engine::OrderedMap<std::string, Ref<ISmartProperty>> found;
    for (const auto& [key, record] : properties.GetRecords(containerKey)) found.Add(key, record->property);
    return found;
}

bool DataService::ContainsPropertyKey(std::string_view key) const {
    return properties.GetPropertyData(key) != nullptr;
}

const engine::Class* DataService::GetPropertyType(std::string_view key) const {
    Ref<PropertyData> record = properties.GetPropertyData(key);
    return record ? &record->property->GetClass() : nullptr;
}

const engine::Class* DataService::GetPropertyValueType(std::string_view key) const {
    Ref<PropertyData> record = properties.GetPropertyData(key);
    return record ? &record->property->ValueClass() : nullptr;
}

bool DataService::RemoveProperty(std::string_view key) {
    return properties.RemoveProperty(key);
}

const std::string& DataService::DefaultContainerKey() const {
    return dataConfigNode ? dataConfigNode->defaultDataContainerKey : NoKey;
}

const std::string& DataService::DefaultLocalContainerKey() const {
    return dataConfigNode ? dataConfigNode->defaultLocalDataContainerKey : NoKey;
}

const std::string& DataService::DefaultCloudContainerKey() const {
    return dataConfigNode ? dataConfigNode->defaultCloudDataContainerKey : NoKey;
}

const std::string& DataService::InternalContainerKey() const {
    return dataConfigNode && dataConfigNode->internalDataContainer
               ? dataConfigNode->internalDataContainer->key
               : NoKey;
}

bool DataService::HasContainer(std::string_view containerKey) const {
    return dataConfigNode && dataConfigNode->FindDataContainer(containerKey);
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

// Nothing is stored yet: values live in memory, and whatever needs the storage answers false.
bool DataService::IsContainerInitialized(std::string_view key) const {
    return HasContainer(key);
}
bool DataService::IsContainerInitializing(std::string_view) const {
    return false;
}
bool DataService::IsContainerAvailable(std::string_view key) const {
    return HasContainer(key);
}
bool DataService::IsDataFormatCorrect(std::string_view) const {
    return true;
}
bool DataService::IsResolvingConflict() const {
    return false;
}
std::string DataService::CurrentProfileKey() {
    return profiles.GetProfiles().front()->Key();
}
void DataService::SwitchProfile(const std::string&) {}
void DataService::GetProfileState(const std::string& key, ProfileStateCallback c) {
    if (c) c(false, {key, true});
}
void DataService::GetProfileState(const std::string& key, const std::string&, ProfileStateCallback c) {
    GetProfileState(key, c);
}
void DataService::GetProfilesStates(ProfileStatesCallback c) {
    if (c) c(false, {});
}
void DataService::DeleteProperty(const std::string&, Callback c) {
    if (c) c(false);
}
void DataService::DeleteProperties(const std::vector<std::string>&, Callback c) {
    if (c) c(false);
}
void DataService::MoveProperties(const std::string&, const std::string&, Callback c) {
    if (c) c(false);
}
void DataService::InitializeDataContainer(const std::string&, Callback c) {
    if (c) c(false);
}
void DataService::DeinitializeDataContainer(const std::string&, Callback c) {
    if (c) c(false);
}
void DataService::SaveAll(Callback c) {
    if (c) c(false);
}
void DataService::SaveAllImmediately(Callback c) {
    if (c) c(false);
}
void DataService::ClearProfileData(const std::string&, Callback c) {
    if (c) c(false);
}
void DataService::ClearProfileData(const std::string&, const std::string&, Callback c) {
    if (c) c(false);
}
void DataService::ClearAll(Callback c) {
    if (c) c(false);
}
void DataService::Clear(const std::string&, Callback c) {
    if (c) c(false);
}
void DataService::ClearAllAndReinitialize(Callback c) {
    if (c) c(false);
}
void DataService::ClearAndReinitialize(const std::string&, Callback c) {
    if (c) c(false);
}
void DataService::CanSave(const std::string& key, KeyCallback c) {
    if (c) c(key, false);
}
void DataService::Save(const std::string& key, KeyCallback c) {
    if (c) c(key, false);
}
void DataService::SaveImmediately(const std::string& key, KeyCallback c) {
    if (c) c(key, false);
}
void DataService::SaveProperty(const std::string& key, KeyCallback c) {
    if (c) c(key, false);
}
void DataService::SavePropertyImmediately(const std::string& key, KeyCallback c) {
    if (c) c(key, false);
}

} // namespace Nembrio::Data
