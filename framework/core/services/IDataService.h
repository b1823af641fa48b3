#pragma once

#include "framework/core/properties/SmartProperty.h"
#include "framework/core/services/DataEvents.h"
#include "framework/core/services/ICoreService.h"
#include "framework/core/services/IProfile.h"

namespace Nembrio::Data {

// Callbacks may be left out. Each is called once, on the main thread; those of saves and deletes when the
// change is on the disk or has failed.
using Callback = engine::Delegate<void(bool succeeded)>;
using KeyCallback = engine::Delegate<void(const std::string& key, bool succeeded)>;
using ProfileStateCallback = engine::Delegate<void(bool succeeded, const ProfileState& state)>;
using ProfileStatesCallback = engine::Delegate<void(bool succeeded, const std::vector<ProfileState>& states)>;

// The saved values of the game: `Core::Data()`.
//
//     engine::Ref<SmartProperty<int>> coins = Core::Data()->GetProperty<int>("coins", 100);
//     coins->SetValue(coins->Value() + 5);    // saved within a minute, on pause and on quit
//     Core::Data()->SaveProperty("coins");    // or now
class IDataService : public virtual ICoreService, public DataEvents {
public:
    // The one property of this key, made with the default value when it is neither stored nor known. None,
    // and an error, when the key has a value of another type.
    template <class T>
    engine::Ref<SmartProperty<T>> GetProperty(std::string_view key,
                                              const std::type_identity_t<T>& defaultValue,
                                              std::string_view containerKey) {
        return LookUp<T>(key, defaultValue, containerKey);
    }
    template <class T>
    engine::Ref<SmartProperty<T>> GetProperty(std::string_view key,
                                              const std::type_identity_t<T>& defaultValue = {}) {
        return LookUp<T>(key, defaultValue, DefaultContainerKey());
    }
    // A text in the second place names the container, unless the property itself holds a text.
    template <class T, std::convertible_to<std::string_view> Text>
    requires(!std::is_constructible_v<T, std::string> && !std::is_null_pointer_v<Text>)
        engine::Ref<SmartProperty<T>> GetProperty(std::string_view key, const Text& containerKey) {
        return LookUp<T>(key, T{}, containerKey);
    }
    // For a type that is known only at run time; a property that exists is returned whatever its type.
    virtual engine::Ref<ISmartProperty> GetProperty(std::string_view key, const engine::Class& valueType,
                                                    const engine::Value& defaultValue,
                                                    std::string_view containerKey) = 0;
    // Shared by key like the others, but never saved.
    template <class T>
    engine::Ref<SmartProperty<T>> GetTemporaryProperty(std::string_view key,
                                                       const std::type_identity_t<T>& defaultValue = {}) {
        return LookUp<T>(key, defaultValue, std::nullopt);
    }
    template <class T>
    void SetPropertyValue(std::string_view key, std::type_identity_t<T> value,
                          std::string_view containerKey = "") {
        if (auto property = LookUp<T>(key, T{}, containerKey)) property->SetValue(std::move(value));
    }

    virtual engine::OrderedMap<std::string, engine::Ref<ISmartProperty>>
    GetProperties(std::string_view containerKey) const = 0;
    virtual bool ContainsPropertyKey(std::string_view key) const = 0;
    virtual const engine::Class* GetPropertyType(std::string_view key) const = 0; // none for an unknown key
    virtual const engine::Class* GetPropertyValueType(std::string_view key) const = 0;

    // Forgets the property without touching what is stored.
    virtual bool RemoveProperty(std::string_view key) = 0;
    virtual void DeleteProperty(const std::string& key, Callback callback = {}) = 0;
    virtual void DeleteProperties(const std::vector<std::string>& keys, Callback callback = {}) = 0;
    virtual void MoveProperties(const std::string& sourceContainerKey, const std::string& targetContainerKey,
                                Callback callback = {}) = 0;

    // Containers. A key that the configuration doesn't give is empty.
    virtual const std::string& DefaultContainerKey() const = 0;
    virtual const std::string& DefaultLocalContainerKey() const = 0;
    virtual const std::string& DefaultCloudContainerKey() const = 0;
    virtual const std::string& InternalContainerKey() const = 0;
    virtual bool HasContainer(std::string_view containerKey) const = 0;
    virtual bool IsContainerInitialized(std::string_view containerKey) const = 0;
    virtual bool IsContainerInitializing(std::string_view containerKey) const = 0;
    // Has the provider it asks for.
    virtual bool IsContainerAvailable(std::string_view containerKey) const = 0;
    virtual bool IsDataFormatCorrect(std::string_view containerKey) const = 0;
    virtual bool IsResolvingConflict() const = 0;
    virtual void InitializeDataContainer(const std::string& containerKey, Callback callback = {}) = 0;
    virtual void DeinitializeDataContainer(const std::string& containerKey, Callback callback = {}) = 0;

    // Saving. The immediate forms wait neither for a batch nor for a running save, and encode inside the
    // call.
    virtual void CanSave(const std::string& containerKey, KeyCallback callback) = 0;
    virtual void SaveAll(Callback callback = {}) = 0;
    virtual void SaveAllImmediately(Callback callback = {}) = 0;
    virtual void Save(const std::string& containerKey, KeyCallback callback = {}) = 0;
    virtual void SaveImmediately(const std::string& containerKey, KeyCallback callback = {}) = 0;
    virtual void SaveProperty(const std::string& key, KeyCallback callback = {}) = 0;
    virtual void SavePropertyImmediately(const std::string& key, KeyCallback callback = {}) = 0;

    // Profiles.
    virtual std::string CurrentProfileKey() = 0;
    virtual std::vector<std::string> GetProfilesKeys() const = 0;
    virtual engine::Ref<IProfile> GetProfile(std::string_view profileKey) const = 0;
    virtual std::vector<engine::Ref<IProfile>> GetProfiles() const = 0;
    virtual void SwitchProfile(const std::string& profileKey) = 0; // starts all services anew
    virtual void GetProfileState(const std::string& profileKey, ProfileStateCallback callback) = 0;
    virtual void GetProfileState(const std::string& profileKey, const std::string& containerKey,
                                 ProfileStateCallback callback) = 0;
    virtual void GetProfilesStates(ProfileStatesCallback callback) = 0;
    virtual void ClearProfileData(const std::string& profileKey, Callback callback) = 0;
    virtual void ClearProfileData(const std::string& profileKey, const std::string& containerKey,
                                  Callback callback) = 0;

    // Clearing. Properties that somebody still holds are no longer saved, hence the forms that start all
    // services anew. None of them ends the program.
    virtual void ClearAll(Callback callback = {}) = 0;
    virtual void Clear(const std::string& containerKey, Callback callback = {}) = 0;
    virtual void ClearAllAndReinitialize(Callback callback = {}) = 0;
    virtual void ClearAndReinitialize(const std::string& containerKey, Callback callback = {}) = 0;
    void ClearAllAndQuit() { ClearAllAndReinitialize(); }
    void ClearAndQuit(const std::string& containerKey) { ClearAndReinitialize(containerKey); }

protected:
    // Gives a property of exactly that class, or none. Without a container it is a temporary one.
    virtual engine::Ref<ISmartProperty> LookUp(std::string_view key, const engine::Class& propertyType,
                                               const void* defaultValue,
                                               std::optional<std::string_view> containerKey) = 0;

private:
    template <class T>
    engine::Ref<SmartProperty<T>> LookUp(std::string_view key, const T& defaultValue,
                                         std::optional<std::string_view> containerKey) {
        engine::Ref<ISmartProperty> found =
            LookUp(key, engine::ClassOf<SmartProperty<T>>(), &defaultValue, containerKey);
        return engine::Ref<SmartProperty<T>>(static_cast<SmartProperty<T>*>(found.Get()));
    }
};

} // namespace Nembrio::Data
