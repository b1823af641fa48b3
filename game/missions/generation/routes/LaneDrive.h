#pragma once

#include "game/missions/generation/routes/MissionWaypointsGenerator.h"

namespace Lotmark {

// Follows the lanes for a distance in which bends count for more than straights, and notes points on the way.
class LaneDrive {
public:
    struct Settings {
        float targetDistance;                // metres
        float angleDistanceMultiplier;       // how much more bends count
        float minMultiplierCalculatingAngle; // degrees; gentler ones count as straight
        int tries;                           // at each junction, for a new lane that is no U-turn
        bool isScalable;
    };

    LaneDrive(RouteSearch& search, const Settings& settings) : search(search), settings(settings) {}

    GeneratedRoute From(RouteLane lane, std::size_t firstPoint);

private:
    void Follow(const TrafficSystem::TrafficLineGroup& lane, std::size_t firstPoint);
    void Take(const WaypointData& point, float distance);
    float WeightedDistance(const WaypointData& from, const WaypointData& to) const;
    bool HasArrived() const { return distanceGenerated >= settings.targetDistance; }

    RouteSearch& search;
    Settings settings;
    GeneratedRoute route;
    float distanceGenerated = 0;
};

// A drive of a certain length from a random lane.
class DistanceMissionWaypointsGenerator : public MissionWaypointsGenerator {
    DESCRIBED(DistanceMissionWaypointsGenerator)

public:
    float targetDistance = 1000; // these are the settings of a LaneDrive
    float angleDistanceMultiplier = 1;
    float minMultiplierCalculatingAngle = 0;

private:
    GeneratedRoute GetProperPoints(RouteSearch& search, RouteLane startGroup) const override;
};

} // namespace Lotmark
