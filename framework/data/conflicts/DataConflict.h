/*
 * Keeps the state of a conflict between two versions of saved data, from a provider's report until
 * the choice has been carried out. A container's part pairs read-only copies by profile with the
 * provider's actions for answering, and DataConflict groups the parts by container key, so a
 * listener can answer for one container or for all. The resolution status is built from a
 * DataConflict and expects one report for each container in it.
 */
#pragma once

#include "framework/data/conflicts/IDataConflict.h"
#include "framework/data/profiles/Profiles.h"
#include "framework/data/storage/IDataProvider.h"

namespace Nembrio::Data {

struct ConflictingDataContainers {
    engine::Ref<IReadonlyDataContainer> current;
    engine::Ref<IReadonlyDataContainer> alternative;
};
using ConflictingCopies = engine::OrderedMap<std::string, ConflictingDataContainers>; // by profile identifier

// The conflict that one provider has reported.
class DataContainerConflict : public engine::Described, public IDataContainerConflict {
    DESCRIBED(DataContainerConflict)

public:
    DataContainerConflict(Profiles profiles, ConflictingCopies copies, ConflictChoices choices)
        : profiles(std::move(profiles)), copies(std::move(copies)), choices(std::move(choices)) {}

    bool IsResolved() const override { return isResolved; }
    // The three answers differ only in the action they pass on, so the rule that a second answer
    // has no effect must be kept inside Choose.
    void UseCurrentData() override { Choose(choices.useCurrent); }
    void UseAlternativeData() override { Choose(choices.useAlternative); }
    void ConflictResolutionFailed() override { Choose(choices.resolutionFailed); }
    engine::Ref<IReadonlyDataContainer> GetCurrentReadOnlyDataContainer(ProfileKey profileKey) const override;
    engine::Ref<IReadonlyDataContainer>
    GetAlternativeReadOnlyDataContainer(ProfileKey profileKey) const override;
    // The view turns into an optional that holds a value, so this asks about the named profile and
    // doesn't fall back on the default one.
    bool ProfileConflictExists(std::string_view profileKey) const override { return Find(profileKey); }

    // Fills a list owned by the caller, because the controller gathers the copies of several
    // containers before it initializes them in turn.
    void AddUninitializedCopies(std::vector<engine::Ref<IReadonlyDataContainer>>& list) const;

private:
    void Choose(const Action& choice);
    const ConflictingDataContainers* Find(ProfileKey profileKey) const;

    Profiles profiles;
    ConflictingCopies copies;
    ConflictChoices choices;
    bool isResolved = false;
};

// Collects the conflicts of several containers.
class DataConflict : public engine::Described, public IDataConflict {
    DESCRIBED(DataConflict)

public:
    bool IsResolved() const override;
    void UseCurrentData() override;
    void UseAlternativeData() override;
    void ConflictResolutionFailed() override;
    const ContainerConflicts& DataContainersConflicts() const override { return conflicts; }
    engine::Ref<IReadonlyDataContainer> GetCurrentReadOnlyDataContainer(std::string_view containerKey,
                                                                        ProfileKey profileKey) const override;
    engine::Ref<IReadonlyDataContainer>
    GetAlternativeReadOnlyDataContainer(std::string_view containerKey, ProfileKey profileKey) const override;

    void Set(const std::string& containerKey, const engine::Ref<DataContainerConflict>& conflict);
    // Gives the concrete class, not the interface stored in the map, since the controller needs
    // AddUninitializedCopies. The result can be none, which OnChecked tests for.
    engine::Ref<DataContainerConflict> Find(std::string_view containerKey) const;

private:
    ContainerConflicts conflicts;
};

// Counts the reports of the providers that took part in a conflict.
class DataConflictResolutionStatus : public engine::Described, public IDataConflictResolutionStatus {
    DESCRIBED(DataConflictResolutionStatus)

public:
    explicit DataConflictResolutionStatus(const IDataConflict& conflict);

    bool IsCoreRestartRequired() const override { return isCoreRestartRequired; }
    // False while reports are outstanding: with two containers and one report without an error, 1
    // differs from 2.
    bool IsSuccessful() const override { return IsComplete() && errors.Empty(); }
    const std::vector<std::string>& ConflictingDataContainersKeys() const override { return containerKeys; }
    bool IsDataContainerConflictResolutionSuccessful(std::string_view containerKey) const override;
    std::string GetDataContainerConflictResolutionError(std::string_view containerKey) const override;

    void Count(const std::string& containerKey, bool requiresCoreRestart, const std::string& error);
    // Compares for equality, so a container must not be counted twice. The controller lets go of
    // the status once this is true.
    bool IsComplete() const { return resolvedConflictsCount == containerKeys.size(); }

private:
    std::vector<std::string> containerKeys;
    // An entry means failure to IsSuccessful, whatever its text says.
    engine::OrderedMap<std::string, std::string> errors; // by container key
    std::size_t resolvedConflictsCount = 0;
    bool isCoreRestartRequired = false;
};

} // namespace Nembrio::Data
