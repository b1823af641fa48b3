/*
 * Checks how a stuck, overturned or fallen vehicle gets back to where it can drive: onto the
 * nearest lane, upright on the spot when no road is near, or back along its recorded past when it
 * tows. The tests bring the vehicle into trouble, trigger the reset by key or by direct call, and
 * then look at pose, wheels, visibility and rules. The game's own recorder serves most tests; one
 * puts a simple substitute in its place to make the rewinding countable.
 */
#include "engine/physics/Queries.h"
#include "game/controls/PlayerInput.h"
#include "game/missions/scoring/ComfortPointsConfig.h"
#include "game/missions/scoring/DrivingRules.h"
#include "game/missions/zones/ResetCarPosition.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/vehicles/physics/wheels/Wheel.h"
#include "game/vehicles/towing/TowController.h"
#include "game/world/roads/TrafficPointData.h"
#include "game/world/roads/TrafficUtils.h"
#include "game/world/town/Places.h"
#include "tests/app/cars/OpenWorldTest.h"

namespace Lotmark {
namespace {

// Takes the player's vehicle back by so many metres for each second.
class SlidingRecorder : public BaseGameRecorder {
public:
    // Takes over the shared recorder instance, so a reset that asks for a rewind reaches this
    // object.
    SlidingRecorder() { instance = this; }

    float elapsed = 0;
    float speed = 0;

    float ElapsedTime() const override { return elapsed; }
    // Moves the vehicle along the world's z axis: at speed 6, going back 2 s shifts it by 12 m and
    // takes 2 from elapsed. The recorder is left idle, so whoever asked for the rewind has to
    // start the recording again, which the test checks.
    void ImmediatelyGoBackInTime(float seconds) override {
        recorderState = RecorderState::Idle;
        elapsed -= seconds;
        CompoundVehicle& vehicle = *PlayersCar::Vehicle();
        vehicle.PlaceAt(vehicle.Body()->Position() - Vector3::Forward() * (speed * seconds), {});
    }
};

class ResetTest : public OpenWorldTest {
protected:
    ResetTest() { DriveOff(); }

    static auto NearestLanePoint() {
        using namespace TrafficSystem;
        return TrafficUtils::QuadTreeOfLanes(PointType::GPS).GetClosestPoint(Position(), 100);
    }
    void HookACar() {
        Handle<SceneObject> towed = Load("Cars/Towable");
        // The towed car is placed 5.6 m behind in the vehicle's own axes and with its rotation, so
        // the hook finds it in line whichever way the vehicle faces.
        towed->Transform().SetPose(Vehicle().Transform().ToWorld({0, 0, -5.6f}),
                                   Vehicle().Transform().Rotation());
        player.Wait(0.5);
        player.Tap("Hook");
        player.Wait(2);
        ASSERT_TRUE(Vehicle().GetBelow<Kordyn::TowController>()->IsHooked());
    }
    void ExpectToStandOnALane() {
        // The point is taken before the wait: it is the one nearest to where the reset has just
        // put the vehicle. Taken later, it could hide that the vehicle had rolled on to another
        // point.
        auto point = NearestLanePoint();
        ASSERT_TRUE(point);
        Vector3 way = Quaternion::Euler(point->cachedGlobalRotation) * Vector3::Forward();
        player.Wait(1.5);
        EXPECT_LT(Distance(Position(), point->cachedGlobalPosition), 0.5);
        for (const Handle<Lotmark::Vehicle>& part : Vehicle().vehicles) {
            if (!part->IsActive()) continue;
            // Above 0.97 a part is turned less than about 14 degrees from the lane's direction;
            // above 0.95 it leans less than about 18 degrees.
            EXPECT_GT(Dot(part->Transform().Forward(), way), 0.97) << part->Object().Name();
            EXPECT_GT(part->Transform().Up().y, 0.95) << part->Object().Name();
        }
        // The search starts at the parent, so wheels on objects beside the vehicle's own are
        // checked as well.
        for (const auto& wheel : Vehicle().Object().Parent()->GetAllBelow<Kordyn::Wheel>())
            EXPECT_TRUE(wheel->onGroundDown) << wheel->Object().Path();
    }
};

TEST_F(ResetTest, EveryKindOfVehicleGetsFromItsRoofOntoALaneAndDrivesOn) {
    struct {
        const char* id;
        const char* place;
        bool tows = false;
    } cases[] = {{"hatch", "CarPark"}, {"bike", "SchoolYard"},    {"bus", "Lookout"},
                 {"pickup", "Depot"},  {"pickup", "Docks", true}, {"truck", "Quarry"}};
    for (const auto& [id, place, tows] : cases) {
        SCOPED_TRACE(std::string(id) + " at " + place);
        TakeCar(id);
        // Hooking needs level ground, so it happens on the plateau before the vehicle is moved to
        // its place.
        if (tows) {
            MoveToPlateau();
            HookACar();
        }
        // Physics stays locked while the vehicle hangs upside down 5 m above the place. Once it is
        // unlocked, a push of 20 m/s and the cruise key make sure that the reset has to deal with
        // a moving vehicle.
        Vehicle().LockPhysics();
        Vehicle().PlaceAt(Places::Find(place)->Transform().Position() + Vector3::Up() * 5,
                          Quaternion::Euler(0, 70, 180));
        player.Wait(1);
        Vehicle().UnlockPhysics();
        Vehicle().Body()->SetVelocity({20, 0, 0});
        player.Step(3);
        player.Tap("Cruise");
        BaseGameRecorder::Instance()->ForgetPast(); // or what tows would be rewound

        player.Tap("Reset");
        ExpectToStandOnALane();
        Vector3 start = Position();
        player.Hold("Throttle", 2.5);
        // Standing on a lane isn't enough: the reset must also leave the vehicle able to drive
        // off.
        EXPECT_GT(Distance(start, Position()), 3);
        if (tows) player.Tap("Hook");
    }
}

TEST_F(ResetTest, OnlyTheLastResetShowsTheCarAndTheCrashRuleComesBackAsItWas) {
    Handle<CrashPoints> rule = &CrashPoints::Instance();
    player.Tap("Reset");
    player.Wait(0.8);
    player.Tap("Reset");
    // Now 3.5 s have passed since the first reset but 2.7 s since the second. The car must still
    // be hidden, so the first one's end no longer counts; 0.4 s later, at 3.1 s, the second has
    // ended.
    player.Wait(2.7);
    EXPECT_TRUE(ResetCarPosition::IsVehicleHidden() && !rule->Enabled());
    player.Wait(0.4);
    EXPECT_TRUE(!ResetCarPosition::IsVehicleHidden() && rule->Enabled());

    // A rule that was off before the reset must stay off after it, so the reset may not simply
    // switch it on.
    rule->Enable(false);
    ResetCarPosition::ResetToPosition(Position(), {});
    player.Wait(3.2);
    EXPECT_FALSE(ResetCarPosition::IsVehicleHidden() || rule->Enabled());

    rule->Enable(true);
    player.Tap("Reset");
    // Loads the level while the car is still hidden; the rule must be on again although the reset
    // was cut short.
    GameplayState::LoadLevel("level00");
    WaitForCar();
    EXPECT_TRUE(rule->Enabled());
    player.Wait(3.2);
}

TEST_F(ResetTest, FarFromAllRoadsOnlyTheKeyHelpsAndSetsTheCarUpright) {
    Vector3 top = MoveToPlateau();
    Vehicle().PlaceAt(top + Vector3::Up() * 1.6f, Quaternion::Euler(0, 90, 180));
    player.Wait(2);
    Vector3 stuck = Position();
    // Without a lane in reach the direct call reports failure and leaves the vehicle untouched,
    // neither moved nor hidden.
    EXPECT_FALSE(ResetCarPosition::ResetToNearestTrafficPoint(100));
    EXPECT_EQ(Position(), stuck);
    EXPECT_FALSE(ResetCarPosition::IsVehicleHidden());

    // The order matters: after the reset in the second round the car is hidden, so a press that
    // does nothing could no longer be told from one that works.
    for (bool isFree : {false, true}) {
        Steering::PlayerInput::Instance().SetUseRemote(isFree);
        player.Tap("Reset");
        EXPECT_EQ(ResetCarPosition::IsVehicleHidden(), isFree);
    }
    player.Wait(1);
    EXPECT_LT(Distance(Position(), top), 1);
    EXPECT_GT(Vehicle().Transform().Up().y, 0.99);
    // The heading of 90 degrees points along x, so the car was righted without being turned round.
    EXPECT_GT(Vehicle().Transform().Forward().x, 0.95);
}

TEST_F(ResetTest, WhoFallsBelowTheTownIsSoonBackOnHisStreetWithoutAPoint) {
    const auto points = ComfortPointsConfig::Get()->NegativePoints();
    const Vector3 street = Position();
    for (const char* id : {"hatch", "truck"}) {
        TakeCar(id);
        Vehicle().PlaceAt(street - Vector3::Up() * 300, {});
        Vehicle().Body()->SetVelocity({0, -60, 0});
        player.Wait(3);
        EXPECT_LT(Distance(Position(), street), 25) << id;
        ExpectToStandOnALane();
        EXPECT_EQ(points->Value(), 0) << id;
    }
}

// The rows show the rule: ten steps use up 20 s, so a step is 2 s. At speed 6 three steps make 36
// m, the first multiple of 12 above 30, and leave 54 of 60 s. At speed 1 all ten are used and 40 s
// remain. Standing still uses them as well but reports failure, and a pickup without a load isn't
// rewound at all.
TEST_F(ResetTest, OnlyWhatTowsIsRewoundAndOnlyAsFarAsItMust) {
    struct {
        const char* name;
        const char* id;
        float elapsed, speed, left;
        bool helps;
    } cases[] = {{"30 m are enough", "truck", 60, 6, 54, true},
                 {"ten steps at most", "truck", 60, 1, 40, true},
                 {"a short recording", "truck", 5, 6, 3, true},
                 {"stuck for long", "truck", 60, 0, 40, false},
                 {"nothing on the hook", "pickup", 60, 6, 60, false}};
    Ref<SlidingRecorder> recorder = Make<SlidingRecorder>();
    for (const auto& one : cases) {
        TakeCar(one.id);
        MoveToPlateau();
        recorder->StartRecording();
        recorder->elapsed = one.elapsed;
        recorder->speed = one.speed;
        Kordyn::DrivingProperties::Tempomat()->SetValue(true);
        EXPECT_EQ(ResetCarPosition::ResetToNearestTrafficPoint(100), one.helps) << one.name;
        EXPECT_EQ(recorder->elapsed, one.left) << one.name;
        EXPECT_EQ(recorder->recorderState, RecorderState::Recording) << one.name;
        // Cruise control must go off as soon as something was rewound, even if that didn't help,
        // and stay on otherwise.
        EXPECT_EQ(Kordyn::DrivingProperties::Tempomat()->Value(), one.left == one.elapsed) << one.name;
    }
}

TEST_F(ResetTest, OnePressBringsATruckThatWentOverAnEdgeBackOntoSolidGround) {
    TakeCar("truck");
    const Vector3 lookout = Places::Find("Lookout")->Transform().Position();
    for (float heading : {240.0f, 330.0f}) {
        Vehicle().PlaceAt(lookout + Vector3::Up() * 0.3f, Quaternion::Euler(0, heading, 0));
        // Drops what was recorded before the truck was put here. The 12 s of standing then give it
        // a past on firm ground, which lies before the 13 s of driving and falling.
        BaseGameRecorder::Instance()->ForgetPast();
        player.Wait(12);
        player.Hold("Throttle", 9);
        player.Wait(4);
        // Makes sure that the truck really went over the edge; otherwise the wheel check below
        // would prove nothing.
        ASSERT_LT(Position().y, lookout.y - 20);
        player.Tap("Reset");
        player.Wait(1);
        for (const auto& wheel : Vehicle().Object().Parent()->GetAllBelow<Kordyn::Wheel>())
            EXPECT_TRUE(wheel->onGroundDown) << wheel->Object().Path() << ", " << heading;
    }
}

} // namespace
} // namespace Lotmark
