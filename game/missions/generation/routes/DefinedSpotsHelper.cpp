/*
 * Hands out the town's spots as waypoints, with props drawn for each. It works on a pool of groups
 * that is refilled from the config for the first point of a route; the random and nearest searches
 * then remove the group of each spot they take, so a route does not come back to it. The searches
 * by distance leave the pool alone and rely on a list of used spots that the caller keeps. Spots
 * are passed as pointers into the groups, which the config owns.
 */
#include "game/missions/generation/routes/DefinedSpotsHelper.h"

#include "framework/core/Core.h"
#include "framework/core/config/Config.h"
#include "framework/core/logging/Log.h"
#include "game/missions/generation/MissionTypeData.h"

namespace DefinedSpots {

using namespace engine;
using Lotmark::PickFrom;

DESCRIBE(DefinedSpotsHelper) {
    c.Base<Nembrio::CoreService>();
}

namespace {

using Helper = DefinedSpotsHelper;

template <class T>
const T& OfSize(PropSize size, const T& small, const T& medium, const T& big, const T& staticCar) {
    switch (size) {
    case PropSize::medium: return medium;
    case PropSize::big: return big;
    case PropSize::staticCar: return staticCar;
    default: return small;
    }
}

// Draws candidates without repeating one and keeps the nearest to the wanted distance, until one
// is close enough. For 200 m with a tolerance of 50, spots drawn at 120, 260 and 190 m have errors
// of 80, 60 and 10, so the third ends the search. At least one is drawn even with 0 tries, and a
// spot out of tolerance is still returned if nothing better turned up.
Helper::Spot BestAtDistance(std::vector<Helper::Spot> candidates, const Helper::Range& range,
                            Random& random) {
    Helper::Spot best = nullptr;
    float leastError = std::numeric_limits<float>::infinity();
    for (int tries = 0; tries <= std::max(range.numberOfTries, 0) && !candidates.empty() &&
                        leastError > range.closeEnoughDistance;
         ++tries) {
        auto drawn = candidates.begin() + random.Range(0, int(candidates.size()));
        float error = std::abs(range.distance - Distance((*drawn)->position, range.position));
        if (error < leastError) {
            best = *drawn;
            leastError = error;
        }
        candidates.erase(drawn);
    }
    return best;
}

} // namespace

DefinedSpotsConfigNode& DefinedSpotsHelper::Config() {
    // Loaded on first use. RefreshConfig leaves a node behind in either case, so the reference
    // below has something to refer to.
    if (!Current().config) RefreshConfig();
    return *Current().config;
}

void DefinedSpotsHelper::RefreshConfig() {
    Current().config = Core::Config()->GetDeserializedPropertyTree<DefinedSpotsConfigNode>(
        DefinedSpotsConfigNode::configKey);
    // Without a config an empty node stands in: there are no groups, and the searches find
    // nothing.
    if (!Current().config) Current().config = Make<DefinedSpotsConfigNode>();
}

void DefinedSpotsHelper::RefillPool() {
    Current().definedSpotsGroups = Config().definedSpotsGroups;
    // Groups without spots must not enter the pool: TakeSpot draws from definedSpots, and
    // Position() reads the first one where there is no way in. Just the pool's copy of the list is
    // thinned out, not the config.
    std::erase_if(Current().definedSpotsGroups,
                  [](const Group& group) { return group->definedSpots.empty(); });
}

std::vector<Helper::Group> DefinedSpotsHelper::GetProperGroups(std::string_view groupType) {
    std::vector<Group> proper;
    std::ranges::copy_if(Current().definedSpotsGroups, std::back_inserter(proper),
                         [groupType](const Group& group) {
                             // An empty type matches every group, which GetStartPoint uses to
                             // widen its search.
                             return groupType.empty() || std::ranges::count(group->types, groupType) > 0;
                         });
    return proper;
}

Helper::Group DefinedSpotsHelper::GetClosestGroup(const std::vector<Group>& groups, const Vector3& position) {
    if (groups.empty()) return nullptr;
    // Squared lengths give the same order as distances and spare the root. A group is measured by
    // its first way in, if it has one, because that is where a driver arrives.
    return std::ranges::min(
        groups, {}, [&](const Group& group) { return (group->Position() - position).LengthSquared(); });
}

Helper::Group DefinedSpotsHelper::RandomGroup(std::string_view groupType, Random& random) {
    std::vector<Group> proper = GetProperGroups(groupType);
    return proper.empty() ? nullptr : PickFrom(proper, random);
}

Helper::Spot DefinedSpotsHelper::TakeSpot(const Group& group, Random& random) {
    if (!group) return nullptr;
    // The whole group leaves the pool, with its other spots. The pointer returned below stays
    // valid because the config still holds the group.
    std::erase(Current().definedSpotsGroups, group);
    return &PickFrom(group->definedSpots, random);
}

Helper::Route DefinedSpotsHelper::TakeWayAndSpot(const Group& group, Random& random) {
    if (!group) return {};
    Route route;
    // The ways in come first, in their order, and the spot last, as they are driven. The group is
    // known to exist here, so PointAt has a value each time.
    for (const DefinedSpotData& wayIn : group->wayInSpots) route.push_back(*PointAt(&wayIn, random));
    route.push_back(*PointAt(TakeSpot(group, random), random));
    return route;
}

Helper::Point DefinedSpotsHelper::PointAt(Spot spot, Random& random) {
    // No spot gives no point, so the searches can be chained without a test at each step. The
    // props are drawn anew at each call, and the same spot can look different in another job.
    if (!spot) return std::nullopt;
    return Lotmark::WaypointData{spot->position, spot->rotation.Angles(), spot->size, false,
                                 GetPropsDataFromDefinedSpot(*spot, random)};
}

Helper::Spot DefinedSpotsHelper::GetRandomDefinedSpotData(std::string_view groupType, Random& random) {
    return TakeSpot(RandomGroup(groupType, random), random);
}

Helper::Point DefinedSpotsHelper::GetRandomWaypointData(std::string_view groupType, bool firstWaypoint,
                                                        Random& random) {
    // Has to be true for the first point of a route, or the pool still lacks the groups that the
    // route before it took.
    if (firstWaypoint) RefillPool();
    return PointAt(GetRandomDefinedSpotData(groupType, random), random);
}

Helper::Point DefinedSpotsHelper::GetClosestWaypointData(const Vector3& position, std::string_view groupType,
                                                         Random& random) {
    return PointAt(TakeSpot(GetClosestGroup(GetProperGroups(groupType), position), random), random);
}

Helper::Route DefinedSpotsHelper::GetClosestWaypointDataWithWay(const Vector3& position,
                                                                std::string_view groupType, Random& random) {
    return TakeWayAndSpot(GetClosestGroup(GetProperGroups(groupType), position), random);
}

Helper::Route DefinedSpotsHelper::GetRandomWaypointDataWithWay(std::string_view groupType, Random& random) {
    return TakeWayAndSpot(RandomGroup(groupType, random), random);
}

Helper::Point DefinedSpotsHelper::GetWaypointDataAtDistance(std::string_view groupType, const Range& range,
                                                            std::vector<Spot>& usedPoints, Random& random) {
    std::vector<Spot> candidates;
    for (const Group& group : GetProperGroups(groupType)) {
        for (const DefinedSpotData& spot : group->definedSpots) {
            // Spots are compared by address, so two with equal data still count as different.
            if (std::ranges::count(usedPoints, &spot) == 0) candidates.push_back(&spot);
        }
    }
    // Not the last one, on which the player stands.
    if (candidates.empty() && !usedPoints.empty())
        return PointAt(usedPoints[random.Range(0, int(usedPoints.size()) - 1)], random);
    Spot best = BestAtDistance(std::move(candidates), range, random);
    // Remembered here so that the next call with the same list passes it over while others of the
    // type are left.
    if (best) usedPoints.push_back(best);
    return PointAt(best, random);
}

Helper::Point DefinedSpotsHelper::GetWaypointDataAtDistance(std::string_view groupType, const Range& range,
                                                            Random& random) {
    std::vector<Spot> used;
    Point point = GetWaypointDataAtDistance(groupType, range, used, random);
    // The list began empty, so a point can only be a spot that was just added to it, and front()
    // exists.
    if (point) Nembrio::Log::InfoFormat("properSpot = {0}, GroupType = {1}", used.front()->name, groupType);
    return point;
}

std::vector<Lotmark::PropsData> DefinedSpotsHelper::GetPropsDataFromDefinedSpot(const DefinedSpotData& spot,
                                                                                Random& random) {
    std::vector<Lotmark::PropsData> props;
    for (const PropsGroupData& group : spot.propsGroups) {
        // Size and path are drawn once for each group, which makes all its props the same. With no
        // path for that size the group stays bare, and the others go on.
        auto [positions, size] = group.GetRandomSizePositions(random);
        std::string path = GetRandomPropPath(size, random);
        if (path.empty()) continue;
        for (const PositionData& place : positions)
            props.push_back({place.position, place.rotation.Angles(), path});
    }
    return props;
}

std::string DefinedSpotsHelper::GetRandomPropPath(PropSize size, Random& random) {
    const DefinedSpotsConfigNode& node = Config();
    const std::vector<std::string>& paths =
        OfSize(size, node.smallProps, node.mediumProps, node.bigProps, node.staticCar);
    return paths.empty() ? "" : PickFrom(paths, random);
}

Vector3 DefinedSpotsHelper::GetPropsSize(PropSize size) {
    const DefinedSpotsConfigNode& node = Config();
    return OfSize(size, node.smallPropsSize, node.mediumPropsSize, node.bigPropsSize, node.staticCarSize);
}

std::vector<float> DefinedSpotsHelper::CreateElasticDistancesList(
    const Lotmark::MissionTypeData& missionTypeData, int segmentsAmount,
    const std::vector<int>& distanceMultipliers, int distanceVariationPercentage, Random& random) {
    float base = std::trunc(missionTypeData.minDistanceBetweenWaypoints);
    // Held below 100 percent so that the least factor stays above 0 and no distance shrinks to
    // nothing.
    float variation = float(std::clamp(distanceVariationPercentage, 0, 99)) / 100;
    // A list with fewer multipliers than segments is ignored as a whole, which also keeps the
    // index below in range.
    bool hasMultipliers = std::ssize(distanceMultipliers) >= segmentsAmount;
    std::vector<float> distances;
    for (int i = 0; i < segmentsAmount; ++i) {
        // Multipliers are percentages, and one below 1 counts as 100. With a base of 50, a
        // variation of 33 and a multiplier of 150, the distance lies between 50 * 0.67 * 1.5 =
        // 50.25 and 50 * 1.33 * 1.5 = 99.75 metres.
        float multiplier =
            hasMultipliers && distanceMultipliers[i] >= 1 ? float(distanceMultipliers[i]) / 100 : 1;
        distances.push_back(base * random.Range(1 - variation, 1 + variation) * multiplier);
    }
    return distances;
}

} // namespace DefinedSpots
