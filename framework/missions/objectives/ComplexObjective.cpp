/*
 * Runs several objectives side by side and keeps their records in one map under their identifiers.
 * Starting and stopping reach them through Track and Untrack, and their events come back as an
 * Update of the whole. CompletedCount asks them anew at each call, so no stored count can go
 * stale; the derived classes decide how many are enough.
 */
#include "framework/missions/objectives/ComplexObjective.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(ComplexObjectiveData) {
    c.Base<ObjectiveData>().FIELD(subobjectivesData);
}
DESCRIBE(ComplexObjective) {
    c.Base<ObjectiveBase>().FIELD(subobjectives);
}
DESCRIBE(ObjectivesGroup) {
    c.Base<ComplexObjective>();
}
DESCRIBE(SelectiveObjectives) {
    c.Base<ComplexObjective>().FIELD(requiredSubobjectives);
}

Ref<ObjectiveData> ComplexObjectiveData::GetSubobjectiveData(std::string_view identifier) const {
    const Ref<ObjectiveData>* entry = subobjectivesData.Find(identifier);
    // Null means either that there is no entry or that the entry holds no record.
    return entry ? *entry : nullptr;
}

void ComplexObjectiveData::Reset() {
    ObjectiveData::Reset();
    for (const auto& [identifier, record] : subobjectivesData) {
        if (record) record->Reset();
    }
}

// Of several with one identifier only the first is saved; they must not share their progress.
void ComplexObjective::SetData(Ref<ObjectiveData> record) {
    // Comes first, because the entries below are bound in the map of the new record.
    WithRecord::SetData(record);
    std::set<std::string_view> saved;
    for (const Ref<ObjectiveBase>& subobjective : subobjectives) {
        if (saved.insert(subobjective->Identifier()).second)
            BindEntry(*subobjective, data->subobjectivesData);
        else
            subobjective->SetData(nullptr);
    }
}

void ComplexObjective::Reset() {
    for (const Ref<ObjectiveBase>& subobjective : subobjectives) {
        subobjective->Reset();
        // Track is not needed: its listeners stay on an objective that stopped by itself, and its
        // StartedTracking event brings back those for status and progress.
        if (IsTracking()) subobjective->StartTracking(); // one that was done has stopped
    }
    WithRecord::Reset();
}

bool ComplexObjective::StartTracking() {
    if (!WithRecord::StartTracking()) return false;
    // Asks IsTracking in each round, because an objective may fail at once and end the mission.
    // StopTracking has then already run, and nobody would stop the ones started after it.
    for (std::size_t i = 0; i < subobjectives.size() && IsTracking(); ++i) Track(*subobjectives[i]);
    return true;
}

bool ComplexObjective::StopTracking() {
    if (!WithRecord::StopTracking()) return false;
    for (const Ref<ObjectiveBase>& subobjective : subobjectives) Untrack(*subobjective);
    return true;
}

int ComplexObjective::CompletedCount() const {
    return int(std::ranges::count_if(subobjectives,
                                     [](const auto& subobjective) { return subobjective->IsCompleted(); }));
}

} // namespace Nembrio::Missions
