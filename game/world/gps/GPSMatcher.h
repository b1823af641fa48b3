#pragma once

#include "game/world/gps/TrafficAStar.h"
#include "game/world/roads/TrafficPointData.h"

#include <limits>

namespace TrafficSystem::GPS {

using LanePoint = engine::Ref<TrafficPointData>;

// The section on which something is: two points that follow each other, in one lane or across a connection.
struct PathSectionData {
    LanePoint closestPoint; // none when no section is near
    LanePoint closestNextPoint;
    LanePoint closestPointUpstream; // the best of those that the car would drive the wrong way
    LanePoint closestNextPointUpstream;
    bool upstream = false;
    float closestDistance = std::numeric_limits<float>::infinity(); // square metres, weighted
    float closestUpstreamDistance = std::numeric_limits<float>::infinity();
    bool isBesideRoads = false; // he may turn onto either side of the road
};

// A car that is to be matched, and what is known of it from before.
struct MatchedCar {
    engine::Vector3 position;
    engine::Vector3 forward;
    LanePoint closestPoint = nullptr;
    LanePoint closestNextPoint = nullptr;
};

// Says where on the lanes of the GPS a position lies. It follows the lanes as they come and go.
class GPSMatcher {
public:
    explicit GPSMatcher(float searchDistance) : searchDistance(searchDistance) {}

    engine::Handle<TrafficLineGroup> GroupOf(const LanePoint& point); // none for none

    // Nearer than maxDistance, and looked for only about half as far along each axis.
    static LanePoint FindClosestGPSPoint(const engine::Vector3& position, float maxDistance);
    static LanePoint FindClosestGPSPointOnGroup(const engine::Vector3& position,
                                                const TrafficLineGroup& group, float maxDistance);

    // The nearest section, whichever way it runs. With checkForLineWidth it is within four widths of its
    // lane.
    PathSectionData FindClosestGPSPointsWithIntersect(const engine::Vector3& position, bool checkForLineWidth,
                                                      const Route& path);
    // The section that a car drives on: those that run its way come first, and those of its route count as
    // nearer.
    PathSectionData FindClosestGPSPointsWithIntersect(const MatchedCar& car, const Route& path);

    // The section that runs the other way beside this one, with no lane in between; no points without one.
    PathSectionData FindAcross(const PathSectionData& section);

    // Square metres from the section, or from its middle for a position beyond its ends. Infinite off the
    // lane.
    static float CheckSection(const TrafficPointData& p1, const TrafficPointData& p2,
                              const engine::Vector3& target, bool checkForLineWidth,
                              const TrafficLineGroup& group);

private:
    // The street for who leaves a yard by its entrance, where the only lane runs inwards.
    PathSectionData FindBeforeEntrance(const MatchedCar& car);
    void FollowRegistry();
    template <class Visitor>
    void VisitPointsAround(const engine::Vector3& position, const Visitor& visit);

    float searchDistance; // metres
    Route groupsById;
    int registryVersion = -1;
};

} // namespace TrafficSystem::GPS
