#pragma once

#include "framework/missions/requirements/RequirementBase.h"

namespace Nembrio::Missions::Presets {

// Other missions that the player must have completed, whatever became of later attempts at them.
class MissionsCompletionRequirement : public Requirement<RequirementData> {
    DESCRIBED(MissionsCompletionRequirement)

public:
    std::vector<std::string> requiredMissions;

    bool IsMet() const override { return CompletedMissions() >= std::ssize(requiredMissions); }
    float Progress() const override;
    std::string ProgressText() const override;

protected:
    void TrackingStarts() override;
    void TrackingStops() override;
    int CompletedMissions() const;

private:
    std::vector<engine::Handle<IMission>> FindMissions() const;

    std::vector<engine::Handle<IMission>> tracked;
    std::vector<engine::Subscription> watching;
};

} // namespace Nembrio::Missions::Presets
