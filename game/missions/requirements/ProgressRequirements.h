#pragma once

#include "framework/missions/requirements/MissionsCompletionRequirement.h"

namespace Lotmark {

// While such a requirement is unmet, the mission's marker is locked. Others only keep it from starting.
class IObligatoryRequirement {
public:
    virtual ~IObligatoryRequirement() = default;
};

// A requirement that can tell the player what he lacks.
class IShowRequirement {
public:
    virtual ~IShowRequirement() = default;
    virtual void ShowRequirementPrompt() = 0;
};

// Whether the player has come across a mission.
class DiscoverRequirementData : public Nembrio::Missions::RequirementData {
    DESCRIBED(DiscoverRequirementData)

public:
    bool isDiscovered = false;

    void Reset() override;
};

// The mission must be found in the town first. The radar writes into its record and calls Update.
class DiscoverRequirement : public Nembrio::Missions::Requirement<DiscoverRequirementData>,
                            public IObligatoryRequirement {
    DESCRIBED(DiscoverRequirement)

public:
    DiscoverRequirement() { meetsPermanently = true; }

    bool IsMet() const override { return data->isDiscovered; }
};

// Other missions whose last run was won with so many stars.
class MissionWithStarsRequirement : public Nembrio::Missions::Requirement<Nembrio::Missions::RequirementData>,
                                    public IObligatoryRequirement {
    DESCRIBED(MissionWithStarsRequirement)

public:
    struct Missions {
        std::string missionId;
        int requiredStars = 0;
    };
    std::vector<Missions> requiredMissions;

    bool IsMet() const override { return CompletedMissions() == std::ssize(requiredMissions); }
    float Progress() const override;
    std::string ProgressText() const override;

private:
    int CompletedMissions() const;
    void TrackingStarts() override;
    void TrackingStops() override { watching.clear(); }

    std::vector<engine::Subscription> watching;
};

// Other missions that must be won before the marker unlocks.
class MissionsCompletionObligatoryRequirement
    : public Nembrio::Missions::Presets::MissionsCompletionRequirement,
      public IObligatoryRequirement {
    DESCRIBED(MissionsCompletionObligatoryRequirement)
};

// The same, and it tells the player which to finish first.
class ParkingMissionRequirement : public MissionsCompletionObligatoryRequirement, public IShowRequirement {
    DESCRIBED(ParkingMissionRequirement)

public:
    std::string ProgressText() const override;
    void ShowRequirementPrompt() override;
};

} // namespace Lotmark
