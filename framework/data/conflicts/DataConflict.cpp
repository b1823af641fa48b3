/*
 * Holds the competing copies of container data and passes on the choice between them. A
 * DataConflict groups one DataContainerConflict per container key and forwards choices and lookups
 * to them, while each container conflict finds its copies by profile. DataConflictResolutionStatus
 * then gathers the outcome: it takes the container keys from the conflict when built, and Count
 * adds the results one by one.
 */
#include "framework/data/conflicts/DataConflict.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Data {

using namespace engine;

DESCRIBE(DataContainerConflict) {
    c.Base<Described>();
}
DESCRIBE(DataConflict) {
    c.Base<Described>();
}
DESCRIBE(DataConflictResolutionStatus) {
    c.Base<Described>();
}

Ref<IReadonlyDataContainer>
DataContainerConflict::GetCurrentReadOnlyDataContainer(ProfileKey profileKey) const {
    // Null has two causes here: no pair of copies for the profile, or a pair whose current copy is
    // missing.
    const ConflictingDataContainers* found = Find(profileKey);
    return found ? found->current : nullptr;
}

Ref<IReadonlyDataContainer>
DataContainerConflict::GetAlternativeReadOnlyDataContainer(ProfileKey profileKey) const {
    const ConflictingDataContainers* found = Find(profileKey);
    return found ? found->alternative : nullptr;
}

void DataContainerConflict::AddUninitializedCopies(std::vector<Ref<IReadonlyDataContainer>>& list) const {
    for (const auto& [profile, pair] : copies) {
        // The alternative copy is listed before the current one. A pair may lack either, hence the
        // null check before IsInitialized.
        for (const Ref<IReadonlyDataContainer>& copy : {pair.alternative, pair.current}) {
            if (copy && !copy->IsInitialized()) list.push_back(copy);
        }
    }
}

void DataContainerConflict::Choose(const Action& choice) {
    // The flag is set before Tell runs, so a choice made from within Tell, or at any later time,
    // is ignored: the first one stands.
    if (!std::exchange(isResolved, true)) Tell(choice);
}

const ConflictingDataContainers* DataContainerConflict::Find(ProfileKey profileKey) const {
    if (!profileKey) return copies.Find("");
    // Copies are filed under the unique identifier of a profile, not its key, so the key has to be
    // translated first. Only an unknown profile logs an error; a known one without copies quietly
    // gives null.
    if (Ref<IProfile> profile = profiles.GetProfile(*profileKey))
        return copies.Find(profile->UniqueIdentifier());
    Log::ErrorFormat("Profile with id '{0}' not found. Unable to get container.", *profileKey);
    return nullptr;
}

bool DataConflict::IsResolved() const {
    // True for a DataConflict without any container conflicts, as all_of is for an empty range.
    // With three of them, two resolved, it is false.
    return std::ranges::all_of(conflicts, [](const auto& entry) { return entry.second->IsResolved(); });
}

void DataConflict::UseCurrentData() {
    // Runs over the live map, so nothing called from here may add or remove container conflicts
    // during the loop.
    for (const auto& [key, conflict] : conflicts) conflict->UseCurrentData();
}

void DataConflict::UseAlternativeData() {
    for (const auto& [key, conflict] : conflicts) conflict->UseAlternativeData();
}

void DataConflict::ConflictResolutionFailed() {
    for (const auto& [key, conflict] : conflicts) conflict->ConflictResolutionFailed();
}

Ref<IReadonlyDataContainer> DataConflict::GetCurrentReadOnlyDataContainer(std::string_view containerKey,
                                                                          ProfileKey profileKey) const {
    Ref<DataContainerConflict> conflict = Find(containerKey);
    return conflict ? conflict->GetCurrentReadOnlyDataContainer(profileKey) : nullptr;
}

Ref<IReadonlyDataContainer> DataConflict::GetAlternativeReadOnlyDataContainer(std::string_view containerKey,
                                                                              ProfileKey profileKey) const {
    Ref<DataContainerConflict> conflict = Find(containerKey);
    return conflict ? conflict->GetAlternativeReadOnlyDataContainer(profileKey) : nullptr;
}

void DataConflict::Set(const std::string& containerKey, const Ref<DataContainerConflict>& conflict) {
    conflicts.Set(containerKey, conflict);
}

Ref<DataContainerConflict> DataConflict::Find(std::string_view containerKey) const {
    const Ref<IDataContainerConflict>* conflict = conflicts.Find(containerKey);
    // The map stores the interface type, so the entry is cast back to reach the lookups by
    // profile.
    return conflict ? As<DataContainerConflict>(*conflict) : nullptr;
}

DataConflictResolutionStatus::DataConflictResolutionStatus(const IDataConflict& conflict) {
    // The keys are copied once, so container conflicts added afterwards do not appear in this
    // status.
    for (const auto& entry : conflict.DataContainersConflicts()) containerKeys.push_back(entry.first);
}

bool DataConflictResolutionStatus::IsDataContainerConflictResolutionSuccessful(
    std::string_view containerKey) const {
    // Success means that no error is recorded, which also holds for a container that has not been
    // counted yet.
    return !errors.Contains(containerKey);
}

std::string
DataConflictResolutionStatus::GetDataContainerConflictResolutionError(std::string_view containerKey) const {
    const std::string* error = errors.Find(containerKey);
    return error ? *error : "";
}

// Meant for one call per container, as the counter does not check for repeats. Counting "A"
// without an error and then "B" with one and a restart gives a count of 2, an error for "B" alone
// and a required restart.
void DataConflictResolutionStatus::Count(const std::string& containerKey, bool requiresCoreRestart,
                                         const std::string& error) {
    ++resolvedConflictsCount;
    if (!error.empty()) errors.Set(containerKey, error);
    // Once one container asks for a restart, later calls cannot take it back.
    isCoreRestartRequired |= requiresCoreRestart;
}

} // namespace Nembrio::Data
