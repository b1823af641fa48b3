/*
 * Runs simulated traffic through the lanes and crossroads of a loaded town and checks the lights,
 * the right of way, closed streets and the lane data. A Slider stands in for a car: in physics
 * steps it uses up the way to its target, reports leaving the crossroad, and at the end of a lane
 * asks for green or waits to be notified. Pass moves the shared time, updates the lit crossroads
 * and runs a frame; tests that want a fixed light freeze the clock with SetRoomClock. Lanes and
 * crossroads are held in static registries that follow the scene.
 */
#include "game/common/GameplayEvents.h"
#include "game/common/properties/SharedProperties.h"
#include "game/spare/TrafficRoad.h"
#include "game/world/roads/CrossroadSegment.h"
#include "game/world/roads/TrafficCrossing.h"
#include "game/world/roads/TrafficRouteContainer.h"
#include "game/world/roads/TrafficUtils.h"
#include "game/world/traffic/BaseTrafficBehaviour.h"
#include "game/world/traffic/ITrafficManager.h"
#include "game/world/traffic/RouteWrapperTraffic_v2.h"
#include "tests/support/CoreTest.h"

namespace TrafficSystem {

using namespace engine;

// Slides along the points at 10 m/s and obeys the crossroads.
class Slider : public BaseTrafficBehaviour {
    DESCRIBED(Slider)

public:
    std::optional<Direction> wanted; // else it chooses as traffic does
    int crossed = 0;
    double waited = 0, longestWait = 0; // seconds

    void GetCrossRoadDirection(const IRouteWrapper::Connections& ways) override {
        // A reference into the route wrapper, so what is written here is the exit that the route
        // takes. The wrapper chooses first; a wanted direction replaces its choice, and if it left
        // a negative number the first open exit is taken. With no exit at all, at() throws.
        int& chosen = routeWrapper->NextCrossroadDirection;
        routeWrapper->GetNextCrossroadDirection(ways);
        for (int i = 0; i < std::ssize(ways); ++i) {
            if (ways[i]->direction == wanted || (chosen < 0 && !ways[i]->disabled)) chosen = i;
        }
        dir = ways.at(chosen)->direction;
    }
    void NotifyIsGreenLight() override { Advance(); }
    void Ask() {
        if (routeWrapper->HasGreenLight()) Advance();
    }
    void OnPhysicsStep() override {
        waited = WaitingOnCrossroad ? waited + 0.02 : 0;
        longestWait = std::max(longestWait, waited);
        // A step is 0.02 s, so 0.2 m a step makes 10 m/s. While the car waits, the left side
        // settles the condition and no way is used up. metresLeft starts at 0, so a new slider
        // moves on in its first step.
        if (WaitingOnCrossroad || (metresLeft -= 0.2f) > 0) return;
        // The order matters: the crossing is counted and the crossroad told that the car has left
        // before the route moves on, because Advance replaces target. Until the first Advance
        // target is null.
        if (OnCrossroad) ++crossed;
        if (target) routeWrapper->RemoveFromCrossroad(target->crossing);
        routeWrapper->HasNextPoint() ? Advance() : Ask();
    }

private:
    void Advance() {
        const TrafficLineGroup& lane = *routeWrapper->GetCurrentGroup();
        if (OnCrossroad && !TrafficCrossing::allowsGoRightOnRed) {
            // On entry the light must be green; yellow is accepted only for a left turn. Where
            // right turns on red are allowed the check is left out.
            const LightState light = lane.crossing->GetLightState(lane.incomingSide);
            EXPECT_TRUE(light == LightState::Green ||
                        (light == LightState::Yellow && dir == Direction::Left));
        }
        target = routeWrapper->GetNextPoint();
        EXPECT_EQ(target->groupId, routeWrapper->GetCurrentGroup()->GroupId);
        metresLeft = target->transitionLength;
    }

    Ref<TrafficPointData> target;
    float metresLeft = 0;
};
DESCRIBE(Slider) {
    c.Name("Tests.LaneSlider").Base<BaseTrafficBehaviour>();
}

namespace {

using enum Direction;
using Side = CrossroadSide;

struct BareManager : Described, ITrafficManager {
    const Class& GetClass() const override { return ClassOf<Described>(); }
    Ref<AudioClip> GetRandomCarHornAudio() override { return nullptr; }
    bool GameStateRecorderIsRewinding() const override { return false; }
    bool DeactivateBehaviours() const override { return true; }
    const std::vector<Handle<TrafficLineGroup>>& TrafficLineGroups() const override {
        return TrafficLineGroup::TrafficLineGroups(PointType::Traffic);
    }
};

class RoadsTest : public Nembrio::CoreTest {
protected:
    RoadsTest() {
        StartCore();
        town = Load("Town/Lanes");
    }

    static const auto& Lanes(PointType type = PointType::Traffic) {
        return TrafficLineGroup::TrafficLineGroups(type);
    }
    // One with four arms and so many lanes on each.
    static TrafficCrossing& Crossroad(bool hasLights, std::size_t lanes = 1) {
        for (const Handle<TrafficCrossing>& crossing : TrafficCrossing::Crossings()) {
            auto fits = [&](Side side) { return crossing->IncomingGroups(side).size() >= lanes; };
            if (crossing->allwaysGreen != hasLights && std::ranges::all_of(AllSides, fits)) return *crossing;
        }
        throw std::runtime_error("the town has no such crossroad");
    }
    // Builds what a car needs to follow the lanes: a route wrapper with an empty starting route,
    // set on the given point. Initialized comes last, when the route is ready.
    Handle<Slider> Put(const Handle<TrafficLineGroup>& lane, std::size_t point) {
        Handle<Slider> slider = Create("Slider")->Add<Slider>();
        slider->routeWrapper = Make<RouteWrapperTraffic_v2>(*slider, PointType::Traffic, *manager);
        slider->routeWrapper->StartingTrafficRoute = Make<TrafficRoute>();
        slider->routeWrapper->InitRoute(*lane->points[point], nullptr);
        slider->Initialized = true;
        return slider;
    }
    // Starts on the last point of the lane, so that the first step or Ask already turns to the
    // crossroad. dir is set as well because CanDrive may be called before any direction has been
    // chosen.
    Handle<Slider> AtTheLine(TrafficCrossing& crossing, Side side, Direction turn, int line = 0) {
        const Handle<TrafficLineGroup>& lane = crossing.IncomingGroups(side).at(line);
        Handle<Slider> slider = Put(lane, lane->points.size() - 1);
        slider->wanted = slider->dir = turn;
        return slider;
    }
    // As the gameplay state would.
    void Pass(double seconds) {
        Ref<Nembrio::SmartProperty<float>> elapsed = Lotmark::SharedProperties::ElapsedTime();
        // The clock goes in steps of 0.1 s and stops at or past the end, so Pass(0.09) is exactly
        // one step. Lights are updated ahead of the frame, so the cars in it meet them as of this
        // moment.
        for (double end = clock + seconds; clock < end; clock += 0.1) {
            elapsed->SetValue(float(clock));
            for (const Handle<TrafficCrossing>& crossing : TrafficCrossing::Crossings()) {
                if (!crossing->allwaysGreen) crossing->UpdateCrossing();
            }
            RunFrames(1, 0.1);
        }
    }
    void SetRoomClock(TrafficCrossing& crossing, double seconds) {
        TrafficCrossing::roomClock = [seconds] { return seconds; };
        crossing.UpdateCrossing();
    }
    void Wander(double seconds) {
        std::vector<Handle<Slider>> sliders;
        // Deals the sliders out over the lanes first, then over the points: with 80 lanes, number
        // 170 would stand on lane 10 at point 2.
        for (std::size_t i = 0; i < 200; ++i)
            sliders.push_back(Put(Lanes()[i % Lanes().size()], i / Lanes().size()));
        while (clock < seconds && !HasFailure()) {
            Pass(10);
            int counted = 0;
            // Each slider counts on one lane at a time; a sum other than 200 means that a change
            // of lane was counted twice or not at all.
            for (const Handle<TrafficLineGroup>& lane : Lanes()) counted += lane->ObjectsOnGroup;
            EXPECT_EQ(counted, 200);
        }
        double longest = 0;
        for (const Handle<Slider>& slider : sliders) longest = std::max(longest, slider->longestWait);
        EXPECT_LT(longest, 90);
        for (const Handle<Slider>& slider : sliders) ASSERT_GT(slider->crossed, seconds / 300);
        std::cout << "the longest wait: " << longest << " s\n";
    }

    Handle<SceneObject> town;
    Ref<BareManager> manager = Make<BareManager>();
    double clock = 0;
};

TEST_F(RoadsTest, LightsFollowTheClockHoweverLargeItIs) {
    using enum LightState;
    TrafficCrossing& crossing = Crossroad(true);
    struct Moment {
        double time;
        LightState bottom, right;
    };
    // 34 s is one full cycle, and 34 * 117648 is 4,000,032 s, where a float can only step by 0.25
    // s; 12 and 12.01 would fall together. The moments are not in order, so the light must follow
    // from the clock alone and not from the last state. 35 is 1 s into the next cycle.
    for (double start : {0.0, 34.0 * 117'648}) {
        for (auto [time, bottom, right] : {Moment{12, Green, Red},
                                           {12.01, Yellow, Red},
                                           {15.01, Red, YellowAndRed},
                                           {17, Red, Green},
                                           {29.01, Red, Yellow},
                                           {33, YellowAndRed, Red},
                                           {20, Red, Green},
                                           {35, Green, Red}}) {
            SetRoomClock(crossing, start + time);
            for (Side side : AllSides)
                EXPECT_EQ(crossing.GetLightState(side), int(side) % 2 ? right : bottom) << start + time;
        }
    }
}

TEST_F(RoadsTest, OfflineEveryArmGetsGreenAndNeverBesideACrossingOne) {
    std::set<std::pair<const void*, Side>> hadGreen;
    std::size_t arms = 0;
    // Each Pass is one step of 0.1 s, so 340 of them cover a whole cycle of 34 s, in which every
    // arm has its green.
    for (int moment = 0; moment < 340; ++moment) {
        Pass(0.09);
        arms = 0;
        for (const Handle<TrafficCrossing>& crossing : TrafficCrossing::Crossings()) {
            if (crossing->allwaysGreen) continue;
            arms += 4;
            for (Side side : AllSides) {
                if (crossing->GetLightState(side) != LightState::Green) continue;
                hadGreen.emplace(crossing.Get(), side);
                ASSERT_EQ(crossing->GetLightState(RightOf(side)), LightState::Red);
            }
        }
    }
    EXPECT_GE(arms, 12u * 4);
    EXPECT_EQ(hadGreen.size(), arms);

    TrafficCrossing& crossing = Crossroad(true);
    // If Top is not red, Left is, since of two crossing arms one has red at any moment. The clock
    // stands still in the loop, so only ReduceRedLights can bring the change.
    Side waiting = crossing.GetLightState(Side::Top) == LightState::Red ? Side::Top : Side::Left;
    for (int i = 0; i < 4 && crossing.GetLightState(waiting) != LightState::Green; ++i) {
        crossing.ReduceRedLights();
        crossing.UpdateCrossing();
    }
    EXPECT_EQ(crossing.GetLightState(waiting), LightState::Green);
}

TEST_F(RoadsTest, EachTurnGivesWayToThoseWhoCrossIt) {
    struct Case {
        const char* name;
        Direction turn; // from the bottom
        int line;
        Side otherSide;
        Direction otherTurn;
        int otherLine;
        bool mustWait;
    };
    const Case cases[] = {
        {"left, oncoming straight", Left, 1, Side::Top, Straight, 0, true},
        {"left, oncoming right in the outer lane", Left, 1, Side::Top, Right, 0, false},
        {"left, oncoming right in the same lane", Left, 1, Side::Top, Right, 1, true},
        {"left, anybody from the right", Left, 1, Side::Right, Right, 0, true},
        {"left, from the left turning right", Left, 1, Side::Left, Right, 0, false},
        {"left, beside one going straight inside", Left, 0, Side::Bottom, Straight, 1, true},
        {"right, from the right", Right, 0, Side::Right, Straight, 0, false},
        {"right, from the left in the outer lane", Right, 0, Side::Left, Straight, 0, true},
        {"right, from the left in the inner lane", Right, 0, Side::Left, Straight, 1, false},
        {"right, oncoming left", Right, 0, Side::Top, Left, 0, true},
        {"right, across one going straight outside", Right, 1, Side::Bottom, Straight, 0, true},
        {"straight, oncoming straight", Straight, 0, Side::Top, Straight, 0, false},
        {"straight, oncoming left", Straight, 0, Side::Top, Left, 1, true},
        {"straight, from the left", Straight, 0, Side::Left, Straight, 1, true},
        {"straight, beside one going straight", Straight, 0, Side::Bottom, Straight, 1, false},
        {"straight, cut by one turning right inside", Straight, 0, Side::Bottom, Right, 1, true},
    };
    TrafficCrossing& crossing = Crossroad(true, 2);
    for (const Case& c : cases) {
        Handle<Slider> other = AtTheLine(crossing, c.otherSide, c.otherTurn, c.otherLine);
        Handle<Slider> car = AtTheLine(crossing, Side::Bottom, c.turn, c.line);
        // Only the other car is entered on the crossroad, and no time passes, so the answer
        // depends on this one pair. It is taken off again at the end for the next case.
        crossing.AddCarToCrossRoad(*other, c.otherLine, c.otherSide);
        EXPECT_EQ(crossing.CanDrive(*car, c.line, Side::Bottom), !c.mustWait) << c.name;
        EXPECT_EQ(car->WaitingFor.Get() == other.Get(), c.mustWait) << c.name;
        crossing.RemoveCarFromCrossRoad(*other);
    }
}

TEST_F(RoadsTest, NobodyWaitsForEverForThoseWhoWaitForHim) {
    TrafficCrossing& plain = Crossroad(false);
    TrafficCrossing& lit = Crossroad(true);
    SetRoomClock(lit, 1);
    // A person on each crossroad makes all of them queue first.
    Handle<Slider> person = Put(Lanes()[0], 0);
    person->SetEnabled(false);
    std::vector<Handle<Slider>> cars;
    // On the plain crossroad four cars going straight from four arms each have to give way to
    // another, a ring in which nobody could start.
    for (Side side : AllSides) {
        plain.AddPedestrianToCrossing(*person, side);
        lit.AddPedestrianToCrossing(*person, side);
        cars.push_back(AtTheLine(plain, side, Straight));
    }
    for (Direction turn : {Left, Straight}) {
        for (Side side : {Side::Bottom, Side::Top})
            cars.push_back(AtTheLine(lit, side, turn, int(lit.IncomingGroups(side).size()) - 1));
    }
    RunSeconds(3);
    for (const Handle<Slider>& car : cars) EXPECT_TRUE(car->WaitingOnCrossroad);
    person->Object().DestroyNow();
    RunSeconds(20);
    for (const Handle<Slider>& car : cars) EXPECT_GE(car->crossed, 1);
}

TEST_F(RoadsTest, WhoWaitsToTurnLeftGoesOnYellow) {
    TrafficCrossing& crossing = Crossroad(true);
    // At 18 the bottom and top arms have red, at 13 yellow.
    SetRoomClock(crossing, 18);
    auto innermost = [&](Side side) { return int(crossing.IncomingGroups(side).size()) - 1; };
    Handle<Slider> turning = AtTheLine(crossing, Side::Bottom, Left, innermost(Side::Bottom)),
                   oncoming = AtTheLine(crossing, Side::Top, Straight);
    RunSeconds(1);
    EXPECT_TRUE(turning->WaitingOnCrossroad && oncoming->WaitingOnCrossroad);
    SetRoomClock(crossing, 13);
    RunSeconds(6);
    EXPECT_GE(turning->crossed, 1);
    EXPECT_TRUE(oncoming->WaitingOnCrossroad);
}

TEST_F(RoadsTest, WhoIsGoneHoldsNobodyUpAndNobodyDrivesIntoWhoStands) {
    TrafficCrossing& crossing = Crossroad(false);
    for (bool isStuck : {true, false}) {
        Handle<Slider> blocker = AtTheLine(crossing, Side::Right, Straight);
        Handle<Slider> first = AtTheLine(crossing, Side::Bottom, Straight),
                       second = AtTheLine(crossing, Side::Bottom, Right);
        // The blocker asks first and gets the crossroad; first waits for it, and second queues
        // behind first in the same lane.
        for (const Handle<Slider>& car : {blocker, first, second}) car->Ask();
        blocker->SetEnabled(false);
        EXPECT_TRUE(second->WaitingOnCrossroad) << "its way is free, but not its lane";
        first->Object().DestroyNow();
        if (!isStuck) blocker->Object().DestroyNow();
        Handle<Slider> late = AtTheLine(crossing, Side::Bottom, Straight);
        // A blocker that stands disabled on the crossroad still holds late up after a whole
        // minute; only its destruction frees the way.
        RunSeconds(isStuck ? 60 : 0);
        EXPECT_EQ(late->crossed, 0);
        if (isStuck) blocker->Object().DestroyNow();
        RunSeconds(6);
        EXPECT_GE(second->crossed, 1);
        EXPECT_GE(late->crossed, 1);
        for (const Handle<Slider>& car : {second, late}) car->Object().DestroyNow();
    }
}

TEST_F(RoadsTest, AWaitingCarOutlastsAChangeOfVehicleAndARewindAndMayTurnRightOnRed) {
    TrafficCrossing& crossing = Crossroad(true);
    SetRoomClock(crossing, 1);
    Handle<Slider> turning = AtTheLine(crossing, Side::Left, Right),
                   ahead = AtTheLine(crossing, Side::Right, Straight);
    RunSeconds(1);
    // The crossroad forgets its cars while ahead still says that it waits. Reconcile has to enter
    // it again from that flag.
    crossing.Clear();
    crossing.RemoveCarFromWaiting(*ahead);
    ahead->WaitingOnCrossroad = true;
    TrafficCrossing::Reconcile(*ahead);
    TrafficCrossing::allowsGoRightOnRed = true;
    RunSeconds(4);
    EXPECT_EQ(turning->crossed, 1);
    EXPECT_TRUE(ahead->WaitingOnCrossroad);
    // At 18 the right arm has green. No step runs after this, so updating the crossroad must by
    // itself let the waiting car on.
    SetRoomClock(crossing, 18);
    EXPECT_TRUE(crossing.IsCarOnThisCrossroad(*ahead));
}

TEST_F(RoadsTest, TwoHundredWanderForFiveMinutes) {
    Wander(300);
}

using LongRoadsTest = RoadsTest;
TEST_F(LongRoadsTest, TwoHundredWanderForAnHour) {
    Wander(3600);
}

TEST_F(RoadsTest, AClosedStreetIsAvoidedUntilTheNextLevel) {
    // This route container does not close the street and stays loaded, so it must not undo the
    // closure made by the second one.
    Load("TrafficSystem/TrafficRoute");
    TrafficCrossing& crossing = Crossroad(false);
    Handle<TrafficLineGroup> closed = crossing.OutgoingGroups(Side::Top)[0];
    Handle<SceneObject> mission = Load("TrafficSystem/TrafficRoute");
    mission->Get<TrafficRouteContainer>()->disabledGroups = {closed->GUID};
    Lotmark::GameplayEvents::LevelPreload.Raise();
    EXPECT_TRUE(TrafficLineGroup::FindGroup(PointType::GPS, closed->GUID)->Disabled);
    for (int i = 0; i < 12; ++i) AtTheLine(crossing, Side::Bottom, None)->Ask();
    EXPECT_EQ(closed->ObjectsOnGroup, 0);

    mission->DestroyNow();
    Lotmark::GameplayEvents::LevelPreload.Raise();
    AtTheLine(crossing, Side::Bottom, None)->Ask();
    EXPECT_EQ(closed->ObjectsOnGroup, 1) << "it is the emptiest";
}

TEST_F(RoadsTest, TheRegistryFollowsTheTown) {
    std::vector<std::string> guids = TrafficLineGroup::SortedTrafficLineGuid(PointType::Traffic);
    EXPECT_TRUE(std::ranges::is_sorted(TrafficLineGroup::SortedTrafficLineGuid(PointType::GPS)));
    // The registries are static, so a lane left behind by one town would show up in the next.
    for (int round = 0; round < 10; ++round) {
        town->DestroyNow();
        ASSERT_TRUE(Lanes().empty() && TrafficCrossing::Crossings().empty());
        EXPECT_FALSE(TrafficUtils::GetClosestTrafficPoint({}, 500));
        town = Load("Town/Lanes");
        ASSERT_EQ(TrafficLineGroup::SortedTrafficLineGuid(PointType::Traffic), guids);
    }
    Lanes()[3]->Object().DestroyNow();
    for (const Handle<TrafficLineGroup>& lane : Lanes()) {
        for (const Ref<TrafficPointData>& point : lane->points) {
            ASSERT_EQ(TrafficLineGroup::FindGroup(PointType::Traffic, point->groupId), lane);
            ASSERT_EQ(TrafficUtils::GetClosestTrafficPoint(point->Position() + Vector3{0.01f, 0, 0}, 10),
                      point);
        }
    }
}

TEST_F(RoadsTest, FaultyDataCostsOneLineAtMost) {
    Expect("Traffic group with GUID: nowhere not found!");
    Expect("needs four segments");
    Handle<SceneObject> faulty = FromText(R"(<template><object name="Faulty">
        <TrafficRouteContainer><routes><item>
          <groupsGUIDS><item value="nowhere"/><item value="a"/></groupsGUIDS>
          <spawnPoints><item pointId="0"/><item pointId="7"/></spawnPoints></item></routes></TrafficRouteContainer>
        <object name="Empty"><TrafficLineGroup GUID="empty"/><CrossroadSegment/></object>
        <object name="A"><TrafficLineGroup GUID="a"><points><item/></points>
          <nextGroups><item/><item group="../Empty"/></nextGroups></TrafficLineGroup></object>
        <TrafficCrossing><crossroadSegments><item value="Empty"/><item value="Empty"/><item value="Empty"/></crossroadSegments></TrafficCrossing>
        </object></template>)");
    Handle<TrafficRouteContainer> container = faulty->Get<TrafficRouteContainer>();
    // The unknown group is skipped, so "a" becomes groups[0]. It has one point: pointId 0 gets its
    // data, 7 stays without. Its next groups, one missing and one without points, are both
    // dropped. A second run must change nothing of this.
    container->CacheRoutes();
    container->CacheRoutes();
    const TrafficRoute& route = *container->routes[0];
    EXPECT_TRUE(route.groups.at(0)->NextGroups().empty());
    EXPECT_TRUE(route.spawnPoints[0]->data && !route.spawnPoints[1]->data);
    Pass(1);

    // A hundred points in one place cannot be parted by dividing the area further; the tree must
    // stop and still keep them all. Among equals the first one wins.
    std::vector<Ref<TrafficPointData>> heap(100);
    for (Ref<TrafficPointData>& point : heap) point = Make<TrafficPointData>();
    EXPECT_EQ(QuadTreeOf(heap).GetAllPoints().size(), 100u);
    EXPECT_EQ(QuadTreeOf(heap).GetClosestPoint({0.4f, 0, 0.4f}), heap[0]);
}

TEST_F(RoadsTest, ARoadIsSampledEvenlyUpToItsEnd) {
    Handle<TrafficRoad> road = Create("Road")->Add<TrafficRoad>();
    road->controlPoints = &road->Object();
    for (float z : {0.f, 20.f, 50.f, 80.f, 100.f})
        road->Object().CreateChild("Point")->Transform().SetPosition({0, 0, z});
    road->CalculateVectors();
    // Five control points need 5 + 3 = 8 knots; the threefold ends make the curve begin at the
    // first point and end at the last.
    EXPECT_EQ(road->nV, (std::vector{0, 0, 0, 1, 2, 3, 3, 3}));
    EXPECT_NEAR(road->CalculateCurveLength(), 100, 0.2);
    // The control points are 20 or 30 apart, but the samples lie every 20 along the curve: 100 /
    // 20 + 1 = 6.
    ASSERT_EQ(road->positions.size(), 6u);
    for (int i = 0; i < 6; ++i) EXPECT_NEAR(road->positions[i].z, 20 * i, 0.2);

    road->pointsDistance = 7;
    Handle<TrafficRoad> other = Create("Road")->Add<TrafficRoad>();
    TrafficRoadPreset::CreateNew(*road)->ApplyToRoad(*other);
    EXPECT_EQ(other->pointsDistance, 7);
}

} // namespace

} // namespace TrafficSystem
