/*
 * Checks when a parked car wins a mission: how precisely it must stand, that it must stand still
 * and upright, and that an unfinished route keeps the bay closed. The tests put the car at chosen
 * offsets from the cab outline, let some time pass and then read the shared precision value, the
 * HUD and the count of wins. That count grows through a test, so later checks build on earlier
 * ones.
 */
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/vehicles/entities/Trailer.h"
#include "tests/app/routes/RouteTest.h"
#include "tests/support/Career.h"

namespace Lotmark {

namespace {

using namespace engine;

using ParkingTest = RouteTest;

// Off to the side of the yard's origin, so that a waypoint placed there and the bay are not
// reached at once.
const std::string aBay = "<use template='Missions/Elements/PrecisionParkingElement' position='20 0 10'/>";

TEST_F(ParkingTest, OnlyAStraightStandstillCounts) {
    StartLevel("level11");
    EXPECT_FALSE(Driver::Arrows().empty());
    EXPECT_TRUE(Bay().Area()->IsShown());

    // One metre short and 12 degrees askew gives 0.66, which does not win. The same metre without
    // the angle gives 0.8 further down and does.
    PutCarInto(Bay(), {0, 0, -1}, 12);
    player.Wait(1);
    EXPECT_NEAR(Precision(), 0.66, 0.01);
    EXPECT_TRUE(Shows("ParkingIndicatorHud"));

    PutCarInto(Bay(), {0, 0, -10});
    player.Wait(1);
    EXPECT_FALSE(Shows("ParkingIndicatorHud"));

    PutCarInto(Bay(), {0, 0, -6});
    float best = 0;
    // The car rolls through the bay at 1 m/s and fits almost perfectly on its way. The count of
    // wins below is still 0, so a good fit in motion is not enough.
    for (int step = 0; step < 400; ++step) {
        Car()->Body()->SetVelocity(Car()->Transform().Forward());
        player.Step();
        best = std::max(best, Precision());
    }
    EXPECT_GT(best, 0.95);

    PutCarInto(Bay(), {}, 180);
    player.Wait(1);
    EXPECT_TRUE(player.Sees("parking.turnAround"));
    const Transform& outline = Bay().CabOutline()->Transform();
    // PlaceAt is called directly because PutCarInto can only turn the car about the vertical axis.
    // The 1.6 m leave room for the roof below.
    Car()->PlaceAt(outline.ToWorld({0, 1.6f, 0}), outline.Rotation() * Quaternion::Euler(0, 0, 180));
    player.Wait(4);
    EXPECT_EQ(wins, 0) << "on its roof";

    PutCarInto(Bay(), {0, 0, -1});
    player.Wait(1);
    EXPECT_NEAR(Precision(), 0.8, 0.01);
    EXPECT_EQ(wins, 1);
    EXPECT_FALSE(Shows("ParkingIndicatorHud"));
}

TEST_F(ParkingTest, ItIsWonAgainAndOnlyWonRunsAreBest) {
    // Sets the mission clock and then parks perfectly, so the recorded time is a little later than
    // the given one. This is why the best time is compared with a tolerance of 0.3 s.
    auto winAt = [&](float seconds) {
        SharedProperties::ElapsedTime()->SetValue(seconds);
        PutCarInto(Bay());
        player.Wait(0.3);
    };
    DriveOff();
    OpenCareerUpTo("level11"); // a restart asks its requirements again
    StartLevel("level11");
    LotmarkMissionData& record = Mission().GetData();
    winAt(30);
    StartLevel("level11");
    winAt(40);
    EXPECT_EQ(wins, 2);
    EXPECT_FALSE(record.IsHighScore());

    StartLevel("level11");
    // A restart does not go through StartLevel, so the wait for the start has to be called here.
    GameplayCommands::RestartMission();
    WaitForStart();
    winAt(33);
    EXPECT_EQ(wins, 3);
    EXPECT_EQ(record.starCount, 2);

    StartLevel("level11");
    // An abandoned run of 3 s becomes the last time but must not replace the best one of about 30
    // s.
    SharedProperties::ElapsedTime()->SetValue(3);
    GameplayCommands::AbandonMission();
    EXPECT_EQ(record.TimeLast(), 3);
    EXPECT_NEAR(record.TimeBest(), 30, 0.3);

    Play("level00");
    EXPECT_FALSE(ParkingProperties::IncludeAngle()->Value());
}

TEST_F(ParkingTest, TheRouteComesFirst) {
    StartSmallLevel("<object name='Route'><WaypointGroup/><use template='Missions/Elements/Waypoint' "
                    "index='0'/></object>" +
                    aBay);
    EXPECT_FALSE(Bay().Area()->IsShown());
    PutCarInto(Bay());
    player.Wait(1);
    EXPECT_TRUE(player.Sees("skippedWaypoint"));
    EXPECT_FALSE(Shows("ParkingIndicatorHud"));

    Visit(0);
    EXPECT_TRUE(Bay().Area()->IsShown());
    EXPECT_EQ(wins, 0);
    // Having parked there too early does not count afterwards, so the car has to be put into the
    // bay again.
    PutCarInto(Bay());
    player.Wait(0.5);
    EXPECT_EQ(wins, 1);
}

TEST_F(ParkingTest, EveryVehicleFitsItsBay) {
    DriveOff();
    for (const std::string& id : VehiclesInfo::GetAllIDs()) {
        SCOPED_TRACE(id);
        StartSmallLevel(aBay, id);
        ASSERT_EQ(Car()->VehicleID(), id);
        // Wins add up over all vehicles, so each one is compared with the count before it.
        int before = wins;
        if (id == "truck") {
            PutCarInto(Bay());
            Transform& trailer = Car()->Trailer()->Transform();
            // Bends the trailer by 30 degrees about a point 1.8 m behind the cab's origin. The cab
            // still stands perfectly, so the low precision shows that the trailer is measured too.
            trailer.TurnAround(Car()->Transform().ToWorld({0, 0, -1.8f}), Vector3::Up(), 30);
            player.Wait(2);
            EXPECT_LT(Precision(), 0.6);
            EXPECT_EQ(wins, before);
        }
        PutCarInto(Bay());
        player.Wait(1.5);
        EXPECT_GE(Precision(), 0.99);
        EXPECT_EQ(wins, before + 1);
        Play("level00");
    }
}

} // namespace

} // namespace Lotmark
