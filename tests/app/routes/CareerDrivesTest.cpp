/*
 * Drives whole missions with the simulated driver, then photographs route scenery in several
 * levels. A driving test starts a level and hands ExpectMedals a drive, which counts as good if
 * the mission is won once with enough stars. SwingInto and ServeStops build on the fixture's Route
 * and Point, so a level with waypoints must be loaded before they are called. The pictures place
 * the car by hand instead of driving it.
 */
#include "framework/core/services/ILocalizationService.h"
#include "tests/app/routes/RouteTest.h"
#include "tests/support/player/StreetMap.h"

namespace Lotmark {

namespace {

using namespace engine;

// The test player drives each mission by the rules. He earns silver in the lessons, and a medal where lights
// hold him up.
class LongRouteDrives : public RouteTest {
protected:
    // The mission is looked up before the drive, since the win may change what is loaded. An
    // exception from the drive is swallowed once the mission is no longer started. The wins
    // counter runs through the whole test, so this can be called once per test.
    void ExpectMedals(int least, const std::function<void()>& drive) {
        LotmarkMission& mission = Mission();
        try {
            drive();
            player.Wait(0.5);
        } catch (const std::exception&) {
            if (mission.IsStarted()) throw; // else its end has taken the wheel from him
        }
        std::cout << mission.Identifier() << ": " << mission.GetData().TimeLast() << " s\n";
        EXPECT_EQ(wins, 1);
        EXPECT_GE(mission.GetData().starCount, least);
    }

    // Traffic would make the time a matter of chance.
    void StartInEmptyTown(const std::string& level, const std::string& car) {
        // The mission is looked up before StartLevel would get to its own DriveOff, so the town
        // has to be entered here. Both flags are set before the level loads.
        DriveOff();
        LotmarkMission& mission = *LevelsConfigHelper::GetMission(level);
        mission.localTrafficEnabled = mission.localPedestriansEnabled = false;
        StartLevel(level, car);
    }

    // From the lane beside it, within so many metres, until the front door is at the sign. On its way the
    // nose sweeps far over the kerb.
    void SwingInto(const Waypoint& stop, float within) {
        const CarMeasures car(Car()->Object());
        // The target lies 3 m beyond the stop's origin, and the run begins 45 m behind that
        // target. A lane must be found beside the bay, as the result is used unchecked.
        const GroundPose bay = GroundPose::Of(stop.Object()).After(3), before = bay.After(-45);
        const StreetMap streets(car.halfSize.z * 2);
        const Vector3 lane = streets.PoseOf(*streets.Beside(bay, 12)).place;
        // How far the lane lies to the left of the bay, measured across the bay's own direction.
        // The car starts in that lane but already points the way the bay does.
        const float aside = Dot(bay.place - lane, bay.Right());
        PutCar(before.place - before.Right() * aside, Quaternion::Euler(0, ToDegrees(bay.yaw), 0));
        std::vector<Vector3> line;
        for (float left = 45; left >= 0; --left) {
            // The sideways part of the path lies between the last `within` metres and the last
            // one. With within = 15 the share is 0 at 15 m left, 0.5 at 8 m and 1 at 1 m. It is
            // negative before that and 15/14 at the end, so SmoothStep has to hold its end values.
            const float share = (within - left) / (within - 1);
            line.push_back(car.PoseIn(bay).After(-left).place - bay.Right() * SmoothStep(aside, 0, share));
        }
        player.Wait(0.5);
        driver.Follow(line);
    }

    // Where a waypoint carries the shape of a vehicle, the driver aims for the cab outline,
    // otherwise for the waypoint itself. The next stop is approached only after this one counts as
    // visited, which has to happen within the limit of 10.
    void ServeStops() {
        driver.keepsRules = true;
        driver.speed = 50;
        for (int i = 0; i < Route().Count(); ++i) {
            auto shape = Point(i)->Get<VehicleVisualPlacement>();
            driver.DriveTo(GroundPose::Of(shape ? *shape->CabOutline() : Point(i)->Object()));
            auto isServed = [&] { return Point(i)->IsVisited; };
            player.WaitUntil("the stop", isServed, 10);
        }
    }
};

TEST_F(LongRouteDrives, FirstGates) {
    StartLevel("level09");
    std::vector<Vector3> line = {Car()->Transform().Position()};
    for (int i = 0; i < Route().Count(); ++i) {
        // Two points per gate, 3 m before and 3 m behind it in the gate's own axes, so that the
        // car goes through straight even where the route bends. Six gates give 13 points with the
        // start.
        for (float z : {-3.f, 3.f}) line.push_back(Point(i)->Transform().ToWorld({0, 0, z}));
    }
    driver.speed = 30;
    ExpectMedals(2, [&] { driver.Follow(line); });
}

TEST_F(LongRouteDrives, IntoTheBay) {
    StartLevel("level11");
    driver.speed = 30;
    ExpectMedals(2, [&] { driver.Park(GroundPose::Of(*Bay().CabOutline())); });
}

TEST_F(LongRouteDrives, FirstFare) {
    StartInEmptyTown("first-fare", "taxi");
    ExpectMedals(1, [&] { ServeStops(); });
}

TEST_F(LongRouteDrives, LineOne) {
    StartInEmptyTown("line-one", "bus");
    ExpectMedals(1, [&] { ServeStops(); });
}

// Neither those who wait nor those who walk by.
TEST_F(LongRouteDrives, NobodyIsHitWhereABusPullsIn) {
    DriveOff();
    driver.speed = 25;
    // During a rewind the car is moved by the recording, so the driver lets go of the wheel.
    driver.leavesWheel = [] { return bool(Moment::isRewinding); };
    for (std::string level : {"line-one", "school-trip"}) {
        // Pedestrians stay switched on here, unlike in StartInEmptyTown, as they are what the test
        // is about.
        LevelsConfigHelper::GetMission(level)->localTrafficEnabled = false;
        StartLevel(level, "bus");
        for (int i = 0; i < Route().Count(); ++i) {
            // The smaller the distance, the sharper the turn: 15 m leave 14 m for the whole
            // sideways move, 25 m leave 24 m.
            for (float within : {15.f, 20.f, 25.f}) {
                SwingInto(*Point(i), within);
                ASSERT_EQ(Mission().pedestriansHit, 0) << level << ", stop " << i << ", " << within << " m";
            }
            // The car still stands where the last of the three tries left it, and from there the
            // stop must count.
            player.WaitUntil("the stop", [&] { return Point(i)->IsVisited; });
        }
    }
}

using LongRoutePictures = RouteTest;

TEST_F(LongRoutePictures, Missions) {
    // Puts the car so many metres before a waypoint, facing the way the waypoint faces.
    auto approach = [&](int index, float metres) {
        PutCar(Point(index)->Transform().ToWorld({0, 0, -metres}), Point(index)->Transform().Rotation());
        player.Wait(2);
    };
    StartLevel("level09");
    player.Picture("routes/gates");
    StartLevel("level11");
    PutCarInto(Bay(), {0, 0, -2.2f});
    player.Wait(2);
    player.Picture("routes/below");
    PutCarInto(Bay(), {0, 0, -2});
    // The speed is set anew at every step, so the car keeps rolling at 1 m/s instead of being
    // slowed.
    for (int step = 0; step < 70; ++step) {
        Car()->Body()->SetVelocity(Car()->Transform().Forward());
        player.Step();
    }
    player.Picture("routes/above");
    StartLevel("first-fare", "taxi");
    approach(0, 16);
    player.Picture("routes/hotel");
    StartLevel("line-one", "bus");
    Core::Localization()->SetActiveLanguage("Arabic");
    // A stop of this line takes 4 s, so after 2.5 s the ring is partly filled. The 2 s after the
    // picture complete it before the car is moved to the next stop.
    Visit(0, 2.5);
    player.Picture("routes/ring");
    player.Wait(2);
    Visit(1, 2.5);
    player.Picture("routes/outside");
}

TEST_F(LongRoutePictures, Marks) {
    const std::string bay = "<use template='Missions/Elements/PrecisionParkingElement' position='5 0 0'/>";
    for (std::string car : {"hatch", "bus", "truck"}) {
        StartSmallLevel(bay, car);
        PutCarInto(Bay(), {-4.5f, 0, -3}, 15);
        player.Wait(2);
        player.Picture("routes/bay-" + car);
    }
    std::string marks = "<object name='Route'><WaypointGroup visitMode='AnyOrder'/>";
    int i = 0;
    for (const char* kind : {"Particle", "Empty", "Simple", "Sphere", "Animated", "Slim", "Frame", "Circle",
                             "Column", "Letter", "Model", "Flag"}) {
        // The marks stand 3 m apart from -16.5 to 16.5. Those at index 3 and 7 stand 7 m nearer to
        // the car than the rest, and the one at index 9 gets a wide, tall and thin collider.
        marks +=
            Format(R"(<use template="Missions/Elements/Waypoint" index="{0}" position="{1} 0 {2}">
            <BoxCollider size="{4}"/><Lotmark.Waypoint templatePath="Missions/Visuals/{3}"/></use>)",
                   i, (i - 5.5f) * 3, i == 3 || i == 7 ? -11 : -4, kind, i == 9 ? "4 10 0.3" : "2.5 4 2.5");
        ++i;
    }
    marks += "</object>";
    StartSmallLevel(marks);
    player.Picture("routes/marks-day");
    const std::string night = "<object name='Weather'><LevelWeather time='0.6'/></object>";
    StartSmallLevel(marks + night);
    player.Wait(3);
    player.Picture("routes/marks-night");
    StartSmallLevel(night + R"(<object name="Route"><WaypointGroup/>
        <use template="Missions/Elements/LabeledWaypoint" index="0" text="route.gates" position="-12 0 0"/>
        <use template="Missions/Elements/Waypoint" index="1" position="0 0 80"/>
        <use template="Missions/Elements/PatrolWaypoint" index="2" position="12 0 0"/></object>)");
    player.Wait(3);
    player.Picture("routes/far");
}

} // namespace

} // namespace Lotmark
