#pragma once

#include "game/missions/generation/routes/MissionWaypointsGenerator.h"
#include "game/world/roads/LaneKinds.h"

namespace Lotmark {

// Says whether a kind of generated mission is offered at present; this one always does.
class BaseGenerationRequirement : public engine::Described {
    DESCRIBED(BaseGenerationRequirement)

public:
    virtual bool IsMet() const { return true; }
};

// The selected vehicle must be one of these, if there are any.
class VehiclesGenerationRequirement : public BaseGenerationRequirement {
    DESCRIBED(VehiclesGenerationRequirement)

public:
    std::vector<std::string> allowedVehicles;

    bool IsMet() const override;
};

// The selected vehicle must belong to one of these garages.
class GarageGenerationRequirement : public BaseGenerationRequirement {
    DESCRIBED(GarageGenerationRequirement)

public:
    std::vector<std::string> allowedGarages;

    bool IsMet() const override;
};

// One kind of generated mission: what it is a copy of, and how its route is found.
class MissionTypeData : public engine::Described {
    DESCRIBED(MissionTypeData)

public:
    std::string name;                       // stands in players' saves
    std::string generatedMissionIdentifier; // of its missions, and the name of their scene
    std::string missionTemplate;            // an ID of the MissionTemplatesConfig
    int waypointsInMission = 10;
    float minDistanceBetweenWaypoints = 50; // metres
    float leastGap = 0;                     // metres that a job's points keep, or another route is drawn
    int numberOfTriesWhileSearchingForProperLine = 10;
    TrafficSystem::PointType usedTrafficType = TrafficSystem::PointType::Traffic;
    bool hasChallenges = true; // of a joint mission; a job always has them
    float payFactor = 1;       // of a joint mission, for the amounts of the table
    engine::Ref<MissionWaypointsGenerator> waypointsGenerator;
    engine::Ref<BaseGenerationRequirement> generationRequirement; // may be none

    bool IsMet() const { return !generationRequirement || generationRequirement->IsMet(); }
    bool CanBePlayedOn(const std::vector<WaypointData>& route) const;
};

} // namespace Lotmark
