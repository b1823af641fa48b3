#pragma once

#include "engine/scene/Component.h"
#include "game/world/roads/GroupConnection.h"
#include "game/world/roads/TrafficPointData.h"

namespace TrafficSystem {

// A lane for cars, the GPS or people: its points in order, and the lanes that may follow it.
class TrafficLineGroup : public engine::Component {
    DESCRIBED(TrafficLineGroup)

public:
    using Connections = std::vector<engine::Ref<GroupConnection>>;

    // All lanes of a network that exist, the oldest first. Ids are unique, but no places in this list.
    static const std::vector<engine::Handle<TrafficLineGroup>>& TrafficLineGroups(PointType type);
    static engine::Handle<TrafficLineGroup> FindGroup(PointType type, std::string_view guid);
    static engine::Handle<TrafficLineGroup> FindGroup(PointType type, int groupId);
    static const std::vector<std::string>& SortedTrafficLineGuid(PointType type); // the same on every machine
    static int RegistryVersion(PointType type); // changes when lanes come or go

    std::string GUID; // by which routes and lists of closed streets name it
    PointType pointType = PointType::Traffic;
    TrafficLine trafficLine = TrafficLine::Right;
    std::vector<engine::Ref<TrafficPointData>> points;
    Connections nextGroups;
    engine::Handle<TrafficCrossing> crossing;           // at which it ends, or none
    CrossroadSide incomingSide = CrossroadSide::Top;    // the arm by which it enters that one
    CrossroadSide outgoingSide = CrossroadSide::Bottom; // the arm by which it left the one before
    int groupType = 0;                                  // lane number, 0 at the kerb
    float maxAllowedSpeed = 60;                         // km/h
    float lineWidth = 4;                                // metres
    float lineDistance = 0;                             // metres, the GPS's cost of driving it
    engine::Handle<engine::SceneObject> speedLimitSign;
    bool stopSign = false; // it ends at one
    engine::Handle<engine::SceneObject> stopSignObject;

    // For tools that make lanes.
    bool generateSpeedSign = true;
    bool lockGroupConnections = false;
    bool autoIncommingSide = true;
    bool autoOutgoingSide = true;

    // Kept while the game runs.
    int GroupId = 0;
    int ObjectsOnGroup = 0;
    bool Disabled = false; // closed to the choice of routes
    bool CachedForOptional = false;
    std::vector<engine::Handle<TrafficLineGroup>> SideLines; // the GPS lanes beside it

    // Scratch of the route search.
    float AStarCost = 0;
    engine::Handle<TrafficLineGroup> AStarParent;
    engine::Handle<TrafficLineGroup> FinalAStarParent;
    bool AStarVisited = false;

    // The connections that lead to a lane of this network, with `disabled` as it was at the last level load.
    const Connections& NextGroups();
    void CacheNextGroups();
    void AddNextGroupConnection(engine::Ref<GroupConnection> connection); // unless one has the same target
    void SetSpeedOnSign();

    // It is ready as soon as its scene has woken, before anybody hears of a level.
    void OnCreated() override;
    void OnStarted() override { SetSpeedOnSign(); } // the sign may wake after it
    void OnDestroyed() override;

private:
    void Register();
    void PlacePoints();
    void FindSideLines();

    Connections nextGroupsCached;
    int cachedInLevel = -1;
};

} // namespace TrafficSystem
