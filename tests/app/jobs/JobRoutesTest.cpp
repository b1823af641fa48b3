/*
 * Generates routes for each kind of job on the lanes of the town, without driving them, and checks
 * their shape, their distance from other triggers and that a seed repeats them. The constructor
 * loads the lanes and collects the configured kinds, to which it adds a "target" kind of its own.
 * RouteOf then turns a name and a seed into a route. Further tests check the data the routes rest
 * on: the defined spots, the lanes of the guide and the crossroads. Some tests cut lanes or
 * shorten the list of spots to see what is left when the town offers too little.
 */
#include "engine/scene/Template.h"
#include "game/missions/generation/SingleplayerMissionsGenerator.h"
#include "game/missions/generation/routes/DefinedSpotsHelper.h"
#include "game/world/gps/GPSMatcher.h"
#include "game/world/gps/TrafficGPS.h"
#include "game/world/roads/TrafficLineGroup.h"
#include "game/world/roads/TrafficUtils.h"
#include "tests/support/CoreTest.h"

#include <numeric>

namespace Lotmark {
namespace {

using namespace engine;
using DefinedSpots::DefinedSpotsHelper;

// The delivered kinds of job on the lanes of the town.
class JobRoutesTest : public Nembrio::CoreTest {
protected:
    static constexpr int seeds = 40;

    JobRoutesTest() {
        // The core has to run before resources can be loaded, and the lanes have to stand before a
        // route is asked for.
        StartCore();
        lanes = resources.Load<Template>("Town/Lanes")->Create();
        for (const Ref<MissionTypeData>& type : SingleplayerMissionsGenerator::Config().missionTypeDatas)
            types[type->name] = type;
        // Being in the same map, this kind is covered by every loop over the types.
        types["target"] = Make<MissionTypeData>();
        types["target"]->waypointsGenerator = Make<TargetMissionWaypointsGenerator>();
    }

    GeneratedRoute RouteOf(const std::string& name, int seed) {
        const MissionTypeData& type = *types.at(name);
        // The 60 is the distance in metres to keep from taken places, which the test with the
        // trigger holds it to.
        return type.waypointsGenerator->GenerateWaypointsData(type, taken, 60, seed);
    }
    static float Leg(const GeneratedRoute& route, std::size_t from, std::size_t to) {
        return Distance(route.at(from).position, route.at(to).position);
    }
    // Compares each pair of points once. A route of fewer than two points gives 1e9 and would pass
    // every lower bound, so the size is checked as well.
    static float LeastGap(const GeneratedRoute& route) {
        float least = 1e9f;
        for (std::size_t i = 0; i < route.size(); ++i) {
            for (std::size_t k = 0; k < i; ++k) least = std::min(least, Leg(route, i, k));
        }
        return least;
    }

    // Fares stand beside the lane, so in the road if it has another one there.
    static std::ptrdiff_t FaresOnRoad(const GeneratedRoute& route) {
        return std::ranges::count_if(route, [](const WaypointData& stop) {
            // The stop's rotation turns the offset, so it points 3.2 metres to the right of the
            // way the stop faces. A traffic point within 1.5 metres of that place means another
            // lane.
            const Vector3 beside = stop.position + Quaternion::Euler(stop.rotation) * Vector3{3.2f, 0, 0};
            return bool(TrafficSystem::TrafficUtils::GetClosestTrafficPoint(beside, 1.5f));
        });
    }

    Handle<SceneObject> lanes;
    std::map<std::string, Ref<MissionTypeData>> types;
    TakenPlaces taken;
};

TEST_F(JobRoutesTest, ASeedAloneDecidesTheRoute) {
    std::map<std::string, GeneratedRoute> first;
    Random::Shared().Seed(1);
    for (const auto& [name, type] : types) first[name] = RouteOf(name, 77);
    // After all routes the shared generator has to give the first number of a fresh one with the
    // same seed, which shows that no route drew from it.
    EXPECT_EQ(Random::Shared().Next(), Random(1).Next());

    // Time passes and the lanes and the core are built anew, so a route that depended on the clock
    // or on leftovers would change.
    RunSeconds(3);
    lanes->DestroyNow();
    RestartCore();
    lanes = resources.Load<Template>("Town/Lanes")->Create();
    for (const auto& [name, type] : types) {
        // Seed 78 goes first, so anything it leaves behind would show in the route of 77.
        EXPECT_TRUE(RouteOf(name, 78) != first[name]) << name;
        EXPECT_TRUE(RouteOf(name, 77) == first[name]) << name;
    }
}

TEST_F(JobRoutesTest, EveryRouteFitsItsLevelAndKeepsAwayFromTriggers) {
    for (const auto& [name, type] : types) {
        for (int seed = 0; seed < seeds; ++seed) {
            SCOPED_TRACE(name + " " + std::to_string(seed));
            // The empty entry stands for a place that is gone, which the generator has to bear.
            taken = {nullptr};
            Handle<SceneObject> trigger = Create("Trigger");
            // The trigger goes 59 metres from where this seed would start, just inside the 60 to
            // be kept. The second route from the same seed therefore has to start elsewhere.
            trigger->Transform().SetPosition(RouteOf(name, seed).at(0).position + Vector3{59, 0, 0});
            taken.push_back(&trigger->Transform());
            GeneratedRoute route = RouteOf(name, seed);
            ASSERT_TRUE(type->CanBePlayedOn(route));
            EXPECT_LE(route.size(), 41u);
            EXPECT_GT(Distance(route[0].position, trigger->Transform().Position()), 60);
        }
    }
}

TEST_F(JobRoutesTest, EachKindHasItsShape) {
    int legsInBand = 0;
    for (int seed = 0; seed < seeds; ++seed) {
        SCOPED_TRACE(seed);
        GeneratedRoute route = RouteOf("job-route", seed);
        float length = 0;
        for (std::size_t i = 1; i < route.size(); ++i) length += Leg(route, i - 1, i);
        EXPECT_TRUE(length > 400 && length < 1050) << length; // bends count for more

        route = RouteOf("job-any-order", seed);
        EXPECT_EQ(route.size(), 7u);
        EXPECT_GE(LeastGap(route), 5);

        route = RouteOf("job-taxi", seed);
        float lastLeg = Leg(route, route.size() - 2, route.size() - 1);
        // Not every last leg has to lie between 150 and 300 metres; over all seeds more than 30 of
        // the 40 must.
        legsInBand += lastLeg >= 150 && lastLeg <= 300;

        route = RouteOf("job-spots", seed);
        // An assertion that stops the test, because points 3 and 4 are read below.
        ASSERT_EQ(route.size(), 5u); // start, two spots, the way in, the bay
        EXPECT_GT(LeastGap(route), 10);
        ASSERT_FALSE(route[3].props.empty());
        // Each prop of the way in stands between 5 and 8 metres from the bay.
        for (const PropsData& prop : route[3].props)
            EXPECT_NEAR(Distance(prop.position, route[4].position), 6.5f, 1.5f);

        route = RouteOf("job-checkpoints", seed);
        EXPECT_EQ(route.size(), 4u);
        EXPECT_GT(LeastGap(route), 10);

        EXPECT_GE(RouteOf("target", seed).size(), 10u);
    }
    EXPECT_GT(legsInBand, seeds * 3 / 4);
}

TEST_F(JobRoutesTest, WhatIsOfferedMakesSenseToADriver) {
    for (const Ref<MissionTypeData>& type : SingleplayerMissionsGenerator::Config().missionTypeDatas) {
        for (int seed = 0; seed < 60; ++seed) {
            SCOPED_TRACE(type->name + " " + std::to_string(seed));
            // FindRoute takes no seed, so the shared generator is seeded to make a failure
            // repeatable.
            Random::Shared().Seed(std::uint32_t(seed));
            const GeneratedRoute route = SingleplayerMissionsGenerator::FindRoute(*type, taken);
            ASSERT_TRUE(type->CanBePlayedOn(route));
            EXPECT_TRUE(type->waypointsGenerator->MakesSense(*type, route));
            if (type->name == "job-taxi") {
                EXPECT_EQ(FaresOnRoad(route), 0);
            }
            if (type->name != "job-delivery" && type->name != "job-spots") continue;
            const WaypointData &gate = route[route.size() - 2], &bay = route.back();
            const Vector3 way = bay.position - gate.position;
            // The product with the unit vector forward is the distance ahead of the gate: a bay 12
            // metres ahead and 5 aside gives 12, one behind gives a negative number. So the driver
            // goes on into the bay and need not turn back.
            EXPECT_GT(Dot(way, Quaternion::Euler(gate.rotation) * Vector3::Forward()), 10);
        }
    }
}

// On the lane to which the guide leads he comes through it, or is in its yard.
TEST_F(JobRoutesTest, TheGuideLeadsIntoEverySpot) {
    using namespace TrafficSystem;
    constexpr float reach = 5.5f; // metres; half of its frame, and of a car
    for (const auto& group : DefinedSpotsHelper::Config().definedSpotsGroups) {
        for (const auto& spot : group->definedSpots) {
            const Ref<TrafficPointData> nearest =
                TrafficSystem::GPS::GPSMatcher::FindClosestGPSPoint(spot.position, 15);
            ASSERT_TRUE(nearest) << spot.name;
            const auto lane = TrafficLineGroup::FindGroup(PointType::GPS, nearest->groupId);
            float gap = 100;
            for (std::size_t i = 1; i < lane->points.size(); ++i) {
                const Vector3 from = lane->points[i - 1]->Position(),
                              way = lane->points[i]->Position() - from;
                // Finds the point of this stretch nearest to the spot, and clamping keeps it
                // between the two ends. On a stretch of 10 metres, a spot 4 along and 3 aside
                // gives 40 / 100 = 0.4 and a gap of 3.
                const float share = Clamp01(Dot(spot.position - from, way) / way.LengthSquared());
                gap = std::min(gap, Distance(from + way * share, spot.position));
            }
            // A lane named like the spot's group belongs to its yard, and there the gap does not
            // matter.
            EXPECT_TRUE(gap < reach || lane->Object().Name() == group->name) << spot.name << " " << gap;
        }
    }
}

// Or who follows the arrows over it reads that he has missed a place.
TEST_F(JobRoutesTest, NoCrossroadCountsAsAYard) {
    using namespace TrafficSystem;
    std::map<const TrafficCrossing*, std::vector<Vector3>> ends;
    for (const auto& lane : TrafficLineGroup::TrafficLineGroups(PointType::Traffic)) {
        if (lane->crossing) ends[lane->crossing.Get()].push_back(lane->points.back()->Position());
    }
    // Without crossings the loop below would check nothing and pass.
    EXPECT_GT(ends.size(), 20u);
    for (const auto& [crossing, places] : ends) {
        // The middle is the mean of the places where the lanes of the crossing end. The list is
        // not empty, since a crossing enters the map with its first place.
        const Vector3 middle =
            std::accumulate(places.begin(), places.end(), Vector3()) / float(places.size());
        EXPECT_FALSE(TrafficSystem::GPS::TrafficGPS::IsInYard(middle)) << middle.x << " " << middle.z;
    }
}

TEST_F(JobRoutesTest, TooLittleTownGivesNoRoute) {
    for (const auto& lane :
         TrafficSystem::TrafficLineGroup::TrafficLineGroups(TrafficSystem::PointType::Traffic)) {
        lane->nextGroups.clear();
        // The cached followers have to be renewed, or the routes would still go over the links
        // just cleared.
        lane->CacheNextGroups();
    }
    // Without a way on, only the start is left.
    EXPECT_EQ(RouteOf("job-any-order", 1).size(), 1u);
    EXPECT_FALSE(RouteOf("job-route", 1).empty());

    lanes->DestroyNow();
    DefinedSpotsHelper::Config().definedSpotsGroups.resize(1);
    // With no lanes and a single group of spots, each kind has to return a route that is turned
    // down, not crash.
    for (const auto& [name, type] : types) EXPECT_FALSE(type->CanBePlayedOn(RouteOf(name, 1))) << name;

    auto prepared = Make<PreparedMissionWaypointsGenerator>();
    prepared->zPosition = 7;
    // RouteOf looks the generator up in the map, so it is replaced there. This one needs no lanes
    // and puts its start at the given z.
    types["target"]->waypointsGenerator = prepared;
    EXPECT_TRUE(types["target"]->CanBePlayedOn(RouteOf("target", 1)));
    EXPECT_EQ(RouteOf("target", 1).at(0).position, (Vector3{0, 0, 7}));
}

TEST_F(JobRoutesTest, SpotsRepeatOnlyWhenAllAreUsed) {
    Random random(3);
    DefinedSpotsHelper::Config().definedSpotsGroups.resize(4);
    ASSERT_TRUE(DefinedSpotsHelper::GetRandomWaypointData("", true, random));
    EXPECT_TRUE(DefinedSpotsHelper::GetProperGroups("unknown").empty());
    std::vector<DefinedSpotsHelper::Spot> used;
    // Three different spots come up before one repeats: the fourth call still finds a spot, but
    // the number of different ones stays at 3.
    for (std::size_t count : {1, 2, 3, 3}) {
        EXPECT_TRUE(DefinedSpotsHelper::GetWaypointDataAtDistance("way", {{}, 100, 10, 0}, used, random));
        EXPECT_EQ(std::set(used.begin(), used.end()).size(), count);
    }

    MissionTypeData& type = *types["target"];
    type.minDistanceBetweenWaypoints = 50.7f;
    // 150 over two legs gives 75. The 0 is raised to the least distance, where 50.7 becomes the
    // whole number 50.
    EXPECT_EQ(DefinedSpotsHelper::CreateElasticDistancesList(type, 2, {150, 0}, 0, random),
              (std::vector<float>{75, 50}));
    // 900 over 50 legs would be 18 each, so the least distance of 50 takes its place. The 33 lets
    // each leg stray by 33 percent, which is 16.5, and the last hundredth allows for rounding.
    for (float distance : DefinedSpotsHelper::CreateElasticDistancesList(type, 50, {900}, 33, random))
        EXPECT_NEAR(distance, 50, 16.51f);
}

} // namespace
} // namespace Lotmark
