#pragma once

#include "framework/data/containers/IReadonlyDataContainer.h"

namespace Nembrio::Data {

// A choice between two versions of saved data. Only the first choice counts, and the providers wait for it.
class IConflictChoice {
public:
    virtual ~IConflictChoice() = default;

    virtual bool IsResolved() const = 0;
    virtual void UseCurrentData() = 0;
    virtual void UseAlternativeData() = 0;
    virtual void ConflictResolutionFailed() = 0;
};

// The two versions of one container. Without a key the default profile is meant; a profile that has no
// conflict gives none.
class IDataContainerConflict : public IConflictChoice {
public:
    using ProfileKey = std::optional<std::string_view>;

    virtual engine::Ref<IReadonlyDataContainer>
    GetCurrentReadOnlyDataContainer(ProfileKey profileKey = {}) const = 0;
    virtual engine::Ref<IReadonlyDataContainer>
    GetAlternativeReadOnlyDataContainer(ProfileKey profileKey = {}) const = 0;
    virtual bool ProfileConflictExists(std::string_view profileKey) const = 0;
};

// The conflicts of all containers that were checked together. A choice counts for those that are still open.
class IDataConflict : public IConflictChoice {
public:
    using ProfileKey = IDataContainerConflict::ProfileKey;
    using ContainerConflicts = engine::OrderedMap<std::string, engine::Ref<IDataContainerConflict>>;

    virtual const ContainerConflicts& DataContainersConflicts() const = 0; // by container key
    virtual engine::Ref<IReadonlyDataContainer>
    GetCurrentReadOnlyDataContainer(std::string_view containerKey, ProfileKey profileKey = {}) const = 0;
    virtual engine::Ref<IReadonlyDataContainer>
    GetAlternativeReadOnlyDataContainer(std::string_view containerKey, ProfileKey profileKey = {}) const = 0;
};

// How the providers fared with the choices.
class IDataConflictResolutionStatus {
public:
    virtual ~IDataConflictResolutionStatus() = default;

    virtual bool IsCoreRestartRequired() const = 0; // which is left to the listener
    virtual bool IsSuccessful() const = 0;
    virtual const std::vector<std::string>& ConflictingDataContainersKeys() const = 0;
    virtual bool IsDataContainerConflictResolutionSuccessful(std::string_view containerKey) const = 0;
    virtual std::string GetDataContainerConflictResolutionError(std::string_view containerKey) const = 0;
};

} // namespace Nembrio::Data
