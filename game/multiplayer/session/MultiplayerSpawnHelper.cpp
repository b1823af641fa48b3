/*
 * Finds room for a car in two separate ways. GetCollisionFreeSpawnPoint picks the nearest of a
 * list of spawn points with nothing around it. PlaceBesideOthers starts from a wanted pose and
 * leaves it only if another player stands there, or if a waiting friend can be approached. Each
 * moved place goes through CastAtPosition and then IsFree, which asks about players, obstacles
 * and, in the street, a lane. Nothing is kept between calls.
 */
#include "game/multiplayer/session/MultiplayerSpawnHelper.h"

#include "engine/physics/Collider.h"
#include "engine/physics/RigidBody.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/multiplayer/cars/RoomCars.h"
#include "game/world/gps/GPSMatcher.h"
#include "game/world/roads/SpawnPoint.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/traffic/TrafficManager.h"

namespace Lotmark::Multiplayer {

using namespace engine;

namespace {

constexpr Vector3 roomOfCar = {2.2f, 2, 5.5f};  // metres
// Both exceed the size of a car, 3.2 against 2.2 and 7 against 5.5, so a single offset clears a
// car that stands exactly on the place. Eight steps reach 56 metres back.
constexpr float besideHim = 3.2f, stepBack = 7; // metres
constexpr int mostSteps = 8;

// The difference is turned into the frame of the place, so x is sideways and z lengthwise whatever
// the heading. It lies between two centres, hence the full size of a car and not half of it: 3
// metres behind is taken, 3.2 beside is free.
bool IsTakenByPlayer(const Vector3& position, const Quaternion& rotation) {
    return std::ranges::any_of(RoomCars::Cars(), [&](const auto& car) {
        if (!car || car->IsMine() || !car->isInTown) return false;
        Vector3 away = rotation.Inverse() * (car->Transform().Position() - position);
        return std::abs(away.x) < roomOfCar.x && std::abs(away.y) < roomOfCar.y &&
               std::abs(away.z) < roomOfCar.z;
    });
}

bool IsBlocked(const Vector3& position, const Quaternion& rotation) {
    const RoomCars::Car own = RoomCars::GetLocalCar();
    // The box is centred 1 metre up and reaches only 0.3 above and below that, so level ground
    // under the car does not block the place.
    return OverlapBox(position + Vector3::Up() * (roomOfCar.y / 2), {roomOfCar.x / 2, 0.3f, roomOfCar.z / 2},
                      rotation, {.triggers = false, .ignore = own ? &own->Object() : nullptr});
}

bool StandsInLane(const Vector3& position, const Quaternion& rotation) {
    constexpr float halfLane = 1.5f, sameWay = 0.9f; // metres, and a cosine
    for (const auto& lane :
         TrafficSystem::TrafficLineGroup::TrafficLineGroups(TrafficSystem::PointType::Traffic)) {
        for (std::size_t i = 1; i < lane->points.size(); ++i) {
            const auto &from = *lane->points[i - 1], &to = *lane->points[i];
            // The points follow each other in the direction of travel, so an oncoming lane fails
            // the cosine below, which allows about 26 degrees.
            const Vector3 way = (to.Position() - from.Position()).Normalized();
            if (Dot(way, rotation * Vector3::Forward()) > sameWay &&
                TrafficSystem::GPS::GPSMatcher::CheckSection(from, to, position, false, *lane) <
                    halfLane * halfLane)
                return true;
        }
    }
    return false;
}

// Who has come into a lane stays in one: not on the pavement, nor in the oncoming traffic.
bool IsFree(const Vector3& place, const Quaternion& rotation, bool isInStreet) {
    return !IsTakenByPlayer(place, rotation) && !IsBlocked(place, rotation) &&
           (!isInStreet || StandsInLane(place, rotation));
}

// A garage's exits lie so far apart that who leaves by one hardly sees a friend who waits at another.
std::optional<Vector3> PlaceNearerToFriend(const Vector3& position, const Quaternion& rotation,
                                           bool isInStreet) {
    constexpr float farthest = 9, inLine = 1; // metres
    for (const auto& car : RoomCars::Cars()) {
        if (!car || car->IsMine() || !car->isInTown || car->myRigidbody->Velocity().Length() > 0.5f) continue;
        const Vector3 away = rotation.Inverse() * (car->Transform().Position() - position);
        const bool looksAlike = Dot(car->Transform().Forward(), rotation * Vector3::Forward()) > 0.95f;
        // How far to move sideways so that 3.2 metres remain between the centres. A friend 8
        // metres to the side gives 4.8, within the limit of 9 - 3.2 = 5.8. One at 3.4 gives 0.2
        // and is near enough already, and a closer one makes the gap negative.
        const float gap = std::abs(away.x) - besideHim;
        if (!looksAlike || std::abs(away.z) > inLine || gap < 0.3f || gap > farthest - besideHim) continue;
        // The sign of away.x keeps the move on his side: with him at -8 it is -4.8.
        const Vector3 place = MultiplayerCarController::CastAtPosition(
            position + rotation * Vector3{std::copysign(gap, away.x), 0, 0});
        // The first car in the list that yields a free place decides, not the nearest one.
        if (IsFree(place, rotation, isInStreet)) return place;
    }
    return std::nullopt;
}

} // namespace

MultiplayerSpawnHelper::Point MultiplayerSpawnHelper::GetCollisionFreeSpawnPoint(const Vector3& position,
                                                                                 LayerMask mask,
                                                                                 std::vector<Point> points,
                                                                                 Handle<RigidBody> own) {
    // Null points must go first, since the sort and the search both read positions. The list is a
    // copy, so the caller's own keeps its order.
    std::erase_if(points, [](const Point& point) { return !point || !point->data; });
    std::ranges::stable_sort(points, {},
                             [&](const Point& point) { return Distance(point->Position(), position); });
    QueryFilter others = {.layers = mask, .triggers = false, .ignore = own ? &own->Object() : nullptr};
    auto found = std::ranges::find_if(
        points, [&](const Point& point) { return !OverlapSphere(point->Position(), overlapRadius, others); });
    // Null also when the list was empty, so the caller has to check.
    return found == points.end() ? nullptr : *found;
}

MultiplayerSpawnHelper::Point MultiplayerSpawnHelper::GetCollisionFreeSpawnPoint(const Vector3& position,
                                                                                 LayerMask mask,
                                                                                 Handle<RigidBody> own) {
    return GetCollisionFreeSpawnPoint(position, mask, TrafficSystem::TrafficManager::Instance().SpawnPoints(),
                                      own);
}

Vector3 MultiplayerSpawnHelper::PlaceBesideOthers(const Vector3& position, const Quaternion& rotation) {
    // Asked of the wanted position before any move, so that every candidate is held to the same
    // rule.
    const bool isInStreet = StandsInLane(position, rotation);
    if (!IsTakenByPlayer(position, rotation))
        return PlaceNearerToFriend(position, rotation, isInStreet).value_or(position);
    // Tried in this order: 3.2 metres to either side, then 7, 14 and so on up to 56 behind.
    std::vector<Vector3> offsets = {{besideHim, 0, 0}, {-besideHim, 0, 0}};
    for (int step = 1; step <= mostSteps; ++step) offsets.push_back({0, 0, -stepBack * float(step)});
    for (const Vector3& offset : offsets) {
        Vector3 place = MultiplayerCarController::CastAtPosition(position + rotation * offset);
        if (IsFree(place, rotation, isInStreet)) return place;
    }
    return position; // as a ghost
}

} // namespace Lotmark::Multiplayer
