#include "game/world/roads/VehicleRoom.h"

#include "engine/physics/Queries.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/missions/zones/EndGameTrigger.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/towing/TowController.h"
#include "game/world/roads/TrafficPointData.h"
#include "game/world/roads/TrafficUtils.h"
#include "game/world/traffic/BaseTrafficManager.h"
#include "game/world/traffic/TrafficCarBehaviour.h"

namespace Lotmark {

using namespace engine;
using TrafficSystem::TrafficPointData;

namespace {

using FoundColliders = std::array<Handle<Collider>, 16>;

std::span<const Handle<Collider>> CollidersAt(const VehicleRoom::Spot& spot, const Box& bounds,
                                              const QueryFilter& filter, FoundColliders& found) {
    const int count = OverlapBox(spot.position + spot.heading * bounds.centre, bounds.Extents(), spot.heading,
                                 filter, found);
    return std::span(found).first(std::size_t(count));
}

VehicleRoom::Spot SpotOn(const TrafficPointData& point, const Vector3& way) {
    const Quaternion heading = Quaternion::Euler(point.cachedGlobalRotation);
    const bool isAgainstWay = Dot(heading * Vector3::Forward(), way) < 0;
    return {point.Position(), isAgainstWay ? heading * Quaternion::Euler(0, 180, 0) : heading};
}

} // namespace

VehicleRoom::VehicleRoom(const VehicleInfo& vehicle) : bounds{vehicle.boundsCenter, vehicle.boundsSize} {}

VehicleRoom::VehicleRoom(const CompoundVehicle& vehicle) : bounds(vehicle.totalBounds) {
    auto hook = vehicle.GetBelow<Kordyn::TowController>();
    if (hook && hook->IsHooked()) bounds.Encapsulate(hook->LoadBounds());
}

bool VehicleRoom::IsFree(const Spot& spot) const {
    static const QueryFilter obstacles = {.layers = LayerMask::Of({"Default", "Posts"}), .triggers = false};
    FoundColliders found;
    return CollidersAt(spot, bounds, obstacles, found).empty();
}

// Such as water that crosses a driveway: the vehicle would have to go from there at once.
bool VehicleRoom::IsInForbiddenZone(const Spot& spot) const {
    static const QueryFilter zones = {.layers = LayerMask::Of({"OnlyPlayerCollision"}), .triggers = true};
    FoundColliders found;
    return std::ranges::any_of(CollidersAt(spot, bounds, zones, found),
                               [](const auto& zone) { return bool(zone->template Get<EndGameTrigger>()); });
}

std::optional<VehicleRoom::Spot> VehicleRoom::FindOnRoad(const Vector3& place, float range,
                                                         const Vector3& way) const {
    using namespace TrafficSystem;
    auto distance = [&](const Ref<TrafficPointData>& point) { return Distance(point->Position(), place); };
    std::vector<Ref<TrafficPointData>> points;
    TrafficUtils::QuadTreeOfLanes(PointType::GPS).QueryRange({place, Vector3::One() * range}, points);
    std::erase_if(points, [&](const auto& point) { return distance(point) >= range; });
    std::ranges::stable_sort(points, {}, distance);
    std::optional<Spot> narrow;
    for (const Ref<TrafficPointData>& point : points) {
        const Spot spot = OnGround(SpotOn(*point, way));
        if (IsInForbiddenZone(spot)) continue;
        if (IsFree(spot)) return spot;
        if (!narrow) narrow = spot;
    }
    return narrow;
}

VehicleRoom::Spot VehicleRoom::ClearOfTraffic(const Spot& spot) const {
    using TrafficSystem::TrafficCarBehaviour;
    static const QueryFilter traffic = {.layers = LayerMask::Of({"TrafficCar"}), .triggers = false};
    FoundColliders found;
    for (float ahead : {0, -6, 6, -12, 12}) {
        const Spot moved{spot.position + spot.heading * Vector3{0, 0, ahead}, spot.heading};
        const Spot tried = ahead == 0 ? spot : OnGround(moved);
        if (CollidersAt(tried, bounds, traffic, found).empty() && (ahead == 0 || IsFree(tried))) return tried;
    }
    for (const Handle<Collider>& collider : CollidersAt(spot, bounds, traffic, found)) {
        Handle<TrafficCarBehaviour> car = collider->GetAbove<TrafficCarBehaviour>();
        if (car && car->Initialized && !car->isShared) car->manager->DisableEntity(*car);
    }
    return spot;
}

VehicleRoom::Spot VehicleRoom::OnGround(const Spot& spot) const {
    constexpr float reach = 5; // metres up and down
    static const QueryFilter ground = {.layers = LayerMask::Of({"Chanks"}), .triggers = false};
    auto groundAt = [&](float ahead) {
        const Vector3 place = spot.position + spot.heading * Vector3{0, 0, ahead};
        RayHit hit;
        return Raycast(place + Vector3::Up() * reach, -Vector3::Up(), 2 * reach, ground, hit) ? hit.point
                                                                                              : place;
    };
    const Vector3 tail = groundAt(bounds.Min().z), nose = groundAt(bounds.Max().z);
    const Vector3 metreAhead = (nose - tail) / bounds.size.z;
    Vector3 position = tail - metreAhead * bounds.Min().z;
    position.y = std::max(position.y, groundAt(0).y); // over a crest
    return {position, Quaternion::LookRotation(metreAhead)};
}

} // namespace Lotmark
