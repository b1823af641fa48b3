/*
 * Finds the section of lane, a pair of successive points, that a car or a position belongs to. A
 * quadtree gives the points around, CheckSection turns each section into a squared distance, and
 * Contest weighs these by heading, route and the last match. The search for a car tries
 * FindBeforeEntrance first, then the contest, and falls back to the plain nearest section only if
 * the car had no point before. Lanes are looked up in groupsById, which FollowRegistry brings up
 * to date before each use.
 */
#include "game/world/gps/GPSMatcher.h"

#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficUtils.h"

#include <algorithm>

namespace TrafficSystem::GPS {

using namespace engine;

namespace {

// Stands for a section out of reach; being infinite, it can't be nearer than any other.
constexpr float offTheLane = std::numeric_limits<float>::infinity();

// Weighs the sections around one car against each other.
class Contest {
public:
    Contest(const MatchedCar& car, const Route& path) : car(car), path(path) {}

    void CheckTwoPoints(const LanePoint& p1, const LanePoint& p2, const Handle<TrafficLineGroup>& group) {
        constexpr float preferredWeight = 0.8f, preferredBonus = 0.3f, leastAlong = -0.3f;
        float distance = GPSMatcher::CheckSection(*p1, *p2, car.position, true, *group);
        if (distance == offTheLane || IsOtherConnection(p1, p2)) return;
        bool isPreferred = IsPreferred(*p1, *p2, group);
        // The distance is squared, so the weight works on squares: a preferred section 10 m away
        // counts 80 instead of 100 and beats another 9 m away, which counts 81.
        if (isPreferred) distance *= preferredWeight;
        if (distance >= best.closestDistance) return;
        float along = Dot(car.forward, (p2->Position() - p1->Position()).Normalized());
        // A preferred section is taken along down to a cosine of -0.6, about 127 degrees off the
        // car's heading, any other down to -0.3, about 107 degrees. Beyond that the car counts as
        // driving against it.
        if (along + (isPreferred ? preferredBonus : 0) > leastAlong)
            TakeAlong(p1, p2, distance);
        else
            TakeUpstream(p1, p2, distance);
    }

    PathSectionData Winner() {
        // A section along the heading wins even over a nearer one upstream. If there is none, the
        // upstream pair moves into its place, while its distance stays in closestUpstreamDistance.
        if (best.closestPoint) return best;
        best.closestPoint = best.closestPointUpstream;
        best.closestNextPoint = best.closestNextPointUpstream;
        return best;
    }

private:
    bool WasMatched() const { return car.closestPoint && car.closestNextPoint; }

    // Between two lanes, a car stays off the connections that merely cross its own.
    bool IsOtherConnection(const LanePoint& p1, const LanePoint& p2) const {
        if (!WasMatched() || car.closestPoint->groupId == car.closestNextPoint->groupId) return false;
        // A connection that shares its first or last point with the car's own section stays in the
        // contest.
        return p1->groupId != p2->groupId && p1 != car.closestPoint && p2 != car.closestNextPoint;
    }

    bool IsPreferred(const TrafficPointData& p1, const TrafficPointData& p2,
                     const Handle<TrafficLineGroup>& group) const {
        // Without an earlier match all sections are preferred alike, so the weight favours none.
        if (!WasMatched()) return true;
        bool goesOn = p2.groupId == car.closestNextPoint->groupId ||
                      (path.size() > 1 && p2.groupId == path[1]->GroupId);
        // The car's own lane, its next one and the step between them are preferred; failing that,
        // a neighbour of one of the first two lanes of the route.
        if (p1.groupId == car.closestPoint->groupId && goesOn) return true;
        return (!path.empty() && TrafficUtils::IsNeighbor(group, path[0])) ||
               (path.size() > 1 && TrafficUtils::IsNeighbor(group, path[1]));
    }

    void TakeAlong(const LanePoint& p1, const LanePoint& p2, float distance) {
        best.closestPoint = p1;
        best.closestNextPoint = p2;
        best.closestDistance = distance;
        // The flag falls only if this section is at least as near as the best upstream one. A car
        // can thus get a section along its heading and still be marked as upstream.
        if (distance <= best.closestUpstreamDistance) best.upstream = false;
    }

    void TakeUpstream(const LanePoint& p1, const LanePoint& p2, float distance) {
        // Set before the test below, since whatever comes here is nearer than the best section
        // along the heading so far.
        best.upstream = true;
        if (distance >= best.closestUpstreamDistance) return;
        best.closestPointUpstream = p1;
        best.closestNextPointUpstream = p2;
        best.closestUpstreamDistance = distance;
    }

    const MatchedCar& car;
    const Route& path;
    PathSectionData best;
};

// Whether the car comes out where a yard's lane begins.
bool LeavesByEntrance(const MatchedCar& car, const TrafficLineGroup& yard) {
    constexpr float driveway = 25, aside = 3; // metres
    constexpr float against = -0.7f;          // cosine
    if (yard.points.size() < 2) return false;
    const Vector3 mouth = yard.points[0]->Position();
    const Vector3 inwards = (yard.points[1]->Position() - mouth).Normalized();
    // How far the car stands inside the yard, measured along its first section. With the mouth at
    // the origin and inwards along z, a car at (1, 0, 10) that faces -z has depth 10, is 1 m aside
    // and counts as leaving.
    const float depth = Dot(car.position - mouth, inwards);
    return depth > 0 && depth < driveway && Distance(car.position, mouth + inwards * depth) < aside &&
           Dot(car.forward, inwards) < against;
}

bool IsLastOf(const TrafficLineGroup& group, const TrafficPointData& point) {
    // Relies on pointId being the index of the point in its group.
    return point.pointId + 1 == std::ssize(group.points);
}

} // namespace

void GPSMatcher::FollowRegistry() {
    int version = TrafficLineGroup::RegistryVersion(PointType::GPS);
    if (std::exchange(registryVersion, version) == version) return;
    groupsById.clear();
    for (const Handle<TrafficLineGroup>& group : TrafficLineGroup::TrafficLineGroups(PointType::GPS)) {
        // Pads the gaps between ids with empty handles, so that the id is the index: ids 0, 1 and
        // 4 leave slots 2 and 3 empty. An id lower than one before it would cut off lanes already
        // entered.
        groupsById.resize(std::size_t(group->GroupId)); // ids rise
        groupsById.push_back(group);
    }
}

Handle<TrafficLineGroup> GPSMatcher::GroupOf(const LanePoint& point) {
    FollowRegistry();
    if (!point || point->groupId >= std::ssize(groupsById)) return nullptr;
    const Handle<TrafficLineGroup>& group = groupsById[std::size_t(point->groupId)];
    // The id of a lane that is gone may have passed to another.
    bool holdsIt =
        group && point->pointId < std::ssize(group->points) && group->points[point->pointId] == point;
    return holdsIt ? group : nullptr;
}

template <class Visitor>
void GPSMatcher::VisitPointsAround(const Vector3& position, const Visitor& visit) {
    FollowRegistry();
    Box around{position, Vector3::One() * (2 * searchDistance)};
    TrafficUtils::QuadTreeOfLanes(PointType::GPS)
        .VisitRange(around, [&](const LanePoint& point, const Vector3& at) {
            // Contains holds the visitor to the box, whatever VisitRange offers.
            if (around.Contains(at)) visit(point, groupsById[std::size_t(point->groupId)]);
        });
}

LanePoint GPSMatcher::FindClosestGPSPoint(const Vector3& position, float maxDistance) {
    return TrafficUtils::QuadTreeOfLanes(PointType::GPS).GetClosestPoint(position, maxDistance);
}

LanePoint GPSMatcher::FindClosestGPSPointOnGroup(const Vector3& position, const TrafficLineGroup& group,
                                                 float maxDistance) {
    if (group.Disabled || group.points.empty()) return nullptr;
    auto distanceTo = [&](const LanePoint& point) { return Distance(point->Position(), position); };
    // The minimum of an empty range is undefined, hence the test for points above.
    LanePoint nearest = std::ranges::min(group.points, {}, distanceTo);
    return distanceTo(nearest) < maxDistance ? nearest : nullptr;
}

float GPSMatcher::CheckSection(const TrafficPointData& p1, const TrafficPointData& p2, const Vector3& target,
                               bool checkForLineWidth, const TrafficLineGroup& group) {
    Vector3 section = p2.Position() - p1.Position(), toTarget = target - p1.Position();
    float along = Dot(toTarget, section), whole = Dot(section, section);
    bool isBeside = whole > 0 && along >= 0 && along <= whole;
    // Beside the section the gap runs from the foot of the perpendicular, elsewhere from the
    // middle, which makes a section costly once it is passed. On one 10 m long, a target 2 m to
    // the side of its middle gives 4, but one 1 m past its end gives 36, not 1. Two points in one
    // place have a zero section, and the gap is then the distance to them.
    Vector3 gap = toTarget - section * (isBeside ? along / whole : 0.5f);
    // Compared in squares to match the result: a lane 3 m wide reaches 12 m, or 144.
    float squared = Dot(gap, gap), reach = 4 * group.lineWidth;
    return checkForLineWidth && squared > reach * reach ? offTheLane : squared;
}

PathSectionData GPSMatcher::FindClosestGPSPointsWithIntersect(const Vector3& position, bool checkForLineWidth,
                                                              const Route& path) {
    PathSectionData best;
    VisitPointsAround(position, [&](const LanePoint& point, const Handle<TrafficLineGroup>& group) {
        auto offer = [&](const LanePoint& p1, const LanePoint& p2) {
            float distance = CheckSection(*p1, *p2, position, checkForLineWidth, *group);
            if (distance >= best.closestDistance) return;
            best.closestPoint = p1;
            best.closestNextPoint = p2;
            best.closestDistance = distance;
        };
        if (!IsLastOf(*group, *point)) {
            offer(point, group->points[point->pointId + 1]);
        } else {
            for (const Ref<GroupConnection>& way : group->NextGroups()) {
                // A route of two lanes or more admits only the connection from its first to its
                // second; a shorter one admits all.
                bool isWanted = path.size() < 2 || (path[0] == group && path[1] == way->group);
                if (way->group && isWanted) offer(point, way->group->points.front());
            }
        }
        // The point before may lie outside the box and never be visited itself. Where both are
        // visited, the section is offered twice, and the second offer fails as equal.
        if (point->pointId > 0) offer(group->points[point->pointId - 1], point);
    });
    return best;
}

PathSectionData GPSMatcher::FindClosestGPSPointsWithIntersect(const MatchedCar& car, const Route& path) {
    if (PathSectionData street = FindBeforeEntrance(car); street.closestPoint) return street;
    Contest contest(car, path);
    // The car's present section goes first, even if its points lie outside the box. Another in the
    // same direction must then be strictly nearer by weighted distance to replace it.
    if (Handle<TrafficLineGroup> group = GroupOf(car.closestPoint); group && car.closestNextPoint)
        contest.CheckTwoPoints(car.closestPoint, car.closestNextPoint, group);
    auto isOpenTo = [&](const Handle<TrafficLineGroup>& group) {
        // Asked only at the last point of a lane: on a route, connections must join lanes that are
        // on it, while the sections inside other lanes still compete.
        return path.size() < 2 || std::ranges::find(path, group) != path.end();
    };
    VisitPointsAround(car.position, [&](const LanePoint& point, const Handle<TrafficLineGroup>& group) {
        if (group->Disabled) return; // so that who faces a closed way is led back beside it
        if (!IsLastOf(*group, *point))
            return contest.CheckTwoPoints(point, group->points[point->pointId + 1], group);
        if (!isOpenTo(group)) return;
        for (const Ref<GroupConnection>& way : group->NextGroups()) {
            if (way->group && isOpenTo(way->group))
                contest.CheckTwoPoints(point, way->group->points.front(), group);
        }
        // A long last section may begin outside of the box.
        if (point->pointId > 0) contest.CheckTwoPoints(group->points[point->pointId - 1], point, group);
    });
    PathSectionData found = contest.Winner();
    // A car that had a point before gets an empty result rather than a section out of reach.
    if (found.closestPoint || car.closestPoint) return found;
    // No limit by lane width and no route here, so the nearest section in the box is taken however
    // far it is from the car.
    found = FindClosestGPSPointsWithIntersect(car.position, false, {}); // in the middle of a yard
    found.isBesideRoads = true;
    return found;
}

// Looks for a street lane that ends at the entrance by which the car comes out: its last point
// must lead right into the yard and also straight on. The section returned is the step straight on
// past the entrance, so the car is matched to the street and not to the yard's lane that it drives
// against.
PathSectionData GPSMatcher::FindBeforeEntrance(const MatchedCar& car) {
    PathSectionData street;
    VisitPointsAround(car.position, [&](const LanePoint& point, const Handle<TrafficLineGroup>& group) {
        if (group->Disabled || group->crossing || !IsLastOf(*group, *point)) return;
        auto laneTo = [&](Direction direction) -> Handle<TrafficLineGroup> {
            const TrafficLineGroup::Connections& ways = group->NextGroups();
            const auto way = std::ranges::find(ways, direction, &GroupConnection::direction);
            return way == ways.end() ? nullptr : (*way)->group;
        };
        const Handle<TrafficLineGroup> yard = laneTo(Direction::Right), onwards = laneTo(Direction::Straight);
        if (!yard || !onwards || !LeavesByEntrance(car, *yard)) return;
        street.closestPoint = point;
        street.closestNextPoint = onwards->points.front();
        street.isBesideRoads = true;
    });
    return street;
}

// Finds the nearest section of a lane in the opposite direction, beside the middle of the given
// one. Both points of that section must be set, as they are read without a check.
PathSectionData GPSMatcher::FindAcross(const PathSectionData& section) {
    constexpr float against = -0.9f, lanesApart = 1.5f;
    const Vector3 from = section.closestPoint->Position(), to = section.closestNextPoint->Position();
    const Vector3 middle = (from + to) / 2;
    PathSectionData across;
    VisitPointsAround(middle, [&](const LanePoint& point, const Handle<TrafficLineGroup>& group) {
        if (group->Disabled || IsLastOf(*group, *point)) return;
        const LanePoint& next = group->points[point->pointId + 1];
        // A cosine above -0.9 is more than about 26 degrees away from the exact opposite.
        if (Dot((next->Position() - point->Position()).Normalized(), (to - from).Normalized()) > against)
            return;
        const float reach = lanesApart * group->lineWidth;
        // The width check is off because the reach here is tighter: 1.5 widths, so 4.5 m for a
        // lane 3 m wide, against the 4 widths in CheckSection.
        const float distance = CheckSection(*point, *next, middle, false, *group);
        if (distance > reach * reach || distance >= across.closestDistance) return;
        across.closestPoint = point;
        across.closestNextPoint = next;
        across.closestDistance = distance;
    });
    return across;
}

} // namespace TrafficSystem::GPS
