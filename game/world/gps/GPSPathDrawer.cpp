#include "game/world/gps/GPSPathDrawer.h"

#include "engine/physics/Queries.h"
#include "engine/render/Camera.h"
#include "engine/scene/Resources.h"
#include "engine/scene/SceneObject.h"
#include "engine/scene/Transform.h"
#include "game/world/gps/GPSArrowsPool.h"
#include "game/world/gps/GPSConfig.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficUtils.h"

#include <algorithm>
#include <span>

namespace TrafficSystem::GPS {

using namespace engine;

namespace {

constexpr float fullRoll = 45;            // degrees, in the middle of a turn
constexpr float fullLift = 1;             // metres there
constexpr float arrowLength = 2;          // metres
constexpr float turnRadius = 7;           // metres, of a car in a yard
constexpr float measuringStep = 0.01f;    // of a curve
constexpr std::ptrdiff_t inJunction = 12; // arrows, at most

// Whether an arrow would hide the car, as it does for who left the route, or fill the picture, as it does for
// who reverses and is seen from the front.
bool IsInTheWay(const Vector3& arrow, const Transform& car) {
    constexpr float nearCamera = 7; // metres
    const Vector3 fromCar = car.ToLocal(arrow);
    if (std::abs(fromCar.x) < 3.5f && fromCar.z > -12 && fromCar.z < 4) return true;
    Handle<Camera> camera = Camera::Main();
    return camera && Distance(arrow, camera->Transform().Position()) < nearCamera;
}

// Whether he is on his way, though in the middle of a turn the next arrows lie beside the picture.
bool Follows(const Transform& car, const GPSArrowData& arrow) {
    constexpr float near = 5;     // metres
    constexpr float along = 0.3f; // cosine
    return Distance(arrow.position, car.Position()) < near &&
           Dot(arrow.rotation * Vector3::Forward(), car.Forward()) > along;
}

bool IsInPicture(const Vector3& place) {
    Handle<Camera> camera = Camera::Main();
    const Vector3 seen = camera ? camera->WorldToViewport(place) : Vector3{0.5f, 0.5f, 1};
    return seen.z > 0 && seen.x > 0.03f && seen.x < 0.97f && seen.y > 0 && seen.y < 1;
}

bool IsLawn(const Vector3& place) {
    RayHit ground;
    return Raycast(place + Vector3::Up() * 2, Vector3::Down(), 5, {LayerMask::Of({"Chanks"}), false},
                   ground) &&
           ground.collider->Material() == resources.Load<PhysicsMaterial>("Physics/Grass");
}

// What a car that turns round can't drive through.
QueryFilter ObstaclesOf(const Transform& car) {
    SceneObject& object = car.Object();
    return {LayerMask::Of({"Default", "Posts"}), false, object.Parent() ? object.Parent() : &object};
}

// Metres before the car's middle that nothing stands in and that don't lead off the paving.
float RoomAhead(const Transform& car, float wanted) {
    constexpr int halvings = 6;
    RayHit hit;
    const bool isBlocked =
        Raycast(car.Position() + Vector3::Up() * 0.6f, car.Forward(), wanted, ObstaclesOf(car), hit);
    float room = isBlocked ? hit.distance : wanted, paved = 0;
    if (IsLawn(car.Position()) || !IsLawn(car.Position() + car.Forward() * room)) return room;
    for (int i = 0; i < halvings; ++i) {
        const float middle = (paved + room) / 2;
        (IsLawn(car.Position() + car.Forward() * middle) ? room : paved) = middle;
    }
    return paved;
}

// Round to the right or left until the goal lies ahead, and straight there.
std::vector<Vector3> TurnTowards(const Vector3& goal, Vector3 place, Vector3 heading, float side) {
    constexpr int steps = 60; // of a full turn
    constexpr float angle = 360.f / steps;
    std::vector<Vector3> way;
    for (int step = 0; step < steps; ++step) {
        way.push_back(place);
        const Vector3 onwards = (goal - place).WithY(0).Normalized();
        if (Dot(heading, onwards) > Cos(ToRadians(angle))) break;
        heading = Quaternion::Euler(0, side * angle, 0) * heading;
        place += heading * (2 * Pi * turnRadius / steps);
    }
    way.push_back(goal);
    return way;
}

// How many points of a turn a car reaches before a wall or a lawn.
std::size_t Reach(const std::vector<Vector3>& turn, const Transform& car) {
    constexpr std::size_t stride = 4;
    const bool keepsToPaving = !IsLawn(car.Position());
    const QueryFilter obstacles = ObstaclesOf(car);
    RayHit hit;
    std::size_t reached = 0;
    for (; reached + stride + 1 < turn.size(); reached += stride) {
        const Vector3 &from = turn[reached], &to = turn[reached + stride];
        if (Raycast(from + Vector3::Up() * 0.6f, to - from, Distance(from, to), obstacles, hit))
            return reached;
        if (keepsToPaving && IsLawn(to)) return reached;
    }
    return turn.size();
}

// Ahead, and round as soon as a car can turn: on the goal's side, unless only the other one has room. Before
// a wall the turn begins behind the car.
std::vector<Vector3> WayAcrossYard(const Vector3& goal, const Transform& car) {
    constexpr float lead = 5, aside = 1; // metres, and what a car takes beside its middle
    const Vector3 seen = car.ToLocal(goal);
    if (std::abs(seen.x) < seen.z) return {car.Position(), goal}; // a circle round it would miss it
    const float side = std::copysign(1.f, seen.x);
    const Vector3 heading = car.Forward().WithY(0).Normalized();
    const float room = RoomAhead(car, lead + turnRadius + aside);
    const Vector3 place = car.Position() + heading * (room - turnRadius - aside);
    std::vector<Vector3> way = TurnTowards(goal, place, heading, side);
    const std::size_t reached = Reach(way, car);
    if (reached == way.size()) return way;
    std::vector<Vector3> other = TurnTowards(goal, place, heading, -side);
    return Reach(other, car) > reached ? other : way;
}

} // namespace

Vector3 GPSPathDrawer::Section::At(float time) const {
    switch (shape) {
    case TransitionType::CurveBezier2: return TrafficUtils::Bezier2(from, to, curvePoint1, time);
    case TransitionType::CurveBezier3: return TrafficUtils::Bezier3(from, to, curvePoint1, curvePoint2, time);
    default: return TrafficUtils::Lerp(from, to, time);
    }
}

bool GPSPathDrawer::Section::BeginsAt(const TrafficPointData& point) const {
    auto holdsIt = [&](const Handle<TrafficLineGroup>& lane) { return lane->GroupId == point.groupId; };
    return pointId == point.pointId && (holdsIt(group) || std::ranges::any_of(group->SideLines, holdsIt));
}

void GPSPathDrawer::Initialize(const Ref<GPSConfig>& newConfig) {
    config = newConfig;
    arrowsPool = GPSArrowsPool::Create(*config);
}

void GPSPathDrawer::Deinitialize() {
    if (arrowsPool) std::exchange(arrowsPool, nullptr)->Object().Destroy();
}

void GPSPathDrawer::ClearVisual() {
    arrowData.clear();
    carSection = endSection = 0;
    if (arrowsPool) arrowsPool->HideAll();
}

// Of a change of lanes only the new lane is drawn, and the way into the old one is bent over to it.
void GPSPathDrawer::CachePathPoints(const Route& path) {
    sections.clear();
    carSection = endSection = 0;
    Handle<TrafficLineGroup> previous;
    for (std::size_t i = 0; i < path.size(); ++i) {
        const TrafficLineGroup& entered = *path[i];
        while (i + 1 < path.size() && TrafficUtils::IsNeighbor(path[i], path[i + 1])) ++i;
        if (previous && !AddConnection(*previous, entered, *path[i])) return;
        AddLane(path[i]);
        previous = path[i];
    }
}

void GPSPathDrawer::AddLane(const Handle<TrafficLineGroup>& group) {
    for (std::size_t i = 1; i < group->points.size(); ++i) {
        const TrafficPointData &a = *group->points[i - 1], &b = *group->points[i];
        float length = b.transitionLength > 0 ? b.transitionLength : Distance(a.Position(), b.Position());
        sections.push_back({group, a.pointId, a.Position(), b.Position(), b.transitionType, b.curvePoint1,
                            b.curvePoint2, length});
    }
}

bool GPSPathDrawer::AddConnection(TrafficLineGroup& from, const TrafficLineGroup& entered,
                                  const TrafficLineGroup& driven) {
    auto found = std::ranges::find_if(
        from.NextGroups(), [&](const Ref<GroupConnection>& way) { return way->group.Get() == &entered; });
    if (found == from.NextGroups().end()) return false;
    const GroupConnection& way = **found;
    const TrafficPointData& last = *from.points.back();
    Vector3 origin = from.Transform().Position();
    Section s{&from,
              last.pointId,
              last.Position(),
              driven.points.front()->Position(),
              way.transitionType,
              origin + way.curvePoint,
              origin + way.curvePoint2,
              way.transitionLength};
    if (s.shape != TransitionType::Line) s.turn = TrafficUtils::GetTurnDirectionFromCrossroad(from, driven);
    if (&driven != &entered || s.length <= 0) {
        if (s.shape == TransitionType::Line)
            s.length = Distance(s.from, s.to);
        else if (s.shape == TransitionType::CurveBezier2)
            s.length = TrafficUtils::Bezier2Length(s.from, s.to, s.curvePoint1, measuringStep);
        else
            s.length = TrafficUtils::Bezier3Length(s.from, s.to, s.curvePoint1, s.curvePoint2, measuringStep);
    }
    sections.push_back(s);
    return true;
}

int GPSPathDrawer::FindSection(const TrafficPointData& point, int first) const {
    auto found = std::find_if(sections.begin() + first, sections.end(),
                              [&](const Section& section) { return section.BeginsAt(point); });
    return int(found - sections.begin());
}

void GPSPathDrawer::CachePathArrowData(const TrafficPointData& startPoint,
                                       const TrafficPointData& targetPoint) {
    if (sections.empty()) return arrowData.clear();
    // The arrows that lie on the car's lane already stay where they are.
    auto kept = std::ranges::find(arrowData, sections.front().group->GroupId, &GPSArrowData::groupId);
    float distance = kept != arrowData.end() ? kept->distance : 0;
    arrowData.clear();
    carSection = FindSection(startPoint, 0);
    endSection = FindSection(targetPoint, carSection);
    for (int section = 0; section < endSection; distance -= sections[section++].length) {
        for (; distance < sections[section].length; distance += config->distanceBetweenArrows) {
            if (std::ssize(arrowData) >= config->gpsArrowPoosSize + inJunction) return;
            AddArrow(section, distance);
        }
    }
}

std::vector<Vector3> GPSPathDrawer::WayToTarget() const {
    constexpr int piecesOfCurve = 5;
    std::vector<Vector3> way;
    for (int i = carSection; i < endSection; ++i) {
        const Section& section = sections[std::size_t(i)];
        int pieces = section.shape == TransitionType::Line ? 1 : piecesOfCurve;
        for (int piece = 0; piece < pieces; ++piece) way.push_back(section.At(float(piece) / float(pieces)));
    }
    if (!way.empty()) way.push_back(sections[std::size_t(endSection - 1)].to);
    return way;
}

void GPSPathDrawer::AddArrow(int section, float distance) {
    const Section& on = sections[section];
    float time = distance / on.length;
    GPSArrowData arrow{section, on.group->GroupId, distance, time, on.At(time), {}};
    if (on.turn == Direction::Left || on.turn == Direction::Right) {
        float share = 1 - std::abs(2 * arrow.time - 1);
        arrow.roll = share * (on.turn == Direction::Left ? fullRoll : -fullRoll);
        arrow.position.y += share * fullLift;
    }
    // Each points at the next, and the last as the one before it.
    Vector3 ahead = arrowData.empty() ? on.to - on.from : arrow.position - arrowData.back().position;
    arrow.rotation = Quaternion::LookRotation(ahead);
    if (!arrowData.empty()) arrowData.back().rotation = arrow.rotation;
    arrowData.push_back(arrow);
}

void GPSPathDrawer::DrawPathOnRoad(float timeOnCurve, const Transform& car) {
    constexpr float roomToTurn = 12;     // metres
    constexpr std::ptrdiff_t inView = 6; // arrows; in a bend the first may lie beside the picture
    if (!arrowsPool) return;
    auto next = std::ranges::find_if(arrowData, [&](const GPSArrowData& data) {
        return data.section > carSection || (data.section == carSection && data.time >= timeOnCurve);
    });
    // In a junction he is further on than his section says.
    next = std::min_element(next, next + std::min(arrowData.end() - next, inJunction),
                            [&](const GPSArrowData& a, const GPSArrowData& b) {
                                return Distance(a.position, car.Position()) <
                                       Distance(b.position, car.Position());
                            });
    const bool isUnderWay = next != arrowData.end() && Follows(car, *next);
    if (next != arrowData.end()) ++next; // it would stick in the bonnet
    std::size_t shown = 0;
    // Who stands askew or beside the road sees none of the first, so they lead him there.
    auto joined = std::find_if(next, arrowData.end(), [&](const GPSArrowData& data) {
        return Distance(data.position, car.Position()) > roomToTurn;
    });
    const auto isSeen = [](const GPSArrowData& data) { return IsInPicture(data.position); };
    if (!isUnderWay && joined != arrowData.end() &&
        std::none_of(joined, joined + std::min(arrowData.end() - joined, inView), isSeen)) {
        shown = ShowWay(WayAcrossYard(joined->position, car), car, shown);
        next = joined;
    }
    for (; next != arrowData.end() && shown < arrowsPool->arrows.size(); ++next) {
        if (IsInTheWay(next->position, car) || IsTaken(next->position, shown)) continue;
        Show(shown++, next->position, next->rotation, next->roll);
    }
    arrowsPool->HideFrom(shown);
}

bool GPSPathDrawer::IsTaken(const Vector3& place, std::size_t shown) const {
    return std::ranges::any_of(
        std::span(arrowsPool->arrows).first(shown), [&](const Handle<IGPSArrow>& arrow) {
            return (As<Component>(arrow)->Transform().Position() - place).WithY(0).Length() < arrowLength;
        });
}

void GPSPathDrawer::Show(std::size_t number, const Vector3& position, const Quaternion& rotation,
                         float roll) {
    IGPSArrow& arrow = *arrowsPool->arrows[number];
    arrow.SetPosition(position + Vector3::Up() * config->arrowPathHeighAboveRoad);
    arrow.SetRotation(rotation);
    arrow.SetTilt({0, 0, roll});
    arrow.Enable(true);
}

bool GPSPathDrawer::IsAnySeen() const {
    return arrowsPool && std::ranges::any_of(arrowsPool->arrows, [&](const Handle<IGPSArrow>& arrow) {
               return arrow->Enabled() && IsInPicture(As<Component>(arrow)->Transform().Position());
           });
}

float GPSPathDrawer::LengthToTarget() const {
    float length = 0;
    for (int i = carSection; i < endSection; ++i) length += sections[std::size_t(i)].length;
    return length;
}

void GPSPathDrawer::DrawWayAcross(const Vector3& goal, const Transform& car) {
    if (arrowsPool) arrowsPool->HideFrom(ShowWay(WayAcrossYard(goal, car), car, 0));
}

bool GPSPathDrawer::IsOpenGround(const Vector3& goal, const Transform& car) {
    constexpr float step = 3; // metres
    const Vector3 from = car.Position(), way = goal - from;
    const float length = way.Length();
    RayHit hit;
    if (Raycast(from + Vector3::Up() * 0.6f, way, length, ObstaclesOf(car), hit)) return false;
    for (float at = 0; at < length; at += step) {
        if (IsLawn(from + way * (at / length))) return false;
    }
    return true;
}

// Answers how many arrows show. They are counted from the end, so that they stay where they are.
std::size_t GPSPathDrawer::ShowWay(const std::vector<Vector3>& way, const Transform& car, std::size_t shown) {
    float left = 0; // metres to the end
    for (std::size_t i = 1; i < way.size(); ++i) left += Distance(way[i - 1], way[i]);
    const float spacing = config->distanceBetweenArrows;
    for (std::size_t i = 1; i < way.size(); ++i) {
        const Vector3 section = way[i] - way[i - 1];
        const float length = section.Length(), end = left - length;
        for (float at = std::floor(left / spacing) * spacing; at > std::max(end, spacing / 2);
             at -= spacing) {
            const Vector3 place = way[i - 1] + section * ((left - at) / length);
            if (shown < arrowsPool->arrows.size() && !IsInTheWay(place, car) && !IsTaken(place, shown))
                Show(shown++, place, Quaternion::LookRotation(section), 0);
        }
        left = end;
    }
    return shown;
}

} // namespace TrafficSystem::GPS
