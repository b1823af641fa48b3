/*
 * Declares the lane follower that a behaviour owns or uses together with its manager, and the
 * state behind it. The position is currentGroup with currentPointId, while the choice of the next
 * lane lies in the public fields of the base. The lane's count of its users is shared by all
 * followers, so this one keeps note of whether it is in it.
 */
#pragma once

#include "game/world/traffic/IRouteWrapper.h"

namespace TrafficSystem {

class BaseTrafficBehaviour;
class ITrafficManager;

// The follower of all cars and people that keep to lanes.
class RouteWrapperTraffic_v2 : public IRouteWrapper {
    DESCRIBED(RouteWrapperTraffic_v2)

public:
    RouteWrapperTraffic_v2(BaseTrafficBehaviour& behaviour, PointType trafficPointType,
                           ITrafficManager& manager);
    // A follower destroyed while on a lane would otherwise stay in its count for good and make the
    // lane look fuller to others.
    ~RouteWrapperTraffic_v2() override { LeaveCount(); }

    void InitRoute(const engine::Ref<SpawnPoint>& spawnPoint,
                   const engine::Ref<TrafficRoute>& trafficRoute) override;
    void InitRoute(const TrafficPointData& pointData, engine::Handle<TrafficLineGroup> initialGroup) override;
    void SetTriggeredStartEvent() override;
    void OnDisableBehaviour() override;

    engine::Handle<TrafficLineGroup> GetCurrentGroup() const override { return currentGroup; }
    void SetCurrentGroup(engine::Handle<TrafficLineGroup> group) override;
    engine::Ref<TrafficPointData> GetCurrentPoint() const override;
    bool HasNextPoint() const override;
    engine::Ref<TrafficPointData> GetNextPoint() override;

    const Connections& GetNextGroups() const override;
    bool HasNextGroup() const override;
    engine::Handle<TrafficLineGroup> GetNextGroup() const override;
    int GetNextCrossroadDirection(const Connections& connections) override;
    Direction GetCrossroadDirection(CrossroadSide nextSide) const override;

    bool HasGreenLight() override;
    void RemoveFromCrossroad(const engine::Handle<TrafficCrossing>& crossing) override;

private:
    // Needs a lane behind the connection, and one that is open unless disabled routes are allowed.
    bool IsUsable(const GroupConnection& connection) const;
    engine::Handle<TrafficLineGroup> NextOnPath() const;
    void ChooseEmptiest(const Connections& connections);
    // May be called repeatedly; only the first call after a lane was set has an effect.
    void LeaveCount();
    void OnGroupTriggered(int routeIndex);

    engine::Handle<BaseTrafficBehaviour> behaviour;
    PointType trafficPointType;
    engine::Handle<ITrafficManager> manager;
    bool useDisabledRoutes;

    engine::Handle<TrafficLineGroup> currentGroup; // stays known while it is out of the traffic
    bool isCounted = false;                        // in that one's ObjectsOnGroup
    // An index into the points of currentGroup, so it has meaning only together with that lane.
    int currentPointId = 0;
    engine::Subscription trigger;
};

} // namespace TrafficSystem
