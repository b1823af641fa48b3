#pragma once

#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficRoute.h"

namespace TrafficSystem {

// Walks the lanes for one car or person: hands out the next point, chooses the way at a lane's end, and asks
// the crossroad there. The rewind reads and restores what is public here.
class IRouteWrapper : public engine::Described {
    DESCRIBED(IRouteWrapper)

public:
    using Connections = TrafficLineGroup::Connections;

    engine::Ref<TrafficRoute> StartingTrafficRoute;
    engine::Ref<SpawnPoint> StartingSpawnPoint;
    engine::Handle<TrafficCrossing> LastCrossing; // that it asked last
    int NextCrossroadDirection = -1; // the chosen one among the next groups; -1 before the choice
    int CurrentGroupOnPath = 0;      // the place of its lane in the starting route

    virtual void InitRoute(const engine::Ref<SpawnPoint>& spawnPoint,
                           const engine::Ref<TrafficRoute>& trafficRoute) = 0;
    // Without a group it takes that of the point.
    virtual void InitRoute(const TrafficPointData& pointData,
                           engine::Handle<TrafficLineGroup> initialGroup) = 0;
    virtual void SetTriggeredStartEvent() = 0;
    virtual void OnDisableBehaviour() = 0; // it leaves its lane's count and its crossroad

    virtual engine::Handle<TrafficLineGroup> GetCurrentGroup() const = 0;
    virtual void SetCurrentGroup(engine::Handle<TrafficLineGroup> group) = 0; // keeps ObjectsOnGroup right
    virtual engine::Ref<TrafficPointData> GetCurrentPoint() const = 0;
    virtual bool HasNextPoint() const = 0; // on this lane
    // Moves on, at a lane's end into the chosen next one. None, with a warning, where there is none.
    virtual engine::Ref<TrafficPointData> GetNextPoint() = 0;

    virtual const Connections& GetNextGroups() const = 0;
    virtual bool HasNextGroup() const = 0;
    virtual engine::Handle<TrafficLineGroup> GetNextGroup() const = 0;         // none before the choice
    virtual int GetNextCrossroadDirection(const Connections& connections) = 0; // makes the choice
    virtual Direction GetCrossroadDirection(CrossroadSide nextSide) const = 0;

    // At the lane's end: whether it may go on. If not, the crossroad releases it later.
    virtual bool HasGreenLight() = 0;
    virtual void RemoveFromCrossroad(const engine::Handle<TrafficCrossing>& crossing) = 0; // it is through
};

} // namespace TrafficSystem
