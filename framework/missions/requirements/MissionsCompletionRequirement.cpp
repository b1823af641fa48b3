/*
 * Measures how many of the required missions have been completed, and updates when one of them
 * changes its status. TrackingStarts looks the missions up once and keeps them with their
 * subscriptions, and TrackingStops drops both. Outside tracking CompletedMissions looks them up at
 * each call.
 */
#include "framework/missions/requirements/MissionsCompletionRequirement.h"

#include "engine/base/Format.h"
#include "framework/core/Core.h"
#include "framework/missions/MissionsModule.h"

namespace Nembrio::Missions::Presets {

using namespace engine;

DESCRIBE(MissionsCompletionRequirement) {
    c.Base<RequirementBase>().FIELD(requiredMissions);
}

float MissionsCompletionRequirement::Progress() const {
    // Divides by the number required, not by the number found: with four required, one of them
    // unknown and three completed, it stays at 0.75. An empty list counts as fulfilled.
    return requiredMissions.empty() ? 1 : float(CompletedMissions()) / float(requiredMissions.size());
}

std::string MissionsCompletionRequirement::ProgressText() const {
    return Format("{0}/{1}", CompletedMissions(), requiredMissions.size());
}

void MissionsCompletionRequirement::TrackingStarts() {
    tracked = FindMissions();
    for (const Handle<IMission>& mission : tracked)
        watching.push_back(
            mission->StatusChanged.Add({this, [this](IMission&, MissionStatus) { Update(); }}));
    // Missions completed earlier raise no event now, so the first state is announced by hand.
    Update();
}

void MissionsCompletionRequirement::TrackingStops() {
    watching.clear();
    tracked.clear();
}

int MissionsCompletionRequirement::CompletedMissions() const {
    auto wasCompleted = [](const Handle<IMission>& mission) { return mission && mission->WasCompleted(); };
    return int(std::ranges::count_if(IsTracking() ? tracked : FindMissions(), wasCompleted));
}

// Without the unknown ones, which thus never count as completed.
std::vector<Handle<IMission>> MissionsCompletionRequirement::FindMissions() const {
    std::vector<Handle<IMission>> found;
    for (const std::string& required : requiredMissions) {
        if (Ref<IMission> mission = Core::GetService<MissionsModule>()->GetMission(required))
            found.push_back(mission);
    }
    return found;
}

} // namespace Nembrio::Missions::Presets
