/*
 * Keeps a mission's saved lock state and notices when the requirements no longer agree with it.
 * Events of the requirements and of the mission lead to UpdateStatus, which marks the record as
 * ready to change; Unlock and Lock then use up that mark in Change. All of this works on one
 * record, which the save may replace at any time. Initialize has to run first, because the other
 * steps need the parent mission.
 */
#include "framework/missions/MissionPresentation.h"

#include "framework/core/diagnostics/Exceptions.h"
#include "framework/core/logging/Log.h"
#include "framework/missions/MissionBase.h"
#include "framework/missions/requirements/RequirementsComponent.h"

namespace Nembrio::Missions {

using namespace engine;

DESCRIBE(MissionPresentation) {
    c.Base<Described, IMissionPresentation>();
}

void MissionPresentation::Initialize(MissionBase& mission) {
    parentMission = &mission;
    // The mission is set by now, since the key is built from it. Binding comes before following,
    // so that updates go into the loaded record and not into the default one it replaces.
    saved.Bind(
        GetPropertyKey(), [this](Ref<MissionPresentationData> stored) -> auto& {
            return *(data = stored ? stored : Make<MissionPresentationData>());
        });
    FollowRequirements();
}

void MissionPresentation::Deinitialize() {
    following.clear();
    saved.Release();
}

void MissionPresentation::FollowRequirements() {
    // Dropping the old subscriptions first makes a repeated call harmless: with two components
    // there are three subscriptions after a second call, not six.
    following.clear();
    for (const auto& requirements : parentMission->GetComponents<RequirementsComponent>())
        following.push_back(requirements->StatusChanged.Add({this, &MissionPresentation::UpdateStatus}));
    // A mission without requirement components has no other event that would get its status worked
    // out.
    following.push_back(parentMission->StartedTracking.Add({this, &MissionPresentation::UpdateStatus}));
}

std::string MissionPresentation::GetPropertyKey() const {
    if (parentMission) return parentMission->GetPropertyKey() + GetClass().Name();
    Exceptions::Throw(std::logic_error(
        Format("{0} requires parent mission in order to save the data.", GetClass().ShortName())));
    return "";
}

void MissionPresentation::SetReadyToChange(bool isReady) {
    // Raised on the step from false to true; setting true twice raises it once, and setting false
    // is silent.
    if (std::exchange(data->isReadyToChange, isReady) != isReady && isReady) ReadyToChange.Raise();
}

bool MissionPresentation::Change(bool unlocks) {
    if (data->unlocked == unlocks || !data->isReadyToChange) return false;
    // Both fields are written before the event, so a handler sees the new state, and a further
    // change from within it is refused until the mark is set again.
    data->isReadyToChange = false;
    data->unlocked = unlocks;
    (unlocks ? Unlocked : Locked).Raise();
    Log::InfoFormat("Mission \"{0}\" has been {1}.", parentMission->Identifier(),
                    unlocks ? "unlocked" : "locked");
    return true;
}

void MissionPresentation::UpdateStatus(IMission&) {
    // With no components this is true, so a locked mission without requirements becomes ready to
    // unlock.
    bool areMet =
        std::ranges::all_of(parentMission->GetComponents<RequirementsComponent>(),
                            [](const auto& requirements) { return requirements->AreRequirementsMet(); });
    // Locked and met, or unlocked and unmet, is ready. If the requirements lapse before anybody
    // unlocks the mission, the mark is withdrawn.
    SetReadyToChange(data->unlocked != areMet);
}

} // namespace Nembrio::Missions
