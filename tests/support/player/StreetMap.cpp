/*
 * Turns the GPS traffic lanes of the loaded scene into a graph of points, finds points for a given
 * pose, and works out ways from point to point. The constructor lays all lanes first, each as a
 * run of successive indices, and only then links them, since a link needs both its ends. Each
 * point carries the effort of the metre that leads into it, and an effort above 1 also marks it as
 * lying between lanes. The queries leave the graph unchanged.
 */
#include "tests/support/player/StreetMap.h"

#include "engine/physics/Collider.h"
#include "engine/physics/Queries.h"
#include "engine/scene/Scene.h"
#include "game/world/roads/CrossroadSegment.h"
#include "game/world/roads/GroupConnection.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/roads/TrafficLineGroup.h"

#include <queue>

namespace Lotmark {

using namespace engine;
using TrafficSystem::TrafficLineGroup;
using TrafficSystem::TransitionType;

namespace {

constexpr int stopLineGap = 5;       // metres before the end of a lane
constexpr int laneChange = 24;       // metres
constexpr float longCar = 5.5f;      // metres, as the cab of a truck
constexpr float farthestLane = 60;   // metres
constexpr float metresPerRadian = 6; // that a difference in heading is worth

constexpr float shortestCrossing = 15; // metres; nearer lanes are one

// What a metre costs, in metres of a lane. Out of a junction he takes the lane that it leads into, or the one
// beside that where a place lies too soon to change lanes.
constexpr float onLane = 1, betweenLanes = 1.5f, intoTheOtherLane = 5;

std::vector<Vector3> ControlsOf(TransitionType type, const Vector3& first, const Vector3& second) {
    if (type == TransitionType::Line) return {};
    return type == TransitionType::CurveBezier2 ? std::vector{first} : std::vector{first, second};
}

// Each round moves the controls towards their successors by t and drops the last, until one is
// left: at t = 0.5 the values 0, 4, 4 become 2, 4 and then 3. Two controls give a straight line.
Vector3 OnCurve(std::vector<Vector3> controls, float t) {
    for (; controls.size() > 1; controls.pop_back()) {
        for (std::size_t i = 0; i + 1 < controls.size(); ++i)
            controls[i] = Lerp(controls[i], controls[i + 1], t);
    }
    return controls.front();
}

// Neither a wall nor a kerb lies between them.
bool IsOpenBetween(const Vector3& a, const Vector3& b) {
    std::array<RayHit, 4> hits;
    int count = RaycastAll(a + Vector3::Up() * 0.08f, b - a, Distance(a, b), {.triggers = false}, hits);
    return std::all_of(hits.begin(), hits.begin() + count,
                       [](const RayHit& hit) { return bool(hit.collider->Body()); });
}

// Lanes are made of straight pieces, and nobody steers in jerks.
void RoundOff(std::vector<WayPoint>& points) {
    for (int round = 0; round < 4; ++round) {
        // Without the copy a point would be averaged with its already smoothed predecessor. The
        // ends stay put; of the values 0, 0, 3 the middle one becomes 1.
        const std::vector<WayPoint> before = points;
        for (std::size_t i = 1; i + 1 < points.size(); ++i)
            points[i].pose.place =
                (before[i - 1].pose.place + before[i].pose.place + before[i + 1].pose.place) / 3;
    }
}

} // namespace

StreetMap::StreetMap(float carLength) {
    std::vector<Handle<TrafficLineGroup>> groups = scenes.FindAll<TrafficLineGroup>();
    std::erase_if(groups,
                  [](const auto& group) { return group->pointType != TrafficSystem::PointType::GPS; });
    std::map<const TrafficLineGroup*, Lane> lanes;
    for (const Handle<TrafficLineGroup>& group : groups) lanes[group.Get()] = AddLane(*group);
    for (const Handle<TrafficLineGroup>& group : groups) {
        const Lane& lane = lanes[group.Get()];
        const Vector3 origin = group->Transform().Position();
        for (const Ref<TrafficSystem::GroupConnection>& next : group->nextGroups) {
            const int entered = lanes.at(next->group.Get()).first;
            const std::vector<Vector3> bend =
                ControlsOf(next->transitionType, origin + next->curvePoint, origin + next->curvePoint2);
            // A short, straight link counts as the same lane going on: it costs no more and is not
            // marked as between lanes.
            const bool isJoint =
                bend.empty() && Distance(PoseOf(lane.last).place, PoseOf(entered).place) < shortestCrossing;
            Link(lane.last, entered, bend, isJoint ? onLane : betweenLanes);
            if (isJoint || carLength > longCar) continue; // that bend is too tight for a long one
            for (const Handle<TrafficLineGroup>& beside : next->group->SideLines)
                Link(lane.last, lanes.at(beside.Get()).first, bend, intoTheOtherLane);
        }
        for (const Handle<TrafficLineGroup>& beside :
             group->Object().Parent()->GetAllBelow<TrafficLineGroup>()) {
            // For a group that is no GPS lane this inserts a Lane from 0 to 0; `end` is then
            // negative and no link is made. A std::map keeps its references over an insertion, so
            // `lane` stays valid.
            const Lane& other = lanes[beside.Get()];
            if (std::abs(beside->groupType - group->groupType) != 1) continue;
            // If the lanes span 80 and 70 indices, `end` is 65: a short car may change from 0 to
            // 24 and from 24 to 48, but not from 48 to 72. A long car gets the first change only.
            const int end = std::min(lane.last - lane.first, other.last - other.first) - stopLineGap;
            const int latest = carLength > longCar ? 0 : end;
            for (int along = 0; along + laneChange < end && along <= latest; along += laneChange) {
                int from = lane.first + along, to = other.first + along + laneChange;
                Link(from, to,
                     {PoseOf(from).After(laneChange / 3).place, PoseOf(to).After(-laneChange / 3).place},
                     betweenLanes);
            }
        }
    }
}

StreetMap::Lane StreetMap::AddLane(const TrafficLineGroup& group) {
    const Vector3 origin = group.Transform().Position();
    const TrafficSystem::TrafficPointData& first = *group.points.front();
    Lane lane = {int(nodes.size()), int(nodes.size())};
    // From km/h to m/s: 50 becomes 13.9. AddCurve hands the limit on to the points that follow.
    nodes.push_back({{.pose = {origin + first.position, ToRadians(first.rotation.y)},
                      .limit = group.maxAllowedSpeed / 3.6f}});
    for (const Ref<TrafficSystem::TrafficPointData>& point : std::span(group.points).subspan(1)) {
        std::vector<Vector3> controls =
            ControlsOf(point->transitionType, point->curvePoint1, point->curvePoint2);
        controls.push_back(origin + point->position);
        lane.last = AddCurve(lane.last, controls, onLane);
    }
    // Points lie about a metre apart, so indices serve as metres here. A lane shorter than the gap
    // has its line at its first point.
    WayPoint& line = nodes[std::size_t(std::max(lane.last - stopLineGap, lane.first))].point;
    if (group.crossing && !group.crossing->crossroadSegments.empty())
        line.lights = group.crossing->crossroadSegments.at(std::size_t(group.incomingSide));
    line.isStopLine = line.lights || group.stopSign;
    return lane;
}

// A curve is never longer than the line through its controls, so that length, rounded up, gives
// the number of points: 7.2 m make 8. With no length, `from` itself is the answer.
int StreetMap::AddCurve(int from, std::vector<Vector3> controls, float effort) {
    controls.insert(controls.begin(), PoseOf(from).place);
    float length = 0;
    for (std::size_t i = 1; i < controls.size(); ++i) length += Distance(controls[i - 1], controls[i]);
    const int count = int(std::ceil(length));
    for (int i = 1; i <= count; ++i) {
        // This reference outlives the push_back below because a std::deque does not move its
        // elements when it grows at the end; in a std::vector it would dangle.
        Node& before = nodes[std::size_t(from)];
        Vector3 place = OnCurve(controls, float(i) / float(count));
        from = int(nodes.size());
        before.next.push_back(from);
        nodes.push_back(
            {{.pose = {place, YawOf(place - before.point.pose.place)}, .limit = before.point.limit}, effort});
    }
    return from;
}

void StreetMap::Link(int from, int to, std::vector<Vector3> controls, float effort) {
    controls.push_back(PoseOf(to).place);
    int last = AddCurve(from, controls, effort);
    nodes[std::size_t(last)].next.push_back(to + 1); // it lies on `to`, and stands for it
}

// Distance and heading share one allowance of 1.5 m, a radian counting as 3 m. Right on a point a
// car may stand askew by almost half a radian; a lane the other way costs 9.4 and never matches.
std::optional<int> StreetMap::Under(const GroundPose& pose) const {
    std::optional<int> best;
    float nearest = 1.5f;
    for (int i = 0; i < std::ssize(nodes); ++i) {
        float off =
            Distance(PoseOf(i).place, pose.place) + 3 * std::abs(TurnBetween(PoseOf(i).yaw, pose.yaw));
        if (off < nearest) nearest = off, best = i;
    }
    return best;
}

std::optional<int> StreetMap::Crossing(const Vector3& place) const {
    auto nearest = std::ranges::min_element(
        nodes, {}, [&](const Node& node) { return Distance(node.point.pose.place, place); });
    if (nearest == nodes.end() || !nearest->IsBetweenLanes() ||
        Distance(nearest->point.pose.place, place) > 3)
        return std::nullopt;
    return int(nearest - nodes.begin());
}

std::optional<int> StreetMap::Beside(const GroundPose& pose, float ahead) const {
    std::optional<int> best;
    float least = std::numeric_limits<float>::infinity();
    for (int i = 0; i < std::ssize(nodes); ++i) {
        const GroundPose& point = PoseOf(i);
        if (nodes[std::size_t(i)].IsBetweenLanes() || FlatDistance(point.place, pose.place) > farthestLane)
            continue;
        // The point is first moved along its heading, so with `ahead` at 10 the best one lies
        // about 10 m before the pose.
        float cost = FlatDistance(point.After(ahead).place, pose.place) +
                     metresPerRadian * std::abs(TurnBetween(point.yaw, pose.yaw));
        // The ray is cast only for a point that would win. A walled-off lane at 5 m then costs 65
        // and loses to an open one at 40, but still wins if there is no other.
        if (cost < least && !IsOpenBetween(point.place, pose.place)) cost += farthestLane;
        if (cost < least) least = cost, best = i;
    }
    return best;
}

std::optional<int> StreetMap::StraightBefore(const GroundPose& pose) const {
    constexpr float aside = 4, beyond = 15; // metres; nearer, the lane passes beside it
    std::optional<int> best;
    float nearest = farthestLane;
    for (int i = 0; i < std::ssize(nodes); ++i) {
        const GroundPose& point = PoseOf(i);
        const Vector3 way = pose.place - point.place;
        const float ahead = Dot(way, point.Forward());
        if (ahead > 0 && ahead < nearest && std::abs(Dot(way, point.Right())) < aside &&
            std::abs(TurnBetween(point.yaw, pose.yaw)) < 0.03f)
            nearest = ahead, best = i;
    }
    // A lane that runs on past the pose has a point just before it, so `nearest` is small and the
    // answer is none. One that ends 20 m short gives its last point. Without a match `best` is
    // empty.
    return nearest > beyond ? best : std::nullopt;
}

std::optional<std::pair<int, int>> StreetMap::TurningPlace(const GroundPose& from) const {
    constexpr float widest = 10, quiet = 14;           // metres, m/s
    constexpr int farthest = 80, step = 8, queue = 30; // metres
    const std::optional<int> start = Beside(from, 0);
    for (int ahead = 0; start && ahead < farthest && *start + ahead < std::ssize(nodes); ahead += step) {
        const GroundPose& here = PoseOf(*start + ahead);
        // Indices run on from one lane into the next, so a point much farther away than its count
        // of steps belongs to another lane.
        if (FlatDistance(here.place, PoseOf(*start).place) > float(ahead) + 1) break; // the lane has ended
        const std::optional<int> opposite = Beside({here.place, here.yaw + Pi}, 0);
        const Node& there = nodes[std::size_t(*opposite)];
        if (FlatDistance(there.point.pose.place, here.place) < widest && there.point.limit < quiet &&
            std::abs(TurnBetween(there.point.pose.yaw, here.yaw + Pi)) < 0.5f &&
            std::none_of(nodes.begin() + *opposite,
                         nodes.begin() + std::min<std::ptrdiff_t>(*opposite + queue, std::ssize(nodes)),
                         [](const Node& node) { return node.point.isStopLine; }))
            return std::pair(*start + ahead, *opposite);
    }
    return std::nullopt;
}

Leg StreetMap::Shortest(int from, int to) const {
    std::vector<int> before(nodes.size(), -1);
    // The queue keeps the largest on top, so costs are stored as negatives: a metre between lanes
    // adds -1.5, and the cheapest way comes up first.
    std::priority_queue<std::pair<float, int>> open; // the nearest on top
    // A link ends in a point of its own on the place of its target and leads on to the one after,
    // so comparing indices alone would miss an arrival by link.
    auto hasArrived = [&](int at) { return at == to || PoseOf(at).place == PoseOf(to).place; };
    before[std::size_t(from)] = from;
    for (open.push({0, from}); !open.empty() && !hasArrived(open.top().second);) {
        auto [way, at] = open.top();
        open.pop();
        for (int next : nodes[std::size_t(at)].next) {
            if (before[std::size_t(next)] >= 0) continue;
            before[std::size_t(next)] = at;
            const float effort = nodes[std::size_t(next)].effort;
            open.push({way - effort * Distance(PoseOf(at).place, PoseOf(next).place), next});
        }
    }
    Leg leg;
    // On arrival the target is still on top, so an empty queue means that there is no way. If
    // `from` is `to`, the leg is that one point.
    if (open.empty()) return leg;
    for (int at = open.top().second; at != from; at = before[std::size_t(at)])
        leg.points.emplace_back(nodes[std::size_t(at)].point).isInJunction =
            nodes[std::size_t(at)].IsBetweenLanes();
    leg.points.push_back(nodes[std::size_t(from)].point);
    std::ranges::reverse(leg.points);
    // Smoothing moves the places from which headings and curvatures are then worked out, so it
    // comes first.
    RoundOff(leg.points);
    leg.HeadAlongPoints();
    return leg;
}

} // namespace Lotmark
