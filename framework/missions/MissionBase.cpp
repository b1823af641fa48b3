/*
 * Runs a mission through its list of components. Initialize binds the saved record, then attaches
 * the presentation and the components; Deinitialize goes the opposite way. Whether the mission may
 * start or complete is put to those components that implement the matching restriction. The list
 * can change at any time, and isInitialized decides whether a newcomer is attached at once or left
 * for Initialize.
 */
#include "framework/missions/MissionBase.h"

#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/serialization/Attributes.h"
#include "framework/missions/ChallengesComponent.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "framework/missions/requirements/RequirementsComponent.h"
#include "framework/missions/rewards/RewardsComponent.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(MissionBase) {
    c.Base<RepeatableMission>().With(Serialization::MayBeUnreadable{}).FIELD(presentation).FIELD(components);
}
DESCRIBE(BasicMission) {
    c.Base<MissionBase>();
}
DESCRIBE(AdvancedMission) {
    c.Base<MissionBase>();
}

void MissionBase::Initialize() {
    if (isInitialized) return;
    // Without the service nothing is bound and isInitialized stays false, so a later call can try
    // again.
    if (!Core::Data())
        return Log::Error(
            "Core Data service is required in Mission. Please check Core config if Data service is valid.");
    saved.Bind(*this);
    if (presentation) presentation->Initialize(*this);
    for (const Ref<IMissionComponent>& component : components) component->Initialize(*this);
    isInitialized = true;
}

void MissionBase::Deinitialize() {
    if (!std::exchange(isInitialized, false)) return;
    for (const Ref<IMissionComponent>& component : components) component->Deinitialize();
    if (presentation) presentation->Deinitialize();
    saved.Release();
}

// Components that were there before do nothing.
void MissionBase::OnUpdatedExternally() {
    if (!isInitialized) return;
    for (const Ref<IMissionComponent>& component : components) component->Initialize(*this);
    if (presentation) presentation->Initialize(*this);
}

bool MissionBase::IsValid() const {
    // An empty list is valid. The check stops at the first faulty component, so later ones log
    // nothing in that run.
    return std::ranges::all_of(components, [](const auto& component) { return component->IsValid(); });
}

bool MissionBase::CanBeStarted() {
    // The base class is asked first, and if it refuses, no component is. With no restricting
    // component in the list, none_of is true.
    return RepeatableMission::CanBeStarted() &&
           std::ranges::none_of(GetComponents<IMissionStartRestriction>(),
                                [](const auto& restriction) { return restriction->ForbidMissionStart(); });
}

bool MissionBase::CanBeCompleted() {
    return IsStarted() &&
           std::ranges::none_of(GetComponents<IMissionCompletionRestriction>(), [](const auto& restriction) {
               return restriction->ForbidMissionCompletion();
           });
}

void MissionBase::AddComponent(Ref<IMissionComponent> component) {
    // A component listed twice would be asked twice in every check.
    if (std::ranges::count(components, component) > 0) return;
    components.push_back(component);
    if (!isInitialized) return;
    component->Initialize(*this);
    // The presentation was attached before this component came, so it has to catch up.
    if (presentation) presentation->FollowRequirements();
}

void MissionBase::RemoveComponent(Ref<IMissionComponent> component) {
    // The component is taken by value, so it is still there for Deinitialize after leaving the
    // list. One that was not in the list is left alone.
    if (std::erase(components, component) > 0 && isInitialized) component->Deinitialize();
}

void MissionBase::Announce(const engine::Event<IMission&>& event, const std::function<void()>& log) {
    // The handlers run first, so the log line can tell what they made of the mission, as LogStart
    // does with "completed after start".
    event.Raise(*this);
    log();
}

AdvancedMission::AdvancedMission(std::string identifier, bool allowRepeating, bool allowRetrying)
    : WithRecord(std::move(identifier), allowRepeating, allowRetrying) {
    // The list belongs to MissionBase, so it can't be set in the initialiser list here. Initialize
    // attaches the components in this order, the requirements first and the challenges last.
    components = {Make<RequirementsComponent>(), Make<ObjectivesComponent>(), Make<RewardsComponent>(),
                  Make<RewardsAfterFailComponent>(), Make<ChallengesComponent>()};
}

} // namespace Nembrio::Missions
