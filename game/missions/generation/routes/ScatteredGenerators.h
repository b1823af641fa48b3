#pragma once

#include "game/missions/generation/routes/MissionWaypointsGenerator.h"

// Routes whose points lie here and there, and between which the player finds his own way.
namespace Lotmark {

// In the first two he halts a little beyond each point, so none is the end of a lane, before a junction.

// Targets all around the start, at least the type's minDistanceBetweenWaypoints from it.
class ChaseMissionWaypointsGenerator : public MissionWaypointsGenerator {
    DESCRIBED(ChaseMissionWaypointsGenerator)

public:
    float maxDistanceBetweenSpawnpoints = 200; // metres from the start

    bool MakesSense(const MissionTypeData& type, std::span<const WaypointData> route) const override;

private:
    GeneratedRoute GetProperPoints(RouteSearch& search, RouteLane startGroup) const override;
};

// Each target lies as far from the one before.
class TaxiMissionWaypointsGenerator : public MissionWaypointsGenerator {
    DESCRIBED(TaxiMissionWaypointsGenerator)

public:
    float maxDistanceBetweenWaypoints = 200; // metres

    bool MakesSense(const MissionTypeData& type, std::span<const WaypointData> route) const override;

private:
    GeneratedRoute GetProperPoints(RouteSearch& search, RouteLane startGroup) const override;
};

// Wanders along the lanes and looks for points that keep their distance from all the others.
class AnyOrderWaypointsGenerator : public MissionWaypointsGenerator {
    DESCRIBED(AnyOrderWaypointsGenerator)

public:
    float baseMaxDistanceBetweenWaypoints = 100; // only carried along
    float baseAbsolutelyMinDistance = 5;         // metres

private:
    GeneratedRoute GetProperPoints(RouteSearch& search, RouteLane startGroup) const override;
    // Moves the lane on as it searches; to none at a dead end.
    WaypointData SearchPoint(RouteSearch& search, const GeneratedRoute& route, RouteLane& lane) const;
    // How many points of the route are far enough from there; 0 when one is too near to be borne.
    int Accuracy(const RouteSearch& search, const GeneratedRoute& route, const engine::Vector3& place) const;
};

} // namespace Lotmark
