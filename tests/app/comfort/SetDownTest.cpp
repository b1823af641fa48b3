// Who was set down in a zone by the game pays only for what he drove there.

#include "game/common/Moment.h"
#include "game/common/properties/SharedProperties.h"
#include "game/garage/scene/GarageUtils.h"
#include "game/multiplayer/cars/MultiplayerCarController.h"
#include "game/rewind/recorders/BaseGameRecorder.h"
#include "game/world/roads/Sign.h"
#include "tests/app/comfort/ComfortTest.h"

namespace Lotmark {

using namespace engine;
using namespace TrafficSystem;

namespace {

// Turns three kinds of judgement into words in one string: the light and the blinkers at a
// crossing, and a sign by its class name. A test has the car set down, lets it roll on, and then
// compares the words gathered since the last look with what he should pay for.
class SetDownTest : public ComfortTest {
protected:
    SetDownTest() {
        using TrafficSystem::GPS::GPSPlayerCar;
        // Right judgements leave no word, so an empty string means that nothing was held against
        // him.
        subscriptions.push_back(GPSPlayerCar::CrossingJudged.Add([this](bool isRight, bool) {
            if (!isRight) faults += "light ";
        }));
        subscriptions.push_back(GPSPlayerCar::BlinkersJudged.Add([this](bool isRight) {
            if (!isRight) faults += "blinkers ";
        }));
        subscriptions.push_back(Sign::SignViolation.Add(
            [this](const Class& sign) { faults += Format("{0} ", sign.ShortName()); }));
    }

    // The lane must have a light that changes and a way straight on, so that rolling ahead leads
    // through a junction that is judged. The 60 m are measured in a straight line from its first
    // point to its last.
    static Lane LaneAhead() {
        return FindLane([](TrafficLineGroup& lane) {
            return !lane.crossing->allwaysGreen && LaneAfter(lane, Direction::Straight) &&
                   Distance(lane.points.front()->Position(), lane.points.back()->Position()) > 60;
        });
    }
    static float Clock() { return SharedProperties::ElapsedTime()->Value(); }
    // It follows the level's clock, as in the game, and turns yellow at this time, for 2 seconds.
    static void TurnYellow(const Lane& lane, float at) {
        // The value the crossing's clock has to show when yellow begins, which depends on the side
        // he comes from. With 10 and a time one second ahead, it reads 9 now and 10 at that time.
        const double green = int(lane->incomingSide) % 2 == 0 ? 10 : 24;
        // The function stays behind after this call, so it copies both numbers; only the level's
        // clock is read anew.
        TrafficCrossing::roomClock = [=] { return green + Clock() - at; };
    }
    // Goes through the rewind as a player would: open it, wait until a time can be chosen, choose,
    // and drive on from there.
    void GoBackTo(float time) {
        GameplayCommands::StartTimeRewind();
        player.WaitFor("UITimeRewindHud");
        player.WaitUntil("the choice", [] {
            return BaseGameRecorder::Instance()->recorderState == RecorderState::Rewinding;
        });
        // The time is set only once the recorder reports the choice, hence the two waits before
        // it.
        BaseGameRecorder::Instance()->SetTime(time);
        player.Step(5);
        GameplayCommands::StopTimeRewindRegular();
        player.WaitUntil("the wheel", [] { return Moment::IsAtWheel(); });
    }
    // Empties the string as it hands it over, so that each check sees only what came after the one
    // before.
    std::string TakeFaults() { return std::exchange(faults, ""); }

    std::string faults;
};

} // namespace

TEST_F(SetDownTest, ARewindIntoAJunctionCostsNothing) {
    DriveOffQuietly();
    const Lane lane = LaneAhead();
    StandAt(*lane->points.end()[-4]);
    Settle();
    const float start = Clock();
    TurnYellow(lane, start + 1);
    Roll(40, 7);
    // The drive itself must be free of faults, or the replays below would say nothing about the
    // rewind.
    EXPECT_EQ(TakeFaults(), "");
    for (float moment = start + 5; moment > start; moment -= 0.1f) {
        GoBackTo(moment);
        // What remains of the seven seconds: from 5 s after the start he rolls for 2 s, from 1 s
        // for 6 s.
        Roll(40, start + 7 - moment);
        EXPECT_EQ(TakeFaults(), "") << moment - start << " s after the start";
    }
}

TEST_F(SetDownTest, BeforeAStopSignOnlyAHaltThatIsLeftCounts) {
    DriveOffQuietly();
    const engine::Transform& sign = scenes.Find<SignStop>()->Transform();
    const Vector3 zone = sign.Object().FindBelow("StartLine")->Get<BoxCollider>()->Centre();
    Car()->PlaceAt(sign.ToWorld({zone.x, 0, -22}), sign.Rotation());
    Settle();
    const float start = Clock();
    float halt = 0;
    // Keeps the clock of the halt that the sign accepted. It ends before the car moves on, so the
    // replays can't shift that time.
    Subscription watching = Sign::SignObedience.Add([&](const Class&) { halt = Clock(); });
    Roll(20, 3);
    Roll(0, 1);
    watching.End();
    Roll(20, 4);
    EXPECT_EQ(TakeFaults(), "");
    for (float moment = start + 7; moment > start; moment -= 0.2f) {
        GoBackTo(moment);
        Roll(20, start + 8 - moment);
        // A replay rolls on at 20 without stopping. Begun after the halt it costs nothing; begun
        // before, it lacks the halt and has to cost the stop sign.
        EXPECT_EQ(TakeFaults(), moment > halt ? "" : "SignStop ") << moment - halt << " s after the halt";
    }
}

TEST_F(SetDownTest, NoWayInWhichTheGamePutsHimThereCosts) {
    DriveOffQuietly();
    const Lane lane = LaneAhead();
    const engine::Transform& sign = scenes.Find<SignStop>()->Transform();
    const Vector3 zone = sign.Object().FindBelow("StartLine")->Get<BoxCollider>()->Centre();
    const Quaternion ahead = Quaternion::Euler(lane->points.back()->cachedGlobalRotation);
    struct Spot {
        const char* name;
        Vector3 place;
        Quaternion heading;
    };
    const Spot spots[] = {{"in the junction", lane->crossing->Transform().Position(), ahead},
                          {"with its nose in the junction", lane->points.back()->Position(), ahead},
                          {"before a stop sign", sign.ToWorld({zone.x, 0, -4}), sign.Rotation()}};
    const std::pair<const char*, std::function<void()>> ways[] = {
        {"the key for the road", [&] { player.Tap("Reset"); }},
        {"another car",
         [&] {
             Garage::GarageUtils::CreateCarPlacementInCurrentCarPosition();
             // A van becomes a hatch and anything else a van, so the reload always brings another
             // vehicle.
             GameplayState::Instance()->SetMissionCarType(Car()->VehicleID() == "van" ? "hatch" : "van");
             Loader().ReloadVehicle();
         }},
        {"the start of a mission",
         [&] {
             Garage::GarageUtils::CreateCarPlacementInCurrentCarPosition();
             // The next way, the end of a mission, leaves the one that is begun here, so the two
             // must keep this order.
             GameplayState::LoadLevel("first");
         }},
        {"its end", [&] { GameplayCommands::LeaveMissionAndLoadLevel0(); }},
        {"a friend in the way", [&] { Car()->Get<Multiplayer::MultiplayerCarController>()->RespawnCar(); }}};
    AddLevel("first", "Home.bay1");
    for (const Spot& spot : spots) {
        for (const auto& [way, put] : ways) {
            // Set again for each of the 15 rounds: under a red light, driving on from the junction
            // would cost him if it were judged.
            HoldLight(lane, LightState::Red);
            Car()->PlaceAt(spot.place, spot.heading);
            player.Step(5);
            put();
            WaitForLevel();
            Road().Deactivate();
            player.Wait(1);
            // Drops what the test's own placing and the waiting may have caused; only the roll
            // after it is judged.
            TakeFaults();
            Roll(30, 4);
            EXPECT_EQ(TakeFaults(), "") << way << ", " << spot.name;
        }
    }
}

} // namespace Lotmark
