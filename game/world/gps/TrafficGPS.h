#pragma once

#include "engine/base/Event.h"
#include "engine/base/OnlyOne.h"
#include "game/world/gps/GPSPathDrawer.h"

namespace TrafficSystem::GPS {

class GPSWaypoint;

// Follows the player's car along the lanes, and while it has a target keeps a route there and arrows on the
// road. The GPSManager owns it and says where to guide.
class TrafficGPS final : public engine::Described, public engine::OnlyOne<TrafficGPS> {
    DESCRIBED(TrafficGPS)

public:
    static constexpr float updateInterval = 0.15f; // seconds of game time between two looks for the car

    engine::Event<> pathChanged;                         // the route was made anew or given up
    engine::Event<const LanePoint&> closestPointChanged; // none: the car is far from every lane

    void Initialize();
    void Deinitialize();
    const engine::Ref<GPSConfig>& Config() const { return config; }

    // Where things are.
    LanePoint FindClosestGPSPoint(const engine::Vector3& position, float maxDistance) const; // see GPSMatcher
    PathSectionData FindClosestGPSPointsWithIntersect(const engine::Vector3& position,
                                                      bool checkForLineWidth);
    engine::Handle<TrafficLineGroup> GroupOf(const LanePoint& point) { return matcher.GroupOf(point); }
    const LanePoint& ClosestPoint() const { return closestPoint; } // where the car's section begins
    engine::Handle<TrafficLineGroup> ClosestGroup() { return GroupOf(closestPoint); }
    bool IsPlayerDrivingUpstream() const { return isPlayerDrivingUpstream; }

    static bool IsInYard(const engine::Vector3& position); // no traffic passes there

    // A car on a crossroad or just off its route keeps its last section until an update is forced, as leaving
    // a crossroad does. Who moves the car by hand forces one. It takes effect in the next frame.
    void FindClosestTrafficPointsToPlayer(bool forceNew);
    bool IsPlayerOnCrossroad() const { return isPlayerOnCrossroad; }
    void SetPlayerOnCrossroad(bool isOn);
    void AddGPSPlayerCar();

    // Guidance. Both answer false when there is nothing to guide to; a target that is too far changes
    // nothing.
    bool GuideToTargetPoint(const engine::Vector3& target);
    bool GuideToWaypoint();
    void Deactivate();
    void SetTargetPoint(const LanePoint& point, bool withUpdate);
    void OnWaypointVisited();
    bool IsGuidingThroughWaypoints() const { return guidingTroughWaypoints; }
    const LanePoint& CurrentTarget() const { return targetGPSPoint; } // of waypoints the first
    const Route& Path() const { return path; }
    engine::Handle<TrafficLineGroup> StartGroup() const { return startGroup; }
    bool FindsNoWay() const { return targetPoint && !isUpdateForced && path.empty(); }
    std::vector<engine::Vector3> WayToTarget() const; // that the arrows show; empty without one

    // Hidden arrows do not end the guidance.
    bool DrawPath() const { return drawPath; }
    void SetDrawPath(bool draw);
    const GPSPathDrawer& PathDrawer() const { return pathDrawer; }

private:
    void OnUpdate();
    void OnLevelUnloaded();
    void MatchPlayer(const engine::Vector3& position, const engine::Vector3& forward);
    bool IsOnRoute(const PathSectionData& match) const;
    bool HasMovedOn(const PathSectionData& match) const;
    bool IsCrossing(const PathSectionData& match, const engine::Vector3& position,
                    const engine::Vector3& forward) const;
    bool HasDrivenPast(const engine::Vector3& position) const; // where he left his route
    void PathUpdate(const PathSectionData& match);
    void UpdateRoute();
    bool IsPast(const LanePoint& target, const LanePoint& start);
    PathSectionData ShorterSide(const PathSectionData& near);
    void ChooseSideOfGoal(const engine::Vector3& car);
    LanePoint OtherSideOf(const LanePoint& point);
    float LengthOfWay(const LanePoint& start, const LanePoint& target);
    void AppendWaypointPaths();
    void CachePathsForGPSWaypoints();
    std::optional<engine::Vector3> GoalNearby(const engine::Transform& car) const;
    std::optional<engine::Vector3> GateInYard(const engine::Transform& car) const;
    void UpdateTimeOnCurve(const engine::Vector3& position);

    engine::Ref<GPSConfig> config;
    GPSMatcher matcher{0};
    TrafficAStar trafficAStar;
    GPSPathDrawer pathDrawer;

    LanePoint closestPoint, closestNextPoint;
    float timeOnCurve = 0; // the share of that section which is driven
    bool isPlayerOnCrossroad = false;
    bool isPlayerDrivingUpstream = false;
    bool isUpdateForced = false;
    float sinceUpdate = 0; // seconds

    LanePoint targetGPSPoint;
    LanePoint targetPoint;       // where the route leads now
    engine::Vector3 targetPlace; // that it was made for, unless it leads through waypoints
    bool guidingTroughWaypoints = false;
    bool drawPath = true;
    Route path;
    engine::Handle<TrafficLineGroup> startGroup;
};

} // namespace TrafficSystem::GPS
