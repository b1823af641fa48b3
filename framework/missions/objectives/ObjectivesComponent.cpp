/*
 * Lets a mission's objectives run along with the mission. Initialize binds the saved record and
 * subscribes to the mission, whose events lead to FollowMission, and this starts or stops the
 * tracking. Status changes of the objectives lead to Evaluate, which may complete the mission.
 * Several loops go over a copy of the list, because a listener may add or remove objectives
 * meanwhile.
 */
#include "framework/missions/objectives/ObjectivesComponent.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(ObjectivesComponentData) {
    c.Base<Described>().FIELD(lastStatus).FIELD(completedPermanently).FIELD(objectivesData);
}
DESCRIBE(ObjectivesComponent) {
    c.Base<IMissionComponent>().FIELD(objectives).FIELD(completesPermanently);
}

void ObjectivesComponent::Initialize(IMission& mission) {
    // A second call must not subscribe to the mission twice.
    if (IsInitialized()) return;
    parentMission = &mission;
    saved.Bind(
        GetPropertyKey(), [this](Ref<ObjectivesComponentData> stored) -> auto& {
            // Whether the record is stored or new, the objectives have to be loaded again, as
            // their former records belong to the former data.
            data = stored ? stored : Make<ObjectivesComponentData>();
            for (const Ref<ObjectiveBase>& objective : objectives) LoadData(*objective);
            return *data;
        });
    following.push_back(mission.Resets.Add({this, &ObjectivesComponent::ResetObjectives}));
    following.push_back(mission.TrackingChanged.Add({this, [this](IMission&, bool) { FollowMission(); }}));
    following.push_back(
        mission.StatusChanged.Add({this, [this](IMission&, MissionStatus) { FollowMission(); }}));
}

void ObjectivesComponent::Deinitialize() {
    following.clear();
    // Evaluate and the handlers for progress and failure test this pointer, so a late event from
    // an objective no longer reaches the mission.
    parentMission = nullptr;
    saved.Release();
}

bool ObjectivesComponent::AreObjectivesCompleted() {
    // Without objectives all_of is true, so an empty component does not hold the mission back.
    return IsCompletedPermanently() || std::ranges::all_of(objectives, [](const auto& objective) {
               return objective->GetCurrentCompletedStatus();
           });
}

void ObjectivesComponent::SetCompletesPermanently(bool on) {
    // Goes on only when the setting turns from off to on and the record says that the objectives
    // were completed before.
    if (std::exchange(completesPermanently, on) == on || !on || !data->lastStatus) return;
    data->completedPermanently = true;
    StopTracking();
}

void ObjectivesComponent::AddObjective(Ref<ObjectiveBase> objective) {
    objectives.push_back(objective);
    // Initialize loads the whole list later, so before it there is nothing more to do.
    if (!IsInitialized()) return;
    LoadData(*objective);
    // While tracking, only the new objective has to be added. Otherwise the mission is asked
    // again, since an empty list may have been what kept the component from starting.
    isTracking ? Track(*objective) : FollowMission();
}

void ObjectivesComponent::TakeNewParts() {
    for (const Ref<ObjectiveBase>& objective : std::vector(objectives)) {
        const Ref<ObjectiveData>* entry = data->objectivesData.Find(objective->Identifier());
        // Compares addresses, not contents: a saved objective is in order when the map holds the
        // very record it uses.
        if (objective->saveProgress && (!entry || entry->Get() != &objective->GetData()))
            LoadData(*objective);
        // A permanently completed objective has stopped by itself and would not start again, so it
        // is left alone.
        if (isTracking && !objective->IsTracking() && !objective->GetData().completedPermanently)
            Track(*objective);
    }
}

void ObjectivesComponent::RemoveObjective(Ref<ObjectiveBase> objective) {
    // The erased count tells whether the objective was in the list at all. The parameter holds its
    // own reference, so the objective is still there for Untrack.
    if (std::erase(objectives, objective) > 0 && isTracking) Untrack(*objective);
}

void ObjectivesComponent::LoadData(ObjectiveBase& objective) {
    // Without saveProgress the objective begins with a new record at each load.
    objective.saveProgress ? BindEntry(objective, data->objectivesData) : objective.SetData(nullptr);
}

void ObjectivesComponent::FollowMission() {
    if (parentMission && parentMission->IsTracking() && parentMission->IsStarted())
        StartTracking();
    else
        StopTracking();
}

void ObjectivesComponent::StartTracking() {
    if (isTracking || objectives.empty() || IsCompletedPermanently()) return;
    // Set before the loop, so that a failure inside Track finds something to stop.
    isTracking = true;
    LogCount("starts tracking", objectives.size(), "objective");
    for (const Ref<ObjectiveBase>& objective : std::vector(objectives)) {
        Track(*objective);
        if (!isTracking) return; // it has failed the mission at once
    }
    // Objectives completed permanently in an earlier run do not start and raise nothing, so the
    // question is asked once by hand.
    Evaluate();
}

void ObjectivesComponent::StopTracking() {
    if (!std::exchange(isTracking, false)) return;
    LogCount("stops tracking", objectives.size(), "objective");
    for (const Ref<ObjectiveBase>& objective : std::vector(objectives)) Untrack(*objective);
}

void ObjectivesComponent::Evaluate() {
    if (!parentMission || !AreObjectivesCompleted()) return;
    if (completesPermanently) {
        // Marked and stopped before Complete, so whoever hears of the completion finds the
        // component finished. The mark also keeps StartTracking from starting it again.
        data->completedPermanently = true;
        StopTracking();
    }
    parentMission->Complete();
}

void ObjectivesComponent::ResetObjectives(IMission& mission) {
    LogCount("resets", objectives.size(), "objective");
    for (const Ref<ObjectiveBase>& objective : std::vector(objectives)) {
        objective->Reset();
        if (isTracking) objective->StartTracking(); // one that was done has stopped
        Evaluate();
    }
    ObjectivesReset.Raise(mission);
}

void ObjectivesComponent::SubobjectiveProgressChanged(ObjectiveBase& objective) {
    if (parentMission) ObjectiveProgressChanged.Raise(*parentMission, objective);
}

void ObjectivesComponent::OnSubobjectiveFailed(ObjectiveBase&) {
    if (parentMission) parentMission->Fail();
}

} // namespace Nembrio::Missions
