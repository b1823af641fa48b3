/*
 * Gives the game one entry point for properties, containers, profiles and saves, and owns the
 * controllers that share this state. Lookups such as GetProperty and HasContainer return their
 * answer directly, while saving, clearing and setting up containers report through a callback. The
 * controllers are members wired to each other by reference: properties feeds the container
 * controllers, which feed the save controller, which feeds the automatic saves. That makes the
 * order of the private members part of the design. Initialize and Deinitialize bracket the working
 * life of the service.
 */
#pragma once

#include "framework/core/services/CoreService.h"
#include "framework/core/services/IDataService.h"
#include "framework/data/conflicts/DataConflictController.h"
#include "framework/data/saving/AutomaticSaveController.h"

namespace Nembrio::Data {

// Keeps every saved and temporary value of the game; see IDataService.
class DataService : public AsyncCoreService, public IDataService {
    DESCRIBED(DataService)

public:
    static constexpr const char* CurrentProfileIdentifierPropertyKey = "dataServiceCurrentProfileId";

    using IDataService::GetProperty;
    // Declaring this overload would hide the other GetProperty overloads of IDataService from
    // callers that hold a DataService; the using line above keeps them visible.
    engine::Ref<ISmartProperty> GetProperty(std::string_view key, const engine::Class& valueType,
                                            const engine::Value& defaultValue,
                                            std::string_view containerKey) override;
    engine::OrderedMap<std::string, engine::Ref<ISmartProperty>>
    GetProperties(std::string_view containerKey) const override;
    bool ContainsPropertyKey(std::string_view key) const override;
    const engine::Class* GetPropertyType(std::string_view key) const override;
    const engine::Class* GetPropertyValueType(std::string_view key) const override;
    bool RemoveProperty(std::string_view key) override;
    // Default arguments follow the static type of the caller: a call through IDataService uses
    // what that interface declares, not the {} written here. Change both together, here and in the
    // other methods with a default callback.
    void DeleteProperty(const std::string& key, Callback callback = {}) override;
    void DeleteProperties(const std::vector<std::string>& keys, Callback callback = {}) override;
    void MoveProperties(const std::string& sourceContainerKey, const std::string& targetContainerKey,
                        Callback callback = {}) override;

    const std::string& DefaultContainerKey() const override;
    const std::string& DefaultLocalContainerKey() const override;
    const std::string& DefaultCloudContainerKey() const override;
    const std::string& InternalContainerKey() const override;
    bool HasContainer(std::string_view containerKey) const override;
    bool IsContainerInitialized(std::string_view containerKey) const override;
    bool IsContainerInitializing(std::string_view containerKey) const override;
    bool IsContainerAvailable(std::string_view containerKey) const override;
    bool IsDataFormatCorrect(std::string_view containerKey) const override;
    bool IsUnreadableDataKept(std::string_view containerKey) const; // as a dump on the disk
    bool IsResolvingConflict() const override;
    void InitializeDataContainer(const std::string& containerKey, Callback callback = {}) override;
    void DeinitializeDataContainer(const std::string& containerKey, Callback callback = {}) override;

    // The answer goes to the callback and not to a return value, so code that depends on it
    // belongs inside the callback.
    void CanSave(const std::string& containerKey, KeyCallback callback) override;
    void SaveAll(Callback callback = {}) override;
    void SaveAllImmediately(Callback callback = {}) override;
    void Save(const std::string& containerKey, KeyCallback callback = {}) override;
    void SaveImmediately(const std::string& containerKey, KeyCallback callback = {}) override;
    void SaveProperty(const std::string& key, KeyCallback callback = {}) override;
    void SavePropertyImmediately(const std::string& key, KeyCallback callback = {}) override;

    // Not const, unlike the profile getters below: CurrentProfileIdentifierProperty and
    // CurrentProfile are not const either, so a const method could not call them on this object.
    std::string CurrentProfileKey() override;
    std::vector<std::string> GetProfilesKeys() const override;
    engine::Ref<IProfile> GetProfile(std::string_view profileKey) const override;
    std::vector<engine::Ref<IProfile>> GetProfiles() const override;
    void SwitchProfile(const std::string& profileKey) override;
    void GetProfileState(const std::string& profileKey, ProfileStateCallback callback) override;
    void GetProfileState(const std::string& profileKey, const std::string& containerKey,
                         ProfileStateCallback callback) override;
    void GetProfilesStates(ProfileStatesCallback callback) override;
    // Both overloads leave the callback without a default, so a caller has to pass one, unlike
    // with Clear and ClearAll.
    void ClearProfileData(const std::string& profileKey, Callback callback) override;
    void ClearProfileData(const std::string& profileKey, const std::string& containerKey,
                          Callback callback) override;

    void ClearAll(Callback callback = {}) override;
    void Clear(const std::string& containerKey, Callback callback = {}) override;
    void ClearAllAndReinitialize(Callback callback = {}) override;
    void ClearAndReinitialize(const std::string& containerKey, Callback callback = {}) override;

    // None for a container that is unknown or has never been used.
    engine::Ref<IDataProvider> GetDataProvider(std::string_view containerKey) const;

protected:
    // Success or failure arrives through onFinished; the mere return of this method says nothing
    // about whether the service is ready.
    void Initialize(std::function<void(bool succeeded)> onFinished) override;
    void Deinitialize(std::function<void()> onDone) override;
    // A void pointer carries no type, so defaultValue must point to an object that fits
    // propertyType. An absent containerKey is distinct from a present but empty one, which is why
    // it is optional.
    engine::Ref<ISmartProperty> LookUp(std::string_view key, const engine::Class& propertyType,
                                       const void* defaultValue,
                                       std::optional<std::string_view> containerKey) override;

private:
    void RegisterFormerTypeNames();
    void AddGameContainers();
    void FinishSavesNow();
    void OnPropertyRemoved(const engine::Ref<PropertyData>& record);

    // Has no body here, so the definition must be visible wherever it is instantiated with a new
    // set of argument types.
    template <class... A>
    bool IsReady(const char* warningOtherwise, const A&... arguments) const;
    bool IsClearAllowed() const;
    void RequestSaveAll(bool isImmediate, Callback callback);
    void RequestSave(const std::string& containerKey, bool isImmediate, KeyCallback callback);
    void RequestSaveProperty(const std::string& key, bool isImmediate, KeyCallback callback);

    engine::Ref<SmartProperty<std::string>> CurrentProfileIdentifierProperty();
    engine::Ref<IProfile> CurrentProfile();
    engine::Ref<IProfile> FindProfileOrWarn(const std::string& profileKey) const;

    // No initializer gives this a node, so it has to be assigned before settings are read through
    // it.
    engine::Ref<Configuration::DataConfigNode> dataConfigNode;
    // Members are built in the order of declaration and destroyed in reverse. The controllers
    // below take references to the members above them, so moving a line can hand out a reference
    // to an object that is not built yet.
    Properties properties;
    Profiles profiles;
    // Receives *this while the service is still under construction: its constructor may keep the
    // reference, but must not call anything that needs controllers, saves or automaticSaves, which
    // do not exist yet.
    DataConflictController conflicts{*this, profiles};
    DataContainerControllers controllers{properties, *this, conflicts};
    DataSaveController saves{properties, controllers, *this};
    AutomaticSaveController automaticSaves{properties, controllers, saves};
    // Declared last and so destroyed first, while the controllers above are still alive.
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Nembrio::Data
