/*
 * Keeps a registry of lanes for each point type and readies each lane as it is created. Creation
 * puts the lane in its registry under a rising id, gives its points their world placement, gathers
 * side lanes for the GPS and filters the outgoing connections. Each arrival or removal raises the
 * network's version, which tells the sorted GUID list when it is stale. A count of level loads
 * does the same for the filtered connections.
 */
#include "game/world/roads/TrafficLineGroup.h"

#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "game/common/GameplayEvents.h"
#include "game/world/roads/ISpeedSign.h"
#include "game/world/roads/TrafficCrossing.h"

namespace TrafficSystem {

using namespace engine;

DESCRIBE(TrafficLineGroup) {
    c.Base<Component>();
    c.FIELD(GUID).FIELD(pointType).FIELD(trafficLine).FIELD(points).FIELD(nextGroups);
    c.FIELD(crossing).FIELD(incomingSide).FIELD(outgoingSide).FIELD(groupType);
    c.FIELD(maxAllowedSpeed).FIELD(lineWidth).FIELD(lineDistance);
    c.FIELD(speedLimitSign).FIELD(stopSign).FIELD(stopSignObject);
    c.FIELD(generateSpeedSign).FIELD(lockGroupConnections).FIELD(autoIncommingSide).FIELD(autoOutgoingSide);
}

DESCRIBE(ISpeedSign) {}

namespace {

struct Network {
    std::vector<Handle<TrafficLineGroup>> groups; // by rising id
    int version = 0;
    std::vector<std::string> sortedGuids;
    int sortedVersion = 0;
    int nextId = 0;
};

Network& NetworkOf(PointType type) {
    static std::array<Network, PointTypeCount> networks;
    // at() throws for a type outside the array instead of touching foreign memory.
    return networks.at(std::size_t(type));
}

// One count for all lanes spares each a handler of its own.
int LevelsLoaded() {
    // Counting starts with the first call, so the number is good only for telling whether a level
    // has loaded in between.
    static int count = 0;
    static Subscription counting = Lotmark::GameplayEvents::LevelLoaded.Add([] { ++count; });
    return count;
}

auto PlaceOfId(const std::vector<Handle<TrafficLineGroup>>& groups, int groupId) {
    return std::ranges::lower_bound(groups, groupId, {},
                                    [](const Handle<TrafficLineGroup>& group) { return group->GroupId; });
}

} // namespace

const std::vector<Handle<TrafficLineGroup>>& TrafficLineGroup::TrafficLineGroups(PointType type) {
    return NetworkOf(type).groups;
}

Handle<TrafficLineGroup> TrafficLineGroup::FindGroup(PointType type, std::string_view guid) {
    for (const Handle<TrafficLineGroup>& group : TrafficLineGroups(type)) {
        if (group->GUID == guid) return group;
    }
    return nullptr;
}

Handle<TrafficLineGroup> TrafficLineGroup::FindGroup(PointType type, int groupId) {
    const std::vector<Handle<TrafficLineGroup>>& groups = TrafficLineGroups(type);
    auto found = PlaceOfId(groups, groupId);
    // The binary search gives the first id not below the one sought, hence the second test: with
    // lanes 0 and 2 left, a search for 1 lands on 2 and must return null.
    return found != groups.end() && (*found)->GroupId == groupId ? *found : nullptr;
}

const std::vector<std::string>& TrafficLineGroup::SortedTrafficLineGuid(PointType type) {
    Network& network = NetworkOf(type);
    // The exchange marks the list as current while it reads the old mark: with 3 stored and
    // version 5 it stores 5, sees 3 and rebuilds; the next call sees 5 and returns at once.
    if (std::exchange(network.sortedVersion, network.version) == network.version) return network.sortedGuids;
    network.sortedGuids.clear();
    for (const Handle<TrafficLineGroup>& group : network.groups) network.sortedGuids.push_back(group->GUID);
    std::ranges::sort(network.sortedGuids);
    return network.sortedGuids;
}

int TrafficLineGroup::RegistryVersion(PointType type) {
    return NetworkOf(type).version;
}

const TrafficLineGroup::Connections& TrafficLineGroup::NextGroups() {
    if (cachedInLevel != LevelsLoaded()) CacheNextGroups();
    return nextGroupsCached;
}

void TrafficLineGroup::CacheNextGroups() {
    cachedInLevel = LevelsLoaded();
    nextGroupsCached.clear();
    for (const Ref<GroupConnection>& connection : nextGroups) {
        if (!connection || !connection->group) continue;
        const TrafficLineGroup& target = *connection->group;
        // This is written even for targets that the next line leaves out of the cached list.
        connection->disabled = target.Disabled;
        if (target.pointType == pointType && !target.points.empty()) nextGroupsCached.push_back(connection);
    }
}

// The cached list stays as it is, so NextGroups() shows the addition only after the next
// CacheNextGroups().
void TrafficLineGroup::AddNextGroupConnection(Ref<GroupConnection> connection) {
    auto isSame = [&](const Ref<GroupConnection>& known) { return known->group == connection->group; };
    if (std::ranges::none_of(nextGroups, isSame)) nextGroups.push_back(connection);
}

void TrafficLineGroup::SetSpeedOnSign() {
    Handle<ISpeedSign> sign = speedLimitSign ? speedLimitSign->GetBelow<ISpeedSign>() : nullptr;
    if (sign) sign->SetSpeedText(int(maxAllowedSpeed));
}

// Register() must precede PlacePoints(), which copies the new GroupId into every point.
void TrafficLineGroup::OnCreated() {
    Register();
    PlacePoints();
    if (pointType == PointType::GPS) FindSideLines();
    CacheNextGroups();
}

void TrafficLineGroup::OnDestroyed() {
    // pointType must still be what it was at creation, or the lane would be sought in the wrong
    // network.
    Network& network = NetworkOf(pointType);
    std::erase_if(network.groups,
                  [this](const Handle<TrafficLineGroup>& group) { return !group || group.Get() == this; });
    ++network.version;
    // Ids restart only once the list is empty; earlier, a new lane with a low id would land at the
    // end and break the order that PlaceOfId() searches by.
    if (network.groups.empty()) network.nextId = 0;
}

void TrafficLineGroup::Register() {
    Network& network = NetworkOf(pointType);
    GroupId = network.nextId++;
    network.groups.push_back(this);
    ++network.version;
}

void TrafficLineGroup::PlacePoints() {
    Vector3 origin = Transform().Position(), angles = Transform().Angles();
    for (int i = 0; i < std::ssize(points); ++i) {
        TrafficPointData& point = *points[i];
        point.groupId = GroupId;
        point.pointId = i;
        // Offsets are added along the world axes, whatever the lane's own rotation: a lane at x
        // 100 with a point at x 5 gives 105.
        point.cachedGlobalPosition = origin + point.position;
        point.cachedGlobalRotation = angles + point.rotation;
    }
    if (pointType == PointType::GPS && !points.empty()) points.front()->newGroup = true;
}

void TrafficLineGroup::FindSideLines() {
    if (!Object().Parent()) return;
    SideLines = Object().Parent()->GetAllBelow<TrafficLineGroup>();
    std::erase_if(SideLines, [this](const Handle<TrafficLineGroup>& other) {
        return other.Get() == this || other->trafficLine != trafficLine;
    });
}

} // namespace TrafficSystem
