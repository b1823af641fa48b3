#pragma once

#include "framework/core/services/RunningService.h"
#include "game/missions/generation/routes/DefinedSpotsConfigNode.h"
#include "game/missions/generation/routes/MissionWaypointsGenerator.h"

namespace DefinedSpots {

// Hands out the town's spots as points of a route. A group that has given one leaves the pool until the next
// route begins. Where nothing is left the answer is none, or empty. An empty group type means any.
class DefinedSpotsHelper : public Nembrio::RunningService<DefinedSpotsHelper> {
    DESCRIBED(DefinedSpotsHelper)

public:
    using Group = engine::Ref<DefinedSpotsGroupData>;
    using Spot = const DefinedSpotData*; // lives as long as its group
    using Point = std::optional<Lotmark::WaypointData>;
    using Route = Lotmark::GeneratedRoute;
    using Random = engine::Random;

    // A spot is sought at a distance from a place, in so many tries, or until one is off by at most so much.
    struct Range {
        engine::Vector3 position;
        float distance; // metres
        int numberOfTries;
        float closeEnoughDistance;
    };

    static DefinedSpotsConfigNode& Config();
    static void RefreshConfig();

    static std::vector<Group> GetProperGroups(std::string_view groupType);
    static Group GetClosestGroup(const std::vector<Group>& groups, const engine::Vector3& position);

    static Spot GetRandomDefinedSpotData(std::string_view groupType, Random& random);
    // The first waypoint refills the pool.
    static Point GetRandomWaypointData(std::string_view groupType, bool firstWaypoint, Random& random);
    static Point GetClosestWaypointData(const engine::Vector3& position, std::string_view groupType,
                                        Random& random);
    // The way in of a group, then one of its spots.
    static Route GetClosestWaypointDataWithWay(const engine::Vector3& position, std::string_view groupType,
                                               Random& random);
    static Route GetRandomWaypointDataWithWay(std::string_view groupType, Random& random);
    // These leave the pool alone. A used spot comes again only when there are no others.
    static Point GetWaypointDataAtDistance(std::string_view groupType, const Range& range,
                                           std::vector<Spot>& usedPoints, Random& random);
    static Point GetWaypointDataAtDistance(std::string_view groupType, const Range& range, Random& random);

    static std::vector<Lotmark::PropsData> GetPropsDataFromDefinedSpot(const DefinedSpotData& spot,
                                                                       Random& random);
    static std::string GetRandomPropPath(PropSize size, Random& random);
    static engine::Vector3 GetPropsSize(PropSize size);

    // Lengths around the type's minDistanceBetweenWaypoints. The multipliers are percentages, one for each
    // segment.
    static std::vector<float> CreateElasticDistancesList(const Lotmark::MissionTypeData& missionTypeData,
                                                         int segmentsAmount,
                                                         const std::vector<int>& distanceMultipliers,
                                                         int distanceVariationPercentage, Random& random);

protected:
    void Initialize() override { RefillPool(); }
    void Deinitialize() override {}

private:
    static void RefillPool();
    static Group RandomGroup(std::string_view groupType, Random& random);
    static Spot TakeSpot(const Group& group, Random& random);
    static Route TakeWayAndSpot(const Group& group, Random& random);
    static Point PointAt(Spot spot, Random& random);

    engine::Ref<DefinedSpotsConfigNode> config;
    std::vector<Group> definedSpotsGroups; // the pool
};

} // namespace DefinedSpots
