#pragma once

#include "engine/base/Random.h"
#include "game/missions/generation/GeneratedMissionData.h"

#include <span>

namespace engine {
class Transform;
}
namespace TrafficSystem {
class TrafficLineGroup;
} // namespace TrafficSystem

namespace Lotmark {

class MissionTypeData;

using TakenPlaces = std::vector<engine::Handle<engine::Transform>>; // of the triggers in the world
using GeneratedRoute = std::vector<WaypointData>;                   // from the start to the finish
using RouteLane = engine::Handle<TrafficSystem::TrafficLineGroup>;

template <class T>
const T& PickFrom(const std::vector<T>& list, engine::Random& random) {
    return list.at(random.Range(0, int(list.size())));
}

// What is given and known while one route is made. All its chance comes from here.
struct RouteSearch {
    static constexpr int mostStartPasses = 100; // after these a start is used even if it is taken

    const MissionTypeData& type;
    const TakenPlaces& activeMissions;
    float minDistanceBetweenTriggers;
    engine::Random random;
    std::vector<RouteLane> usedLines = {};

    bool IsTaken(const engine::Vector3& start) const;
    RouteLane RandomLane();                          // none without lanes, and for one without points
    RouteLane RandomFollower(const RouteLane& lane); // none at a dead end
    // The same, but drawn again so many times while it was used before or is not liked.
    RouteLane NextLane(const RouteLane& lane, int tries,
                       const std::function<bool(const RouteLane&)>& isLiked = {});
};

WaypointData WaypointOnLane(const TrafficSystem::TrafficLineGroup& lane, std::size_t point, bool isScalable);

// Finds the route of a generated mission. This one follows the lanes from a random one until it has enough
// points.
class MissionWaypointsGenerator : public engine::Described {
    DESCRIBED(MissionWaypointsGenerator)

public:
    int maxNumberOfTriesWhileSearchingForNewLine = 10;
    bool scalableWaypoints = false;

    // One seed gives the same route on every machine, if the triggers are the same; a negative one lets
    // chance decide. The route is empty or short where the town has too little to offer.
    GeneratedRoute GenerateWaypointsData(const MissionTypeData& missionTypeData,
                                         const TakenPlaces& activeMissions, float minDistanceBetweenTriggers,
                                         int seed) const;

    // Whether a driver would understand it: its points keep the type's leastGap. If not, ask with another
    // seed.
    virtual bool MakesSense(const MissionTypeData& type, std::span<const WaypointData> route) const;

protected:
    virtual GeneratedRoute BuildRoute(RouteSearch& search) const;
    virtual GeneratedRoute GetProperPoints(RouteSearch& search, RouteLane startGroup) const;
    GeneratedRoute GetProperPointsFromTrafficGroup(RouteSearch& search, const RouteLane& group) const;

private:
    static RouteLane GetProperLineGroupForMissionStartPoint(RouteSearch& search);
};

// The same route, for missions that lead to a target.
class TargetMissionWaypointsGenerator : public MissionWaypointsGenerator {
    DESCRIBED(TargetMissionWaypointsGenerator)
};

// One point that a designer has chosen.
class PreparedMissionWaypointsGenerator : public MissionWaypointsGenerator {
    DESCRIBED(PreparedMissionWaypointsGenerator)

public:
    float xPosition = 0, yPosition = 0, zPosition = 0;

private:
    GeneratedRoute BuildRoute(RouteSearch&) const override;
};

} // namespace Lotmark
