/*
 * Plays the missions cones, eggs and barrels, and small levels written inline, and checks their
 * penalties, stars, goals and rewinds. A test starts a level, sets the car down near a cone, zone
 * or goal, rolls it at a fixed speed and reads the comfort points or the mission's data. Placing
 * saves the drive, but the two tests that must earn gold at the wheel go through DriveUntilWon,
 * which copes with the car being taken away at the win. Points and mission data are shared by the
 * whole game, so the order of placing, waiting and reading matters.
 */
#include "engine/base/Text.h"
#include "engine/render/ParticleSystem.h"
#include "engine/ui/CanvasGroup.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/ui/controls/Slider.h"
#include "game/common/GameplayEvents.h"
#include "game/missions/scoring/ComfortPointsSlider.h"
#include "game/missions/scoring/DrivingRules.h"
#include "game/player/offers/VIPPass.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/rewind/ui/UITimeRewindHud.h"
#include "game/world/pedestrians/agents/RagdollNavMeshAgent.h"
#include "game/world/props/course/EntryBollardAnimator.h"
#include "game/world/props/course/RigidbodyObstacleGroup.h"
#include "game/world/props/course/VehicleHitSparks.h"
#include "game/world/traffic/LocalTrafficManager.h"
#include "game/world/triggers/StayInsideTrigger.h"
#include "tests/app/comfort/ComfortTest.h"
#include "tests/app/routes/RouteTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// The three missions that show cones, zones and goals.
class CourseTest : public RouteTest {
protected:
    static int Penalty() { return GameplayState::Instance()->ComfortPoints->NegativePoints(); }
    static void SetPoints(int negative) { ComfortPointsConfig::Get()->NegativePoints()->SetValue(negative); }

    // The offset is in the axes of the place, and so is the turn, in degrees. {0, 0, -8} is thus
    // eight metres before the place whichever way it faces, and the car looks along it unless a
    // turn is given.
    void PutCarAt(const Transform& place, const Vector3& offset, float turn = 0) {
        PutCar(place.ToWorld({}) + place.Rotation() * offset,
               place.Rotation() * Quaternion::Euler(0, turn, 0));
        // The car has jumped, as it does in a rewind, so the GPS gets the same call here.
        Car()->Get<TrafficSystem::GPS::GPSPlayerCar>()->OnStopRewind();
        player.Wait(0.3);
    }
    // The speed is set anew at each step, so neither friction nor a light obstacle slows the car
    // for long. Roll(30, 3) covers about 25 metres, as 30 / 3.6 is 8.3 m/s. Nothing brakes at the
    // end: the car keeps its last speed.
    void Roll(float kmh, double seconds) {
        for (double end = GameTime() + seconds; GameTime() < end; player.Step()) {
            // On a slope the forward axis points partly up or down. Flattened and brought back to
            // length one, it gives the full speed over the ground.
            Vector3 ahead = ProjectOnPlane(Car()->Transform().Forward(), Vector3::Up()).Normalized();
            // The vertical speed is kept, or the car would neither fall nor follow a dip.
            Car()->Body()->SetVelocity(ahead * (kmh / 3.6f) + Vector3::Up() * Car()->Body()->Velocity().y);
        }
    }
    void Restart() {
        LotmarkMission::overrideRequirements = true; // he does not own the van
        GameplayCommands::RestartMission();
        WaitForStart();
    }
    // The time is on the recorder's clock, so a caller must have played past it. The recorder is
    // set only once the rewind screen is there, and a few steps pass before the rewind ends at
    // that moment.
    void GoBackTo(float time) {
        GameplayCommands::StartTimeRewind();
        player.WaitFor("UITimeRewindHud");
        BaseGameRecorder::Instance()->SetTime(time);
        player.Step(5);
        GameplayCommands::StopTimeRewindRegular();
        player.Wait(0.5);
    }
    // The reference belongs to the object that was found and follows it as it moves. Copy the
    // position if the old one is needed later.
    static const Transform& Place(const std::string& name) { return scenes.FindObject(name)->Transform(); }

    // The bollard needs five seconds of standing. With the 0.3 from PutCarAt the car stands 5.8.
    void OpenBollard() {
        PutCarAt(Place("Bollard"), {0, 0, -8});
        player.Wait(5.5);
    }
    void DriveThroughTheGates() {
        std::vector<Vector3> line = {Car()->Transform().Position(), Place("Bollard").ToWorld({0, 0, 4})};
        for (int i = 0; i < 8; ++i) {
            // Out of the first one he turns late, or the tail meets its cone.
            const bool isFirst = i == 0;
            // Two points for each gate, in its own axes, keep the car straight while it passes:
            // the second gate gives z -3 and 2, the first z -3 and 3, both 0.2 to the side.
            for (float along : {-3, isFirst ? 3 : 2})
                line.push_back(Point(i)->Transform().ToWorld({isFirst ? 0.2f : 0, 0, along}));
        }
        driver.speed = 35;
        DriveUntilWon([&] { driver.Follow(line); });
    }
    // The end of the mission takes the car from the driver.
    void DriveUntilWon(const std::function<void()>& drive) {
        bool hasWon = false;
        // Watching starts before the drive, since the win may come in the middle of it.
        Subscription watching = GameplayEvents::GameFinished.Add([&] { hasWon = true; });
        try {
            drive();
        } catch (const PlayerFailure&) {
            // A failure after the win only means that the driver lost the car. One before the win
            // is real and goes on to the test.
            if (!hasWon) throw;
        }
        // The drive may also end normally a little before the win is announced.
        player.WaitUntil(
            "the win", [&] { return hasWon; }, 5);
    }
    // The car starts four metres behind the barrel, on the line from the goal through it. With the
    // barrel at x 0 and the goal at x 10 it stands at x -4 and faces the goal. It pushes for ten
    // seconds at most and reports nothing if the score stays the same, so the caller has to check.
    void PushIntoGoal(int number) {
        const Transform& barrel = Place(Format("Barrel{0}", number));
        Vector3 goal = Place(Format("Goal{0}", number)).Position();
        Vector3 way = ProjectOnPlane(goal - barrel.Position(), Vector3::Up()).Normalized();
        PutCar(barrel.Position() - way * 4, Quaternion::LookRotation(way));
        player.Wait(0.3);
        int before = Mission().GetData().Score();
        for (int i = 0; i < 100 && Mission().GetData().Score() == before; ++i) Roll(10, 0.1);
        player.Wait(0.2);
    }
};

using LongCoursePictures = CourseTest;

} // namespace

// The second run shows that a restart gives back both the sinking and the sound. The bollard is
// looked up again in each run for that reason.
TEST_F(CourseTest, TheBollardSinksOnlyForAStandingCarAndHumsInEveryRun) {
    using enum EntryBollardAnimator::BollardAnimState;
    StartLevel("cones");
    for (int run = 0; run < 2; ++run, Restart()) {
        Handle<EntryBollardAnimator> bollard = scenes.Find<EntryBollardAnimator>();
        // A car that keeps moving gets the bollard no further than isOpening, with the posts still
        // at their full height.
        Roll(10, 4.5);
        EXPECT_TRUE(bollard->State() == isOpening && Place("Posts").LocalPosition().y == 0);
        // Setting the car down where it is takes its speed away, and from then on it counts as
        // standing.
        PutCar(Car()->Transform().Position(), Car()->Transform().Rotation());
        player.WaitUntil("the hum", EntryBollardAnimator::IsSoundPlaying, 2);
        double since = GameTime();
        player.WaitUntil(
            "the way", [&] { return bollard->State() == isOpen; }, 10);
        EXPECT_NEAR(GameTime() - since, 5, 0.1);
        Roll(20, 3);
        EXPECT_TRUE(bollard->State() == isClosing && Penalty() == 0);
    }
}

TEST_F(CourseTest, KnockedConesGoAndWaterPutsTheCarBack) {
    StartLevel("cones");
    // Counts the bodies still below their groups, so a cone that was cleared away drops out of the
    // number.
    auto standing = [] {
        std::size_t count = 0;
        for (const auto& group : scenes.FindAll<RigidbodyObstacleGroup>())
            count += group->Object().GetAllBelow<RigidBody>().size();
        return count;
    };
    EXPECT_EQ(standing(), 40u);
    player.Wait(1);
    // Four metres to the side of the gate's middle, the way leads into the cones.
    PutCarAt(Point(1)->Transform(), {-4, 0, -14});
    Roll(30, 3);
    EXPECT_GT(Penalty(), 0);
    PutCarAt(Point(2)->Transform(), {0, 0, -8});
    // Knocked cones stay for a while before they go, so the count is taken eleven seconds after
    // the car was moved on.
    player.Wait(10.7);
    EXPECT_TRUE(standing() >= 37 && standing() < 40) << standing();
    // The first second lies before the collision, so all forty have to be back.
    GoBackTo(1);
    EXPECT_EQ(standing(), 40u);

    // Turned by 90 degrees, the car leaves the course sideways. It rolls about 2.3 metres, so an
    // offset below 0.5 afterwards shows that it was put back.
    PutCarAt(Point(5)->Transform(), {0, 0, -10}, 90);
    Roll(12, 0.7);
    player.Wait(1.5);
    EXPECT_LT(std::abs(Point(5)->Transform().ToLocal(Car()->Transform().Position()).x), 0.5f);
    Vector3 start = Car()->Transform().Position();
    // Being put back must not leave the car stuck: it has to drive off under its own throttle.
    player.Hold("Throttle", 2);
    EXPECT_GT(CarDistanceTo(start), 2);
}

TEST_F(CourseTest, ACleanSlalomEarnsGold) {
    StartLevel("cones");
    // A reference, so the stars and the time read at the end are those of the finished run.
    const LotmarkMissionData& record = Mission().GetData();
    OpenBollard();
    DriveThroughTheGates();
    EXPECT_EQ(record.starCount, 3) << record.TimeLast() << " s; he met " << Join(driver.Touched(), ", ");
}

TEST_F(CourseTest, AMistakeThatWasRewoundCostsNoGold) {
    // The same mistake is made twice. Left standing it costs a star, and rewound it must leave all
    // three.
    for (int stars : {2, 3}) {
        StartLevel("cones");
        const LotmarkMissionData& record = Mission().GetData();
        player.Wait(0.2);
        // Taken before the mistake, as this is the moment to go back to.
        const float before = SharedProperties::ElapsedTime()->Value();
        PutCarAt(Point(1)->Transform(), {-4, 0, -14});
        Roll(30, 1.5);
        EXPECT_GT(Penalty(), 0);
        if (stars == 3) GoBackTo(before);
        EXPECT_EQ(Penalty() == 0, stars == 3);
        for (int i = 0; i < Route().Count(); ++i) Visit(i, 0.5);
        EXPECT_TRUE(Mission().IsCompleted());
        EXPECT_EQ(record.starCount, stars) << record.TimeLast() << " s, " << Penalty() << " points";
    }
    for (int stars : {2, 3}) {
        StartLevel("eggs", "van");
        GameplayState::Instance()->localTrafficManager->Deactivate();
        player.Wait(2);
        const float before = SharedProperties::ElapsedTime()->Value();
        Gameplay::VIPPass::Instance().Prolong(600); // counts in the town only
        player.Wait(1);
        // DecreasePoints returns what it took. A result above nought shows that the pass does not
        // shield him in a mission.
        EXPECT_GT(CrashPoints::Instance().DecreasePoints(), 0);
        player.Wait(1);
        if (stars == 3) GoBackTo(before);
        for (int i = 0; i < Route().Count(); ++i) Visit(i, 0.5);
        PutCarInto(Bay());
        player.WaitUntil(
            "the win", [] { return Mission().IsCompleted(); }, 10);
        EXPECT_EQ(Mission().GetData().starCount, stars);
    }
}

// The town's points are put aside for a mission, come back after it and outlast a new start of the
// game.
TEST_F(CourseTest, AMissionCountsForItselfAndTheTownsPointsComeBackWithIt) {
    DriveOff();
    Gameplay::VIPPass::Instance().Prolong(600);
    player.Wait(3.1);
    CrashPoints::Instance().Enable(true);
    // In the town the active pass makes a crash free.
    EXPECT_EQ(CrashPoints::Instance().DecreasePoints(), 0);
    SetPoints(400);
    StartLevel("cones");
    EXPECT_EQ(Penalty(), 0);
    // These 70 belong to the mission and must not reach the town.
    SetPoints(70);
    GameplayCommands::LoadLevel0();
    WaitForLevel();
    // The town's 400 come back, less a little that time has forgiven. After the new start below
    // more time has gone by, so the range is wider.
    EXPECT_NEAR(Penalty(), 390, 10);
    StopCore();
    Begin();
    PressDrive();
    WaitForLevel();
    EXPECT_NEAR(Penalty(), 380, 20);
}

TEST_F(CourseTest, TheEggsMindSpeedOnlyAtTheSchoolAndBreakAboveFortyPoints) {
    StartLevel("eggs", "van");
    GameplayState::Instance()->localTrafficManager->Deactivate();
    player.Wait(2);
    // Starts at the given distance along the zone, goes above 45 km/h, stays on the throttle for
    // the given seconds and then brakes hard.
    auto speedUpFrom = [&](float along, double seconds) {
        PutCarAt(Place("ComfortZone"), {2, 0, along});
        player.Set("Throttle", true);
        player.WaitUntil(
            "45 km/h", [] { return Car()->Velocity() * 3.6f > 45; }, 10);
        player.Wait(seconds);
        player.Set("Throttle", false);
        player.Hold("Brake", 1.5); // nor is hard braking a crash
    };
    Handle<CanvasGroup> words = scenes.FindObject("Words")->Get<CanvasGroup>();
    EXPECT_EQ(words->Opacity(), 0);
    PutCarAt(Place("TextSign"), {0, 0, -10});
    player.Wait(1);
    EXPECT_EQ(words->Opacity(), 1);
    // From 35 metres before the middle he speeds through the zone and pays 15. From 25 metres
    // behind it the same speed adds nothing.
    speedUpFrom(-35, 0.3);
    EXPECT_EQ(Penalty(), 15);
    speedUpFrom(25, 1);
    EXPECT_EQ(Penalty(), 15);

    // Forty is the last value that is allowed: the slider is full, yet the mission goes on. One
    // more point ends it.
    SetPoints(40);
    player.Step();
    EXPECT_TRUE(Mission().IsStarted());
    EXPECT_EQ(scenes.Find<ComfortPointsSlider>()->negativePointsSlider->NormalizedValue(), 1);
    SetPoints(41);
    player.WaitUntil(
        "the reason", [&] { return player.Sees("UIFailScreeneggs"); }, 5);
    Restart();
    player.Wait(1);
    EXPECT_TRUE(Mission().IsStarted());
    EXPECT_EQ(Penalty(), 0);
}

TEST_F(CourseTest, EachGoalScoresOnceAndEachRunBeginsAtNought) {
    StartLevel("barrels");
    PushIntoGoal(3);
    EXPECT_TRUE(player.Sees("1 / 5"));
    Handle<RigidBody> barrel = scenes.FindObject("Barrel3")->Get<RigidBody>();
    // The barrel is taken eight metres out and brought back in, and this must not score a second
    // time.
    for (float along : {8, 1}) {
        barrel->SetPosition(Place("Goal3").ToWorld({0, 0.05f, along}));
        player.Wait(0.3);
    }
    EXPECT_EQ(Mission().GetData().Score(), 1);
    for (int number : {1, 2, 4}) PushIntoGoal(number);
    // Four of the five goals are no win yet.
    EXPECT_EQ(wins, 0);
    PushIntoGoal(5);
    EXPECT_TRUE(Mission().IsCompleted());

    Restart();
    PushIntoGoal(1);
    EXPECT_TRUE(player.Sees("1 / 5"));
}

TEST_F(CourseTest, ARewindTakesABarrelAndItsPointOutOfTheGoal) {
    StartLevel("barrels");
    // Gives the recorder a first second to return to.
    player.Wait(1);
    const Vector3 barrel = Place("Barrel3").Position();
    // The second pass shows that the goal can score again once the rewind has taken its point
    // back.
    for (int run = 0; run < 2; ++run) {
        PushIntoGoal(3);
        player.Wait(1);
        EXPECT_EQ(Mission().GetData().Score(), 1);
        EXPECT_GT(Distance(Place("Barrel3").Position(), barrel), 5);
        GoBackTo(1);
        EXPECT_EQ(Mission().GetData().Score(), 0);
        EXPECT_LT(Distance(Place("Barrel3").Position(), barrel), 0.1f);
    }
}

TEST_F(CourseTest, AWaypointChangesTheRulesAndAnEndZoneArmsTheFailure) {
    StartSmallLevel(R"(<object name="Route"><WaypointGroup id="0"/>
        <use template="Missions/Elements/ComfortPointsModifyingWaypoint" index="0">
          <ComfortPointsModifyingWaypoint><rules blinkers="true"/></ComfortPointsModifyingWaypoint></use>
        <use template="Missions/Elements/Waypoint" index="1" position="-30 0 0"/></object>
        <use template="Course/EndZone" position="0 0 24"/>)");
    EXPECT_FALSE(BlinkerPoints::Instance().Enabled());
    // About 29 metres on, he has passed the waypoint that switches the blinker rule on and has
    // been told to turn back, but leaving the rewind does not yet fail the mission. Some 14 metres
    // more arm that.
    Roll(30, 3.5);
    EXPECT_TRUE(BlinkerPoints::Instance().Enabled() && player.Sees("course.turnBack"));
    EXPECT_FALSE(UITimeRewindHud::failMissionAfterExit);
    Roll(30, 1.7);
    EXPECT_TRUE(UITimeRewindHud::failMissionAfterExit);
}

// The alias gives the tests that take pictures a suite name of their own on the same fixture, so a
// filter can choose them apart.
TEST_F(LongCoursePictures, ACarefulDriverDeliversTheEggs) {
    StartLevel("eggs", "van");
    const LotmarkMissionData& record = Mission().GetData();
    GameplayState::Instance()->localTrafficManager->Deactivate();
    driver.keepsRules = true;
    driver.speed = 50;
    for (int i = 0; i < 6; ++i) {
        // On the way to the fourth waypoint he first goes to a point 52 metres before the school's
        // zone, for the picture.
        if (i == 3) {
            driver.DriveTo(
                GroundPose{Place("ComfortZone").ToWorld({2, 0, -52}), YawOf(Place("ComfortZone").Forward())});
            player.Picture("course/school");
        }
        driver.DriveTo(GroundPose::Of(Point(i)->Object()));
    }
    // The flag is touched only once the precision is above 0.3, so exactly one picture is taken,
    // at the first such step.
    Subscription looking = driver.stepped.Add([&, isTaken = false]() mutable {
        if (Precision() > 0.3f && !std::exchange(isTaken, true)) player.Picture("course/bakery");
    });
    DriveUntilWon([&] { driver.Park(GroundPose::Of(*Bay().CabOutline())); });
    std::cout << "eggs: " << record.TimeLast() << " s\n";
    EXPECT_EQ(record.starCount, 3);
}

TEST_F(LongCoursePictures, Missions) {
    StartLevel("barrels");
    player.Picture("course/barrels");
    PushIntoGoal(3);
    player.Wait(1);
    player.Picture("course/goal");
    StartLevel("cones");
    player.Wait(1);
    player.Picture("course/bollard");
    PutCarAt(Point(1)->Transform(), {0, 0, -12}, 20);
    Roll(20, 1.3);
    player.Wait(0.2);
    player.Picture("course/splash");

    StartSmallLevel(R"(<object name="Weather"><LevelWeather time="0.6"/></object>
        <object name="Route"><WaypointGroup/><use template="Missions/Elements/Waypoint" index="0" position="0 0 -28"/></object>
        <use template="Course/Fireworks" position="0 0 -10"/><use template="Course/StopWall" position="0 0 4"/>
        <use template="Course/ArrowWall" position="-8 0 4"/><use template="Course/ArrowWall" position="8 0 4" rotation="0 180 0"/>
        <use template="Course/EndZone" position="0 0 16"/>)");
    Roll(40, 1.5);
    player.Picture("course/night");
    PutCarAt(Place("StopWall"), {-7, 0, -5}, 62);
    // Steps of 0.02 seconds move the car about 0.2 metres, so the loop ends close to the first
    // spark and the picture still catches it. It gives up after a hundred.
    for (int i = 0; i < 100 && Car()->GetBelow<VehicleHitSparks>()->particles->Count() == 0; ++i)
        Roll(40, 0.02);
    player.Wait(0.12);
    player.Picture("course/sparks");
}

TEST_F(LongCoursePictures, BarMessagesAndTicket) {
    noTickets.End();
    DriveOff();
    // Otherwise time would forgive points and the bar would not show the values set here.
    PointsRegeneration::Instance().Enable(false);
    player.Wait(3.1);
    BlinkerPoints::Instance().IncreasePoints();
    player.Wait(0.5);
    player.Picture("course/bar0");
    player.Wait(2);
    SetPoints(150);
    // A crossing costs 100, which brings the 150 to the 250 in the picture's name.
    CrossingPoints::Instance().DecreasePoints();
    AddContent("Wait.template.xml", R"(<template><object name="Wait" layer="OnlyPlayerCollision">
        <BoxCollider isTrigger="true" size="9 9 9"/><StayInsideTrigger playerTag="Player"/></object></template>)");
    resources.Load<Template>("Wait")->Create(Car()->Transform().Position(), {});
    player.Wait(0.7);
    player.Picture("course/bar250");
    player.Wait(2);
    // One point below the ticket, the bar is nearly full and no window covers it.
    SetPoints(499);
    player.Step();
    player.Picture("course/bar500");

    Screen::SetResolution(1024, 768, false);
    Core::Localization()->SetActiveLanguage("German");
    Core::Store()->SetCurrencyCount("Gold", 1000);
    SetPoints(500);
    player.WaitFor("UITicketWindow");
    player.Picture("course/ticket");
    player.Press("Pay");
    player.Wait(1);
    Gameplay::VIPPass::Instance().Prolong(600);
    // With the pass active a pedestrian still brings the ticket, now in its other form.
    RagdollNavMeshAgent::OnPlayerHit.Raise();
    player.WaitFor("UITicketWindow");
    player.Picture("course/ticketWithPass");
}

} // namespace Lotmark
