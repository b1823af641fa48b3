/*
 * Checks the navigation in the real town: the search for the shortest way, the matching of the car
 * to a lane, the arrows on the road and the verdicts on lights and blinkers. The searches are held
 * against a plain one written here, which shares no code with the GPS. The other tests put the car
 * at a place, ask the manager for a target and move the car along a line or after the arrows,
 * reading path, arrows and events as it goes. Several loops are followed or preceded by a count,
 * so that a town without matching objects cannot pass unnoticed.
 */
#include "tests/app/gps/GpsTest.h"

#include "game/multiplayer/cars/MultiplayerCollisionChecker.h"
#include "game/vehicles/entities/Car.h"
#include "game/world/gps/GPSArrowsPool.h"
#include "game/world/gps/GPSWaypoint.h"
#include "game/world/roads/TrafficCrossing.h"

#include <queue>

namespace Lotmark {

using namespace engine;
using namespace TrafficSystem;
using namespace TrafficSystem::GPS;

// The first lane that leads to a crossing with changing lights and lets one go both left and
// straight on. Five points leave room to approach. The town must have such a lane, as the result
// is dereferenced without a check.
GpsTest::Lane GpsTest::LaneBeforeLights() {
    return *std::ranges::find_if(Lanes(), [](const Lane& lane) {
        return lane->crossing && !lane->crossing->allwaysGreen && lane->points.size() >= 5 &&
               WayOf(lane, Direction::Left) && WayOf(lane, Direction::Straight);
    });
}

namespace {

// Of the shortest ways from a lane to all others, found without the GPS.
std::map<const TrafficLineGroup*, float> PlainCosts(TrafficLineGroup& start) {
    // A search by least cost. The queue gives out its greatest entry first, so costs are stored
    // negated: a way of 40 has the saving -40 and comes before one of 55 with -55.
    std::map<const TrafficLineGroup*, float> costs;
    std::priority_queue<std::pair<float, TrafficLineGroup*>> open;
    for (open.push({0, &start}); !open.empty();) {
        auto [saving, lane] = open.top();
        open.pop();
        // The first time a lane comes out of the queue is by its cheapest way; emplace then
        // refuses the later, dearer ones. Disabled lanes get no cost and lead nowhere.
        if (lane->Disabled || !costs.emplace(lane, -saving).second) continue;
        // Entering the next lane costs that lane's length, a change to the lane beside costs 1.
        // The start itself is free. From the start into a lane of 40 and then over to its
        // neighbour makes 41. CostOf must count in the same way, or the two can't be compared.
        for (const auto& way : lane->NextGroups())
            open.push({saving - way->group->lineDistance, way->group.Get()});
        for (const auto& side : lane->SideLines) open.push({saving - 1, side.Get()});
    }
    return costs;
}

// Fails on a step that no connection or change of lanes allows.
float CostOf(const Route& route) {
    // Begins with the second lane, as the first is free; a route of one lane or none costs 0.
    float cost = 0;
    for (std::size_t i = 1; i < route.size(); ++i) {
        bool changesLane = TrafficUtils::IsNeighbor(route[i], route[i - 1]);
        auto leadsOn = [&](const Ref<GroupConnection>& way) { return way->group == route[i]; };
        EXPECT_TRUE(changesLane || std::ranges::any_of(route[i - 1]->NextGroups(), leadsOn))
            << route[i]->GUID;
        EXPECT_FALSE(route[i]->Disabled);
        cost += changesLane ? 1 : route[i]->lineDistance;
    }
    return cost;
}

// One lane for each named place, the one its nearest point belongs to. Two places on the same lane
// would put it in the list twice.
Route LanesOfNamedPlaces() {
    TrafficGPS& gps = *TrafficGPS::Instance();
    Route lanes;
    for (const auto& point : scenes.FindAll<NavigationPoint>()) {
        if (point->nameKey.starts_with("place."))
            lanes.push_back(gps.GroupOf(gps.FindClosestGPSPoint(point->Transform().Position(), 100)));
    }
    return lanes;
}

TEST_F(GpsTest, RoutesBetweenAllPlacesAreTheShortestAndGoRoundClosedStreets) {
    DriveOff();
    const Route places = LanesOfNamedPlaces();
    Route route;
    ASSERT_EQ(places.size(), 20u);
    TrafficAStar search;
    for (bool isClosed : {false, true}) {
        // The second round closes one street. The assertion after it makes sure that lanes of this
        // name exist, for otherwise both rounds would test the same open town.
        for (const Lane& lane : Lanes()) lane->Disabled = isClosed && lane->GUID.starts_with("MintStreet");
        ASSERT_EQ(std::ranges::any_of(Lanes(), [](const Lane& lane) { return lane->Disabled; }), isClosed);
        for (const Lane& from : places) {
            // One plain search gives the costs to all goals, so it is done once for each start. A
            // goal that can't be reached makes at() throw.
            auto costs = PlainCosts(*from);
            for (const Lane& to : places) {
                float least = costs.at(to.Get());
                // The search may end on a lane beside the goal, so the cheapest of the goal and
                // its neighbours is the measure.
                for (const Lane& side : to->SideLines) least = std::min(least, costs.at(side.Get()));
                search.GetPathToTarget(route, *from, *to, {.neighbours = true});
                ASSERT_FALSE(route.empty());
                EXPECT_NEAR(CostOf(route), least, 0.01) << from->GUID << " to " << to->GUID;
            }
        }
    }
}

TEST_F(GpsTest, FromEveryBayAndStartWaysLeadAllOverTheTown) {
    DriveOff();
    const Route places = LanesOfNamedPlaces();
    GPSMatcher matcher(50);
    TrafficAStar search;
    Route route;
    int spots = 0;
    for (const auto& group : scenes.FindAll<Places>()) {
        for (const auto& spot : group->Object().Children()) {
            // Parking bays and starting places are told by their names; the other children are
            // passed over.
            if (!Contains(spot->Name(), ".bay") && !Contains(spot->Name(), ".start")) continue;
            ++spots;
            const engine::Transform& place = spot->Transform();
            // Matched by position and direction together, as for a car standing there.
            const Lane from = matcher.GroupOf(
                matcher.FindClosestGPSPointsWithIntersect({place.Position(), place.Forward()}, {})
                    .closestPoint);
            ASSERT_TRUE(from) << spot->Name();
            // Not all of the named places must be within reach, but at least ten. An empty route
            // means that there is no way.
            EXPECT_GE(std::ranges::count_if(places,
                                            [&](const Lane& to) {
                                                search.GetPathToTarget(route, *from, *to,
                                                                       {.neighbours = true});
                                                return !route.empty();
                                            }),
                      10)
                << spot->Name();
        }
    }
    EXPECT_GT(spots, 50);
}

TEST_F(GpsTest, ACarIsMatchedToALaneThatRunsItsWayEverywhere) {
    DriveOff();
    GPSMatcher matcher(50);
    for (const Lane& lane : Lanes()) { // the bridges too
        Vector3 a = lane->points[0]->Position(), b = lane->points[1]->Position(),
                ahead = (b - a).Normalized();
        // Halfway along a lane's first stretch and facing its way, the car must be given the point
        // at which that stretch begins, whatever other lanes run near, above or below.
        EXPECT_EQ(matcher.FindClosestGPSPointsWithIntersect({(a + b) / 2, ahead}, {}).closestPoint,
                  lane->points[0])
            << lane->GUID;
        // Three metres to the side, square to the way: with ahead as (0, 0, 1) the shift is (-3,
        // 0, 0).
        Vector3 overtaking = (a + b) / 2 + Vector3{-ahead.z, 0, ahead.x} * 3;
        PathSectionData match = matcher.FindClosestGPSPointsWithIntersect({overtaking, ahead}, {});
        // Another lane may be matched here, but not one that runs against the car. An oncoming
        // stretch of 10 metres gives -10 and fails; the 4 metres leave room for short or slanting
        // ones.
        EXPECT_GT(Dot(match.closestNextPoint->Position() - match.closestPoint->Position(), ahead), -4)
            << lane->GUID;
    }
    EXPECT_FALSE(matcher.FindClosestGPSPointsWithIntersect({{2000, 0, 0}, {0, 0, 1}}, {}).closestPoint);

    for (auto [spot, limit] : {std::pair("Bakery", 30), {"NorthBridge", 80}}) {
        PutCar(spot);
        EXPECT_EQ(Gps().ClosestGroup()->maxAllowedSpeed, limit) << spot;
    }
}

TEST_F(GpsTest, ArrowsLeadAcrossTheTownAtTenFramesASecond) {
    DriveOff();
    PutCar("Bakery");
    for (const char* goal : {"Lookout", "Docks", "Station"}) {
        ASSERT_TRUE(Manager().ActivateGPSToSpecifiedTarget(Landmark(goal).Transform().Position(), true));
        player.Step(2);
        // The distance is measured to the GPS's own target point, since the landmark may lie off
        // the road.
        Vector3 target = Gps().CurrentTarget()->Position();
        float mostRoll = 0;
        for (int frames = 0; CarDistanceTo(target) > 15; ++frames) {
            Line arrows = Driver::Arrows();
            ASSERT_LT(frames, 3000);
            ASSERT_FALSE(arrows.empty()) << goal << ", on " << Gps().ClosestGroup()->GUID;
            // Fewer than 20 arrows are right only near the end, when the last of them lies within
            // 6 metres of the target.
            ASSERT_TRUE(arrows.size() >= 20 || Distance(arrows.back(), target) < 6)
                << Gps().ClosestGroup()->GUID;
            // Starts from the nearest arrow and goes on to the first that is at least 4 metres
            // off, so that the car has something ahead to steer for. The last arrow is the limit.
            auto next = std::ranges::min_element(arrows, {}, CarDistanceTo);
            while (next + 1 != arrows.end() && CarDistanceTo(*next) < 4) ++next;
            // The positions and the pool's arrows have the same order, so the index of one finds
            // the other.
            Handle<Component> seen =
                As<Component>(Gps().PathDrawer().ArrowsPool()->arrows[next - arrows.begin()]);
            float roll = Angle(seen->Transform().LocalRotation(), Quaternion());
            mostRoll = std::max(mostRoll, roll);
            // The arrows hang above the road, higher the more they are tilted: at 45 degrees the
            // aim is taken 1.6 below the arrow. The car must not arrive, because the aim moves on
            // with the arrows; arriving would mean that they had stopped leading.
            ASSERT_FALSE(SlideTowards(*next - Vector3::Up() * (0.6f + roll / 45), 60, 0.1));
        }
        // Makes sure that the way had bends in which the arrows really tilt.
        EXPECT_GT(mostRoll, 30) << goal;
    }
}

TEST_F(GpsTest, AWrongTurnAndATargetBehindGiveNewWays) {
    DriveOff();
    Lane lane = LaneBeforeLights();
    Line straight = Through(lane, *WayOf(lane, Direction::Straight)),
         left = Through(lane, *WayOf(lane, Direction::Left));
    PutCar(left[0], left[1] - left[0]);
    Manager().ActivateGPSToSpecifiedTarget(straight.back(), true);
    player.Step(2);
    EXPECT_LE(Gps().Path().size(), 3u);
    // The way leads straight on, but the car turns left. Soon after, the route must begin at the
    // lane it turned into and the arrows must start close before it.
    Slide(left, 30);
    player.Wait(0.2);
    EXPECT_EQ(Gps().StartGroup(), WayOf(lane, Direction::Left)->group);
    EXPECT_GE(Driver::Arrows().size(), 20u);
    EXPECT_LT(CarDistanceTo(Driver::Arrows().front()), 9);

    Vector3 ahead = (left[1] - left[0]).Normalized();
    // The car stands a metre past the fourth point and the target is the second, behind it. The
    // way must go round by the streets, hence a cost above 150 and a first arrow that lies ahead.
    PutCar(left[3] + ahead, ahead);
    ASSERT_TRUE(Manager().ActivateGPSToSpecifiedTarget(left[1], true));
    player.Step(2);
    EXPECT_GT(CostOf(Gps().Path()), 150);
    ASSERT_GE(Driver::Arrows().size(), 20u);
    EXPECT_GT(Dot(Driver::Arrows().front() - left[3], ahead), 0);

    Expect("too far from gps points network");
    // A target far from all lanes is refused and the former one stays.
    EXPECT_FALSE(Manager().ActivateGPSToSpecifiedTarget({1100, 0, 0}, true));
    EXPECT_TRUE(Manager().IsGuidingTo(left[1]));
    // Asking again for the target already set turns the guiding off, so the answer is false and
    // the arrows go.
    EXPECT_FALSE(Manager().ActivateGPSToSpecifiedTarget(left[1], true));
    player.Step(2);
    EXPECT_TRUE(Driver::Arrows().empty());
}

TEST_F(GpsTest, ABusThatTurnsLeftBetweenNarrowStreetsTouchesNothing) {
    DriveOff();
    ChangeCar("bus");
    // Without traffic, whatever the bus touches belongs to the streets.
    TrafficSystem::TrafficManager::Instance().Deactivate();
    driver.speed = 15;
    int turns = 0;
    for (const Lane& lane : Lanes()) {
        if (!lane->crossing || lane->crossing->Object().Name() != "ChurchWest") continue;
        const auto left = WayOf(lane, Direction::Left);
        Line line = Through(lane, *left);
        // Keeps the last three points of the lane before the crossing: of eight points the first
        // five go. This spares the long approach, and the third point of the next lane is added so
        // that the bus can straighten out.
        line.erase(line.begin(), line.begin() + std::ssize(lane->points) - 3);
        line.push_back(left->group->points[2]->Position());
        PutCar(line[0], line[1] - line[0]);
        driver.Follow(line);
        ++turns;
    }
    // One turn from each of the four arms; fewer would mean that a lane was not found.
    EXPECT_EQ(turns, 4);
    EXPECT_EQ(driver.Touched(), std::vector<std::string>());
}

TEST_F(GpsTest, OutOfAYardTheShorterSideOfTheRoadLeadsOn) {
    DriveOff();
    // The metres lie above the shorter way, so setting out along the wrong side of the road makes
    // the length exceed them.
    for (auto [yard, goal, metres] : {std::tuple("Viewpoint", "Quarry", 250),
                                      {"Viewpoint", "Docks", 700},   // down the hill
                                      {"Home.yard", "Home", 120}}) { // before the yard, on the other lane
        PutCar(yard);
        ASSERT_TRUE(Manager().ActivateGPSToSpecifiedTarget(PlaceOf(goal), true));
        player.Wait(0.5);
        ASSERT_FALSE(Gps().Path().empty()) << goal;
        EXPECT_LT(Gps().PathDrawer().LengthToTarget(), metres) << goal;
    }
}

TEST_F(GpsTest, OutOfEachDrivewayTheArrowsLeadTheSameWayUntilHeHasTurned) {
    DriveOff();
    const auto driveways = scenes.FindObject("Driveways")->Children();
    ASSERT_GE(driveways.size(), 20u);
    for (const auto& driveway : driveways) {
        const engine::Transform& mouth = driveway->Transform();
        // The side is the sign of z in the driveway's own space, the second number the x of the
        // lane: turning left he crosses to the far one at -10, turning right he takes the near one
        // at -6.
        for (auto [side, lane] : {std::pair(-1.f, -10.f), {1.f, -6.f}}) { // left, right
            SCOPED_TRACE(Format("{0} at {1:F0}, {2}", driveway->Name(), mouth.Position().x,
                                side < 0 ? "left" : "right"));
            // He starts 12 metres inside, facing the road, which lies towards negative x.
            PutCar(mouth.ToWorld({12, 0, 0}), -mouth.Right());
            ASSERT_TRUE(Manager().ActivateGPSToSpecifiedTarget(mouth.ToWorld({lane, 0, side * 30}), true));
            player.Wait(0.2);
            const Line left = {{-6, 0, 0}, {-9, 0, -3}, {-10, 0, -8}, {-10, 0, -15}},
                       right = {{0, 0, 0}, {-3, 0, 2}, {-5, 0, 5}, {-6, 0, 9}, {-6, 0, 15}};
            for (const Vector3& place : side < 0 ? left : right) {
                // Checked at each step of the turn and not just at its end, because the way could
                // swing round while the car is crossing the lanes.
                while (!SlideTowards(mouth.ToWorld(place), 30)) {
                    const float length = Gps().PathDrawer().LengthToTarget();
                    ASSERT_TRUE(length > 0 && length < 80) << length << " m";
                    // No arrow may lie more than 6 metres to the wrong side. On a left turn an
                    // arrow at z = 10 gives -10 and fails, one at z = -10 gives 10 and passes.
                    for (const Vector3& arrow : Driver::Arrows())
                        ASSERT_GT(mouth.ToLocal(arrow).z * side, -6) << CarDistanceTo(arrow);
                }
            }
        }
    }
}

TEST_F(GpsTest, WhoRushesPastHisTargetIsLedBackUntilHeStopsThere) {
    DriveOff();
    Vector3 target = PlaceOf("Hotel"), ahead = Places::Find("Hotel")->Transform().Forward();
    PutCar(target - ahead * 30, ahead);
    ASSERT_TRUE(Manager().ActivateGPSToSpecifiedTarget(target, true));
    player.Step(2);
    // Goes from 30 metres before the target to almost 30 past it, a metre at each step. The speed
    // is set anew each time, so that passing over the target is not taken for an arrival.
    for (float metres = -30; metres < 30; ++metres) {
        Car()->PlaceAt(target + ahead * metres, Quaternion::LookRotation(ahead));
        Car()->Body()->SetVelocity(ahead * 12);
        Car()->SetVelocity(12);
        player.Step(1);
    }
    EXPECT_TRUE(Manager().IsGuidingTo(target));
    // Now he is put on the target without being given a speed, and the guiding ends.
    PutCar(target, ahead);
    EXPECT_FALSE(Manager().IsGuidingTo(target));
}

TEST_F(GpsTest, AMissionGuidesAfterEveryRestartAndLeavesNothingBehind) {
    DriveOff();
    Vector3 start = PlaceOf("Bakery"), target = PlaceOf("Hotel");
    AddLevel("first", "Bakery");
    // A small level of its own: a start at one place and settings that guide to another. It must
    // be added before it is played.
    AddContent(
        "Levels/first.scene.xml",
        Format(
            R"(<scene><object name="Start" position="{0} {1} {2}"><CarPlacement/></object><object name="Settings">
                         <LevelSettings enableGPS="true" gpsTarget="{3} {4} {5}" _ShowMap="true" _ShowRadar="true"/></object></scene>)",
            start.x, start.y, start.z, target.x, target.y, target.z));
    Play("first");
    // The first start and three restarts. The number of navigation windows must stay at 2; windows
    // left over from an earlier round would make it grow.
    for (int restarts = 0; restarts <= 3; ++restarts) {
        player.Step(3);
        EXPECT_GE(Driver::Arrows().size(), 20u) << restarts;
        EXPECT_EQ(LevelSettings::NavigationWindows().size(), 2u);
        LevelsConfigHelper::LoadedMission()->StartTracking();
        GameplayCommands::RestartMission();
        WaitForLevel();
    }
    Play("level00");
    player.WaitUntil("the way to the first mission",
                     [] { return Manager().IsGuidingTo(PlaceOf("SchoolYard.mark")); });
    EXPECT_EQ(LevelSettings::NavigationWindows().size(), 3u);
}

TEST_F(GpsTest, WaypointsAreTakenInTheirOrder) {
    DriveOff();
    PutCar("Bakery");
    const char* spots[] = {"School", "Hotel", "Hospital"};
    std::vector<Handle<GPSWaypoint>> waypoints(3);
    // Made in another order than they are to be visited, so the order can come only from the index
    // given to Init.
    for (int index : {2, 0, 1}) {
        Handle<SceneObject> object = FromText(R"(<template><object name="Waypoint">
            <NavigationPoint ItemTemplatePath="UI/Navigation/Items/Waypoint"/><GPSWaypoint/></object></template>)");
        object->Transform().SetPosition(PlaceOf(spots[index]));
        (waypoints[index] = object->Get<GPSWaypoint>())->Init(index, false);
    }
    Manager().ActivateGPSThroughWaypoints(true);
    for (int index : {0, 1, 2}) {
        Vector3 place = PlaceOf(spots[index]), ahead = Places::Find(spots[index])->Transform().Forward();
        PutCar(place - ahead * 25, ahead);
        ASSERT_FALSE(Driver::Arrows().empty()) << spots[index];
        EXPECT_LT(Distance(Driver::Arrows().back(), place), 10) << spots[index];
        // The mark is set to visited before the waypoint is told, as the way to the next one is
        // wanted right after.
        waypoints[index]->Get<NavigationPoint>()->SetStateByName("VISITED");
        waypoints[index]->OnVisited();
        player.Step(2);
        // After the first and second the arrows lead on to the next; after the last there is no
        // long way left.
        EXPECT_EQ(Driver::Arrows().size() > 20, index < 2) << spots[index];
    }
    EXPECT_TRUE(GPSWaypoint::visitedAll);
}

// Returns when the lane's light has just turned to this state.
void TurnLight(Player& player, const TrafficLineGroup& lane, LightState state) {
    // First waits until the light is not in this state, then until it is. If it is green already
    // and green is wanted, that green runs out and the next one is awaited, which leaves the
    // caller a whole phase. Red is shortened on the way to save time.
    for (bool isWanted : {false, true}) {
        while ((lane.crossing->GetLightState(lane.incomingSide) == state) != isWanted) {
            lane.crossing->ReduceRedLights();
            player.Step();
        }
    }
}

TEST_F(GpsTest, EachPassageGivesOneVerdictForEachRuleWithATrailerToo) {
    DriveOff();
    std::string verdicts;
    // The verdicts are strung together as they come, so one given twice, or in another order,
    // makes a different text and fails.
    subscriptions.push_back(
        GPSPlayerCar::CrossingJudged.Add([&](bool up, bool) { verdicts += up ? "light+" : "light-"; }));
    subscriptions.push_back(
        GPSPlayerCar::BlinkersJudged.Add([&](bool up) { verdicts += up ? "blink+" : "blink-"; }));
    struct Case {
        LightState light;
        Direction turn;
        bool blinks;
        const char* verdicts;
        bool isAskew = false; // some 10 degrees to the left
    };
    Lane lane = LaneBeforeLights();
    for (const char* vehicle : {"hatch", "truck"}) {
        if (Car()->VehicleID() != vehicle) ChangeCar(vehicle);
        for (Case c : {Case{LightState::Red, Direction::Straight, false, "light-"},
                       {LightState::Green, Direction::Left, true, "light+blink+"},
                       {LightState::Green, Direction::Straight, true, "light+blink-", true},
                       {LightState::Green, Direction::Left, false, "light+blink-"}}) {
            Line line = Through(lane, *WayOf(lane, c.turn));
            const Vector3 ahead = (line.back() - line.end()[-2]).Normalized();
            // Goes on 15 metres past the end, so that a trailer too has room to leave the
            // crossing.
            line.push_back(line.back() + ahead * 15);
            if (c.isAskew) {
                // Cuts the line back to the lane before the crossing and goes 50 metres on from
                // there. A sideways share of 0.18 is about 10 degrees, which must still count as
                // straight on and not as the left turn he signals.
                line.resize(lane->points.size());
                line.push_back(line.back() + (ahead + Cross(ahead, Vector3::Up()) * 0.18f) * 50);
            }
            PutCar(line[0], line[1] - line[0]);
            TurnLight(player, *lane, c.light);
            Car()->Get<Lotmark::Car>()->LeftBlinkers->SetValue(c.blinks);
            // Drops what placing the car and waiting for the light may have brought.
            verdicts.clear();
            Slide(line, 50);
            EXPECT_EQ(verdicts, c.verdicts) << vehicle;
            // A blinker goes out by itself after its turn. It stays on only when he signals and
            // then drives straight on.
            const bool isForgotten = c.blinks && c.turn == Direction::Straight;
            EXPECT_EQ(Car()->Get<Lotmark::Car>()->LeftBlinkers->Value(), isForgotten);
        }
    }
}

// As when a friend comes back from his result to where the player stands.
TEST_F(GpsTest, ACarThatTurnsIntoAGhostOnACrossroadHasNotLeftIt) {
    DriveOff();
    Lane lane = LaneBeforeLights();
    Line line = Through(lane, *WayOf(lane, Direction::Left));
    line.push_back(line.back() + (line.back() - line.end()[-2]).Normalized() * 15);
    // Two points past the end of the lane, in the midst of the crossing. Taken after the last
    // point is added, since growing the line could make it invalid.
    const auto middle = line.begin() + std::ssize(lane->points) + 2;
    PutCar(line[0], line[1] - line[0]);
    TurnLight(player, *lane, LightState::Green);
    Car()->Get<Lotmark::Car>()->LeftBlinkers->SetValue(true);
    std::string verdicts;
    subscriptions.push_back(
        GPSPlayerCar::BlinkersJudged.Add([&](bool isRight) { verdicts += isRight ? '+' : '-'; }));
    Slide({line.begin(), middle}, 50);
    // Losing its collisions in the midst of the crossing must not look like leaving it: no verdict
    // yet, and just one when the turn is really finished.
    Car()->Get<Multiplayer::MultiplayerCollisionChecker>()->SetCollisionEnabled(false);
    player.Step(3);
    EXPECT_EQ(verdicts, "");
    Slide({middle, line.end()}, 50);
    EXPECT_EQ(verdicts, "+");
}

TEST_F(GpsTest, ARedLightGivesWayOnlyToACarThatWaits) {
    DriveOff();
    player.Wait(2);
    Lane lane = LaneBeforeLights();
    Line line = Through(lane, *WayOf(lane, Direction::Straight));
    line.resize(lane->points.size());
    // Ends the approach 4 metres short of the lane's end, before the crossing.
    line.back() -= (line.back() - line.end()[-2]).Normalized() * 4;
    PutCar(line[0], line[1] - line[0]);
    TurnLight(player, *lane, LightState::Red);
    // How far the crossing's clock runs ahead of the game's. Measured after TurnLight, which
    // itself shortens the red. A car that is still moving up must leave the difference as it is.
    double ahead = lane->crossing->ElapsedTimeWithOffset() - GameTime();
    Slide(line, 50);
    EXPECT_NEAR(lane->crossing->ElapsedTimeWithOffset() - GameTime(), ahead, 0.1);

    // Now the car stands there from the start, and green has to come within 8 seconds.
    PutCar(line.back(), line.back() - line.end()[-2]);
    TurnLight(player, *lane, LightState::Red);
    double since = GameTime();
    player.WaitUntil("green",
                     [&] { return lane->crossing->GetLightState(lane->incomingSide) == LightState::Green; });
    EXPECT_LT(GameTime() - since, 8);
}

TEST_F(GpsTest, WithoutArrowsOrLanesNothingBreaks) {
    // Put in place before the town is loaded, so that the arrows are made from a template without
    // any arrow in it. The way must be found all the same.
    AddContent("UI/Navigation/RoadArrow.template.xml", R"(<template><object name="Nothing"/></template>)");
    Expect("The GPS has no arrows");
    DriveOff();
    EXPECT_TRUE(Manager().ActivateGPSToSpecifiedTarget(PlaceOf("Hotel"), true));
    player.Wait(0.5);
    EXPECT_FALSE(Gps().Path().empty());

    // Goes through a copy, because destroying a lane may change the list being walked.
    for (const Lane& lane : std::vector(Lanes())) lane->DestroyNow();
    player.Wait(0.5);
    EXPECT_FALSE(Gps().ClosestPoint());
    EXPECT_TRUE(Gps().FindsNoWay());
    Expect("too far from gps points network");
    EXPECT_FALSE(Manager().ActivateGPSToSpecifiedTarget(PlaceOf("School"), true));
}

} // namespace
} // namespace Lotmark
