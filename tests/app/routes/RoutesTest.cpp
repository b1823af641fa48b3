/*
 * Checks how waypoints are counted: in order, in any order, by passing or by waiting, and after a
 * rewind or a fault in the level. The tests mostly build a small level from a row of waypoints,
 * put the car on them with Visit and compare the route's progress, the HUD and the wins. A rewind
 * is either played through the recorder or imitated by clearing a waypoint and telling the
 * controller. The bus tests at the end step single frames to measure a stop's time at different
 * frame rates.
 */
#include "engine/physics/BoxCollider.h"
#include "framework/core/Core.h"
#include "framework/core/services/IUIService.h"
#include "framework/ui/controls/Slider.h"
#include "game/missions/waypoints/WaypointsProgressDisplay.h"
#include "game/multiplayer/missions/MissionLeaderboard.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/screens/hud/UIGameplayButtonsHUD.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/CameraController.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/world/traffic/LocalTrafficManager.h"
#include "tests/app/routes/RouteTest.h"

namespace Lotmark {

namespace {

using namespace engine;

// The group text is pasted in as attributes of the WaypointGroup. Elements stand 15 m apart from
// -30 on, so a row of three lies at -30, -15 and 0 and is not centred.
std::string RowOf(int count, const std::string& element, const std::string& group = "") {
    std::string row = "<object name='Route'><WaypointGroup " + group + "/>";
    for (int i = 0; i < count; ++i)
        row += Format("<use template='Missions/Elements/{0}' index='{1}' position='{2} 0 0'/>", element, i,
                      15 * i - 30);
    return row + "</object>";
}

TEST_F(RouteTest, GatesCountOnlyInOrder) {
    StartLevel("level09");
    // The active gate is fully visible, the next two fade by a third each, and the rest are
    // hidden. The triggers follow the same window of three.
    const float visibilities[] = {1, 0.66f, 0.33f, 0, 0, 0};
    for (int i = 0; i < 6; ++i) {
        EXPECT_FLOAT_EQ(Point(i)->Visual()->Visibility(), visibilities[i]) << i;
        EXPECT_EQ(Point(i)->ElementTrigger()->IsEnabled(), i < 3) << i;
    }
    EXPECT_TRUE(player.Sees("0 / 6"));

    // The third gate's trigger is already on, so the car is noticed there, but the visit only
    // brings the hint and leaves the count at 0.
    Visit(2, 0.6);
    EXPECT_TRUE(player.Sees("skippedWaypoint") && player.Sees("0 / 6"));

    for (int i = 0; i < 5; ++i) Visit(i);
    EXPECT_TRUE(player.Sees("5 / 6"));
    EXPECT_EQ(wins, 0);
    Visit(5, 1);
    EXPECT_EQ(wins, 1);
    EXPECT_EQ(Mission().GetData().completionCount, 1);
    EXPECT_EQ(Mission().GetData().starCount, 3);
}

TEST_F(RouteTest, WhoFollowsTheArrowsThroughALaterErrandHasMissedNothingUntilHeStopsThere) {
    StartSmallLevel("<object name='Route'><WaypointGroup/>"
                    "<use template='Missions/Jobs/Spot' index='0' position='0 0 30'/>"
                    "<use template='Missions/Jobs/Spot' index='1'/></object>");
    // The later spot lies at the yard's origin, between the start and the first spot 30 m on. At 8
    // m/s the car passes through about 2.4 m of it, which must not bring the hint. Standing there
    // does.
    PutCar(Point(1)->Center(), {});
    Car()->Body()->SetVelocity({0, 0, 8});
    player.Wait(0.3);
    EXPECT_FALSE(player.Sees("skippedWaypoint"));
    Visit(1, 0.6);
    EXPECT_TRUE(player.Sees("skippedWaypoint"));
}

TEST_F(RouteTest, FetchingThePassengerIsNoPartOfTheFare) {
    StartLevel("first-fare");
    Handle<Nembrio::UI::Slider> bar =
        Core::UI()->GetWindow<UIGameplayButtonsHUD>()->waypointsProgressDisplay->slider;
    EXPECT_TRUE(player.Sees("route.fetchPassenger") && !player.Sees("0 / 2"));
    // The pick-up takes 3 s, so 4 s complete it. The route has three points but the display counts
    // two: it still reads 0 / 2 after the first and is half full after the second.
    Visit(0, 4);
    EXPECT_TRUE(player.Sees("route.carryPassenger") && player.Sees("0 / 2"));
    EXPECT_EQ(bar->NormalizedValue(), 0);
    Visit(1);
    EXPECT_TRUE(player.Sees("1 / 2"));
    EXPECT_EQ(bar->NormalizedValue(), 0.5f);
}

TEST_F(RouteTest, AnyOrderCountsEachOnce) {
    StartSmallLevel(RowOf(5, "SphereWaypoint", "visitMode='AnyOrder'"));
    int count = 0;
    for (int index : {3, 0, 4, 1, 2}) {
        EXPECT_EQ(wins, 0);
        Visit(index, 0.3);
        // The active waypoint here is the number of those visited, not the index of one: visiting
        // index 3 first gives 1.
        EXPECT_EQ(Route().Objective()->GetData().activeWaypoint, ++count);
        EXPECT_FALSE(player.Sees("skippedWaypoint"));
    }
    EXPECT_EQ(wins, 1);
}

TEST_F(RouteTest, OnlyOpenLettersFloatOverTheStreetInEveryOrder) {
    auto expectOpen = [&](const std::string& when) {
        for (int i = 0; i < 6; ++i)
            EXPECT_EQ(Point(i)->Object().FindBelow("Letter")->IsActive(), !Point(i)->IsVisited)
                << when << ", letter " << i;
    };
    for (const auto& order : {std::vector{5, 0, 3}, {0, 1, 5}, {2, 4, 3}}) {
        StartLevel("letters");
        player.Wait(1);
        // Taken before the first visit, so that going back to this time reopens all three letters
        // of the order.
        const float before = SharedProperties::ElapsedTime()->Value();
        for (int index : order) {
            Visit(index, 0.7);
            ASSERT_TRUE(Point(index)->IsVisited);
            expectOpen("visited " + std::to_string(index));
        }
        GameplayCommands::StartTimeRewind();
        // The recorder is moved only once the rewind's window is up, and some steps pass before
        // the rewind is stopped, so that the old state can take hold.
        player.WaitFor("UITimeRewindHud");
        BaseGameRecorder::Instance()->SetTime(before);
        player.Step(5);
        GameplayCommands::StopTimeRewindRegular();
        player.Wait(0.7);
        EXPECT_FALSE(Point(order[0])->IsVisited);
        expectOpen("rewound");
    }
}

TEST_F(RouteTest, ARewindLeadsBackIntoAGroupOfAnyOrder) {
    // Indices run on through the groups: the finish has index 0 in its own group but is Point(3)
    // of the route, and the progress counts four.
    StartSmallLevel(RowOf(3, "SphereWaypoint", "id='0' visitMode='AnyOrder'") +
                    "<object name='Finish'><WaypointGroup id='1'/><use template='Missions/Elements/Waypoint' "
                    "index='0' position='20 0 0'><Lotmark.Waypoint group='1'/></use></object>");
    for (int index : {2, 1, 0}) Visit(index);
    // The car is moved 15 m away from the finish before the state is changed, so that it does not
    // visit anything at once.
    PutCar(Point(3)->Center() + Vector3{0, 0, -15}, {});
    Point(0)->IsVisited = false;
    Route().WaypointStateChanged(*Point(0));
    player.Wait(0.6);
    EXPECT_EQ(Route().Objective()->ProgressText(), "2/4");
    // With its group open again, the first sphere alone is seen. The finish is hidden because its
    // group has to wait for the earlier one.
    for (auto [index, isSeen] : {std::pair{0, true}, {1, false}, {2, false}, {3, false}})
        EXPECT_EQ(Point(index)->IsSeen(), isSeen) << index;

    Visit(0);
    Visit(3);
    EXPECT_EQ(wins, 1);
}

TEST_F(RouteTest, AWaypointMayBePassedByWhereItsGroupAllowsIt) {
    StartSmallLevel(RowOf(3, "PatrolWaypoint", "visitMode='OrderedAllowSkipping'"));
    Vector3 beside = Point(0)->Center() + Vector3{0, 0, -12};
    for (float x = 0; x < 35; x += 0.5f) {
        PutCar(beside + Vector3::Right() * x, {});
        player.Step(2);
        // The car moves sideways, 12 m before the row. The first point counts once the second is
        // nearer, which is halfway along the 15 m between them. At exactly 7.5 both are equally
        // far, so either answer is accepted. Steps of 0.5 are exact in binary, so comparing with
        // == works.
        EXPECT_TRUE(x == 7.5f || Point(0)->IsVisited == (x > 7.5f)) << x;
        EXPECT_TRUE(x != 10 || Route().ActiveWaypointIndex() == 1);
    }
    EXPECT_EQ(wins, 1);
}

TEST_F(RouteTest, AnUndoneRouteCanBeDrivenAgain) {
    StartSmallLevel(RowOf(2, "StayInsideCheckpoint") +
                    "<use template='Missions/Elements/PrecisionParkingElement' position='20 0 0'/>");
    Visit(0, 5.5);
    Visit(1, 5.5);
    ASSERT_TRUE(Route().VisitedAll());

    // The car does not leave and enter again, so the waiting time has to start anew without a new
    // contact. After 4 s it is still open, after 5.5 s it is done.
    Point(1)->IsVisited = false; // with the car still in it
    Route().WaypointStateChanged(*Point(1));
    player.Wait(4);
    EXPECT_EQ(Route().Objective()->ProgressText(), "1/2");
    player.Wait(1.5);
    EXPECT_EQ(Route().Objective()->ProgressText(), "2/2");
    PutCarInto(Bay());
    player.Wait(0.5);
    EXPECT_EQ(wins, 1);
}

TEST_F(RouteTest, ContestantsAreFollowedInOrderAndAGhostFinishes) {
    StartSmallLevel(RowOf(3, "Waypoint"));
    Handle<SceneObject> ghost = FromText(R"(<template><object name="Ghost" layer="OtherVehicle">
        <RigidBody isKinematic="true"/><BoxCollider centre="0 1 0"/></object></template>)");
    auto contestant = Make<Contestant>();
    contestant->playerTransform = &ghost->Transform();
    MissionLeaderboard::Contestants().push_back(contestant);
    // Each pair is the point touched and the last index expected after it. Touching point 1 first
    // leaves -1, as point 0 is due. The final point leaves the index at 1 and changes the state to
    // finished instead.
    for (auto [index, reached] : {std::pair{1, -1}, {0, 0}, {1, 1}, {2, 1}}) {
        ghost->Transform().SetPosition(Point(index)->Center());
        player.Step(4);
        EXPECT_EQ(contestant->LastPointIndex, reached);
    }
    EXPECT_EQ(contestant->state, Contestant::State::FINISHED);
    // The ghost's progress must not move the player's own route on.
    EXPECT_EQ(Route().ActiveWaypointIndex(), 0);
}

TEST_F(RouteTest, APatrolPointFillsItsRing) {
    StartSmallLevel(RowOf(2, "PatrolWaypoint"));
    Visit(0, 2.6);
    EXPECT_TRUE(Shows("UIPatrolStartTimer"));
    EXPECT_NEAR(SharedProperties::WaitingTimeElapsed()->Value(), 2.5, 0.3);
    player.Wait(3.5);
    EXPECT_TRUE(Point(0)->IsVisited);
    EXPECT_FALSE(Shows("UIPatrolStartTimer"));
}

TEST_F(RouteTest, FaultyElementsDoNotStopTheLevel) {
    // Both errors are announced before the level loads, since they are reported while it does.
    Expect("Invalid condition group");
    Expect("couldn't load template from Nowhere");
    StartSmallLevel(R"(<object name="Route"><WaypointGroup/>
        <object name="Stray"><BoxCollider/><WaypointElement/></object>
        <use template="Missions/Elements/Waypoint" index="0"><Lotmark.Waypoint templatePath="Nowhere"/>
          <Waypoint_SerializedPropertyHandler><onVisited><call target="#Prize" method="SetActive" bool="true"/></onVisited></Waypoint_SerializedPropertyHandler>
        </use><object name="Prize" active="false"/></object>)");
    // An inactive object is not found, so finding the prize later shows that the waypoint's call
    // has switched it on. The win shows that the stray element is not counted as part of the
    // route.
    EXPECT_FALSE(scenes.FindObject("Prize"));
    Visit(0);
    EXPECT_TRUE(scenes.FindObject("Prize"));
    EXPECT_EQ(wins, 1);
}

TEST_F(RouteTest, TheFirstFareWaitsAtBothEnds) {
    StartLevel("first-fare", "taxi");
    EXPECT_TRUE(player.Sees("route.fetchPassenger"));
    std::vector<std::string> counted;
    // The callback writes into the local vector. The subscription is declared after it and so is
    // gone before it.
    Subscription counting = SharedProperties::UpdatingText()->ValueChanged.Add(
        [&](const std::string& text) { counted.push_back(text); });
    for (int index : {0, 1, 2}) {
        counted.clear();
        Visit(index, 1);
        // The middle point is only passed and has no counter, so there is nothing to check but
        // that the last visit still wins.
        if (index == 1) continue;
        EXPECT_TRUE(player.Sees("route.stopVehicle") && player.Sees(counted.back()));
        // Together with the second spent in Visit this makes 3.6 s, more than the 3.0 the counter
        // starts from.
        player.Wait(2.6);
        ASSERT_TRUE(Point(index)->IsVisited);
        EXPECT_EQ(counted.front(), "3.0");
        EXPECT_EQ(counted.back(), "0.0");
        EXPECT_FALSE(scenes.FindObject("Passenger"));
        EXPECT_TRUE(index == 2 || (player.Sees("route.carryPassenger") && player.Sees("route.youCanGo")));
    }
    EXPECT_EQ(wins, 1);
}

TEST_F(RouteTest, NoCounterFollowsWhoLeavesAStopTooSoon) {
    for (const char* kind : {"StayInsideCheckpoint", "BusStop"}) {
        StartSmallLevel(RowOf(1, kind));
        Visit(0, 1);
        // The very text shown when the car leaves is kept, because a counter that kept running
        // would show another one and a frozen one would still show this.
        const std::string left = SharedProperties::UpdatingText()->Value();
        EXPECT_TRUE(player.Sees(left)) << kind;
        PutCar(PlaceOf("SchoolYard.yard") - Vector3{0, 0, 20}, {});
        player.Wait(1);
        EXPECT_FALSE(player.Sees(left)) << kind;
    }
}

class BusLineTest : public RouteTest {
protected:
    // Game seconds from the bus's standstill to the visit.
    double TimeStop(int index, double framesPerSecond) {
        Visit(index, 0);
        double standing = 0;
        // Gives up after 8 game seconds, 240 frames at 30 per second, so a stop that never counts
        // returns a time far from the expected 4. Only frames with the bus inside and almost at
        // rest are added.
        for (int i = 0; i < 8 * framesPerSecond && !Point(index)->IsVisited; ++i) {
            RunFrames(1, 1 / framesPerSecond);
            if (Point(index)->IsInsideTrigger() && Car()->Velocity() < 0.11f) standing += 1 / framesPerSecond;
            // Runs through the stop from -20 to 19 m, one metre a frame, and then begins again.
            // Its coming and going must not restart the bus's waiting time.
            if (passerBy)
                passerBy->Transform().SetPosition(Point(index)->Center() + Vector3{0, 0, i % 40 - 20.f});
        }
        return standing;
    }

    // May be empty, in which case TimeStop leaves it out.
    Handle<SceneObject> passerBy;
};

TEST_F(BusLineTest, AStopTakesItsTimeWhateverHappens) {
    StartLevel("line-one", "bus");
    auto& camera = PlayersCar::Camera()->CameraController();
    camera.SetRelativePosition("Hood");

    passerBy = FromText(R"(<template><object name="Other" layer="OtherVehicle"><RigidBody isKinematic="true"/>
        <BoxCollider isTrigger="true" centre="0 1 0"/></object></template>)");
    EXPECT_NEAR(TimeStop(0, 30), 4, 0.1);
    passerBy->DestroyNow();

    // Half of the 4 s, then away to another stop. The camera must return to the one chosen before,
    // and the full 4 s measured next show that the first 2 s are not credited.
    Visit(1, 2);
    EXPECT_TRUE(camera.Shows("busStopView"));
    Visit(0, 0.5);
    EXPECT_TRUE(camera.Shows("Hood"));
    EXPECT_NEAR(TimeStop(1, 144), 4, 0.1);
    EXPECT_TRUE(camera.Shows("Hood"));

    Visit(2, 2);
    EXPECT_TRUE(Shows("UIWaypointStartTimer"));
    Visit(0, 0.5);
    EXPECT_FALSE(Shows("UIWaypointStartTimer"));
    // The time is the same at 144 and at 30 frames per second, so it must be counted in seconds
    // and not in frames.
    EXPECT_NEAR(TimeStop(2, 144), 4, 0.1);
    EXPECT_NEAR(TimeStop(3, 30), 4, 0.1);
    EXPECT_EQ(wins, 1);
}

} // namespace

} // namespace Lotmark
