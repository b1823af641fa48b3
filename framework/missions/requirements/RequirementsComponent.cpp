/*
 * Joins the requirements of a mission into one status and tells the mission when that status
 * flips. Tracking follows the mission's own tracking events: each requirement is subscribed to,
 * and a change in one leads to a new evaluation of all. The last status and the permanent mark
 * live in the saved record. Initialize must come first, since it sets the mission and binds the
 * records.
 */
#include "framework/missions/requirements/RequirementsComponent.h"

#include "framework/core/logging/Log.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(RequirementsComponentData) {
    c.Base<Described>().FIELD(lastStatus).FIELD(metPermanently).FIELD(requirementsData);
}
DESCRIBE(RequirementsComponent) {
    c.Base<IMissionComponent>().FIELD(requirements).FIELD(meetsPermanently);
}

void RequirementsComponent::Initialize(IMission& mission) {
    if (IsInitialized()) return;
    // Set before the records are bound, because Bind copies it into each requirement.
    parentMission = &mission;
    saved.Bind(
        GetPropertyKey(), [this](Ref<RequirementsComponentData> stored) -> auto& {
            data = stored ? stored : Make<RequirementsComponentData>();
            for (const Ref<RequirementBase>& requirement : requirements) Bind(*requirement);
            return *data;
        });
    following.push_back(mission.Started.Add({this, &RequirementsComponent::ConsumeResources}));
    following.push_back(mission.StartedTracking.Add({this, [this](IMission&) { StartTracking(); }}));
    following.push_back(mission.StoppedTracking.Add({this, [this](IMission&) { StopTracking(); }}));
}

void RequirementsComponent::Deinitialize() {
    following.clear();
    parentMission = nullptr;
    saved.Release();
}

bool RequirementsComponent::AreRequirementsMet() {
    // An empty list counts as met. The search ends at the first unmet requirement, so those after
    // it are not asked.
    return IsMetPermanently() || std::ranges::all_of(requirements, [](const auto& requirement) {
               return requirement->CurrentMetStatus();
           });
}

void RequirementsComponent::SetMeetsPermanently(bool on) {
    // Switching it on uses the last told status instead of asking again. Switching it off leaves
    // the stored mark, which IsMetPermanently then ignores.
    if (std::exchange(meetsPermanently, on) == on || !on || !data->lastStatus) return;
    data->metPermanently = true;
    StopTracking();
}

void RequirementsComponent::AddRequirement(Ref<RequirementBase> requirement) {
    requirements.push_back(requirement);
    if (IsInitialized()) Bind(*requirement);
    if (isTracking) Track(*requirement);
}

void RequirementsComponent::TakeNewParts() {
    for (const Ref<RequirementBase>& requirement : requirements) {
        Bind(*requirement);
        if (isTracking) Track(*requirement);
    }
    if (parentMission->IsTracking()) StartTracking(); // it had none before
}

void RequirementsComponent::Reset() {
    LogCount("resets", requirements.size(), "requirement");
    for (const Ref<RequirementBase>& requirement : requirements) {
        requirement->Reset();
        // The reset raises nothing here for a requirement that is not subscribed to, so the status
        // is evaluated directly. If a handler has already done so, this call finds no change and
        // returns.
        OnRequirementStatusChanged(requirement.Get());
    }
    RequirementsReset.Raise(*parentMission);
}

void RequirementsComponent::Bind(RequirementBase& requirement) {
    requirement.parentMission = parentMission;
    BindEntry(requirement, data->requirementsData);
}

void RequirementsComponent::StartTracking() {
    if (isTracking || requirements.empty() || IsMetPermanently()) return;
    LogCount("starts tracking", requirements.size(), "requirement");
    for (const Ref<RequirementBase>& requirement : requirements) Track(*requirement);
    // Must be set before the evaluation below, which may meet everything for good and call
    // StopTracking; that does nothing while the flag is false.
    isTracking = true;
    OnRequirementStatusChanged(nullptr);
}

void RequirementsComponent::StopTracking() {
    if (!std::exchange(isTracking, false)) return;
    LogCount("stops tracking", requirements.size(), "requirement");
    for (const Ref<RequirementBase>& requirement : requirements) requirement->StopTracking();
    watching.clear();
}

void RequirementsComponent::Track(RequirementBase& requirement) {
    // False for one that is already tracked or permanently met, so TakeNewParts can pass the whole
    // list again without doubling the handlers.
    if (!requirement.StartTracking()) return;
    auto onStatus = [this](RequirementBase& changed) { OnRequirementStatusChanged(&changed); };
    auto onProgress = [this](RequirementBase& changed) {
        if (parentMission) RequirementProgressChanged.Raise(*parentMission, changed);
    };
    watching.push_back(requirement.StatusUpdated.Add({this, onStatus}));
    watching.push_back(requirement.ProgressUpdated.Add({this, onProgress}));
}

void RequirementsComponent::OnRequirementStatusChanged(RequirementBase* changed) {
    if (!parentMission) return;
    bool areMet = AreRequirementsMet();
    if (std::exchange(data->lastStatus, areMet) == areMet) return;
    // Keeps the mission alive through Fail and the handlers, even if they drop it.
    Ref<IMission> mission(parentMission.Get());
    Log::InfoFormat("Mission \"{0}\" changed RequirementsCompleted status to: {1}.", mission->Identifier(),
                    areMet ? "True" : "False");
    if (areMet && meetsPermanently) {
        data->metPermanently = true;
        StopTracking();
    }
    // StartTracking passes null, so a status found at that point does not fail the mission here.
    if (changed && changed->canFailMission && !changed->IsMet()) mission->Fail();
    StatusChanged.Raise(*mission);
}

void RequirementsComponent::ConsumeResources(IMission&) {
    // List order matters: CurrencyRequirement counts the prices ahead of its own in this order.
    for (const Ref<RequirementBase>& requirement : requirements) requirement->ConsumeResources();
}

} // namespace Nembrio::Missions
