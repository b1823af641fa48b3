// What must neither win nor lose a mission: pause, rewind, T and another window.

#include "engine/input/DeviceEvents.h"
#include "engine/physics/BoxCollider.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/services/IStoreService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/core/services/IUIService.h"
#include "game/common/properties/SharedProperties.h"
#include "game/controls/SteeringInputs.h"
#include "game/controls/SteeringModule.h"
#include "game/controls/hud/SteeringHud.h"
#include "game/missions/objectives/FollowObjective.h"
#include "game/missions/scoring/ComfortPoints.h"
#include "game/missions/zones/ResetCarPosition.h"
#include "game/missions/zones/ResetCarTrigger.h"
#include "game/rewind/ghosts/Ghost.h"
#include "game/rewind/ui/PedestrianRewindOnHit.h"
#include "game/ui/windows/UIPopup.h"
#include "game/vehicles/physics/drivetrain/Drivetrain.h"
#include "game/vehicles/physics/wheels/Wheel.h"
#include "game/world/pedestrians/agents/BaseNavMeshAgent.h"
#include "game/world/props/course/EntryBollardAnimator.h"
#include "game/world/traffic/TrafficCarBehaviour.h"
#include "tests/app/career/Solutions.h"
#include "tests/app/rewind/RaceTest.h"
#include "tests/support/player/Sight.h"

namespace Lotmark {
namespace {

// Adds going back to a chosen moment and touching a control on the screen. Times for GoBackTo()
// are those of Recorder().ElapsedTime(), noted earlier in the same run.
class Forgiven : public RaceTest {
protected:
    // Backwards it is negative.
    static float Kmh() { return Dot(Vehicle().Body()->Velocity(), Vehicle().Transform().Forward()) * 3.6f; }
    static std::int64_t Gold() { return Core::Store()->GetCurrencyCount("Gold"); }

    void WaitForWheel() {
        player.WaitUntil("the wheel", [] { return Moment::IsAtWheel(); });
    }
    // The time is set once the rewind has its screen, and a few frames pass before the rewind
    // ends, so that the scene can follow to that moment.
    void GoBackTo(float time) {
        GameplayCommands::StartTimeRewind();
        player.WaitFor("UITimeRewindHud");
        Recorder().SetTime(time);
        player.Step(5);
        GameplayCommands::StopTimeRewindRegular();
        WaitForWheel();
    }
    void Touch(const char* control, double seconds) {
        Handle<Steering::UI::SteeringHud> hud = Core::UI()->GetWindow<Steering::UI::SteeringHud>();
        // The control is looked up at each touch and has to exist in the HUD; the finger comes
        // down on its centre.
        const Vector2 place = Sight::CentreOf(*hud->Object().FindBelow(control)->Get<RectTransform>());
        DeviceEvents::FingerDown(1, place);
        player.Wait(seconds);
        DeviceEvents::FingerUp(1, place);
        player.Step(2);
    }
};

TEST_F(Forgiven, StickAndGearboxGoBackTogether) {
    using Steering::KordynSteeringInput;
    Enter("ring-race");
    player.Use(InputDevice::Finger);
    DeviceEvents::FingerDown(1, {640, 400}), player.Step();
    DeviceEvents::FingerUp(1, {640, 400}), player.Wait(0.5);
    // Asks for the steering module at each call, since the restart below comes between two
    // readings.
    auto stick = [] { return Steering::SteeringModule::Instance()->GetInputValue<int>("targetGear"); };
    Touch("GearStick", 0.1);
    ASSERT_EQ(stick(), KordynSteeringInput::Reverse);
    Touch("Throttle", 1.5);
    // Noted while the car drives backwards. Afterwards the stick goes forward, so the rewind has
    // to bring back both the stick and the gear that the car really drives in.
    const float backwards = Recorder().ElapsedTime();
    Touch("Brake", 2);
    Touch("GearStick", 0.1);
    Touch("Throttle", 2);
    EXPECT_GT(Kmh(), 5);

    GoBackTo(backwards);
    Touch("Throttle", 1.5);
    EXPECT_EQ(stick(), KordynSteeringInput::Reverse);
    // The sign tells the direction: a stick at reverse with a car that rolls forward would fail
    // here.
    EXPECT_LT(Kmh(), -3);
    // A restart, unlike the rewind, must not keep the reverse gear.
    Restart();
    Touch("Throttle", 1.5);
    EXPECT_EQ(stick(), KordynSteeringInput::Forward);
    EXPECT_GT(Kmh(), 3);
}

TEST_F(Forgiven, ARewindThatOpensByItselfTakesNoPressOfTheDriver) {
    Enter("ring-race");
    Core::Store()->AddCurrency("Gold", 500);
    player.Use(InputDevice::Gamepad);
    player.Hold("Throttle", 4);
    // One unit above the car's position, so the two units of height reach from there upwards and
    // the car is inside at once.
    Handle<BoxCollider> person = AddBox(Position() + Vector3::Up(), {1, 2, 1})->Get<BoxCollider>();
    // As a trigger it reports the contact without pushing the car.
    person->SetTrigger(true);
    person->Object().Add<PedestrianRewindOnHit>();
    // Gone after 0.3 seconds, so that it does not hit again.
    person->Object().Destroy(0.3f);
    player.WaitFor("UITimeRewindHud");
    const std::int64_t gold = Gold();
    // Pressed as soon as the screen is there, as by a driver who was still busy driving. None of
    // these may close the rewind, cost gold or open the popup.
    for (const char* press : {"Handbrake", "Rewind", "Pause"}) player.Tap(press);
    player.Wait(1.5);
    player.Tap("Rewind");
    player.Wait(0.5);
    EXPECT_TRUE(Moment::isRewinding && Gold() == gold && UIPopup::Displayed().empty());
    player.Tap("Pause");
    player.WaitFor("UIPopupWindow");
    // Going back from the question leaves both the rewind and the mission running; the popup's
    // second button below gives the mission up.
    player.Back();
    player.Wait(1);
    EXPECT_TRUE(Moment::isRewinding && Mission().IsStarted());
    player.Tap("Pause");
    player.WaitFor("UIPopupWindow");
    player.Press("Button2");
    player.Wait(1);
    // The mission is lost for the accident that opened the rewind, not for a reason of its own.
    EXPECT_EQ(Mission().failCase, "hit_pedestrian");
}

TEST_F(Forgiven, OffTheHillOneRewindLeadsBackOntoTheRoad) {
    constexpr std::size_t gateBeforeBend = 1;
    for (float kmh : {80.f, 110.f}) {
        SCOPED_TRACE(Format("at {0} km/h", kmh));
        Enter("hill-climb", "saloon");
        Core::Store()->AddCurrency("Gold", 500);
        std::vector<GroundPose> way = GatePoses();
        // Indices start at 0, so index 1 leaves two gates. The driver follows the way up to there,
        // and full throttle then carries the car off the course.
        way.resize(gateBeforeBend + 1);
        driver.speed = kmh;
        DriveThrough(way);
        player.Set("Throttle", true);
        player.WaitUntil(
            "the end of the course", [] { return bool(Moment::isRewinding); }, 20);
        player.Set("Throttle", false);
        player.WaitFor("UITimeRewindHud");
        player.Wait(1.5);
        // Read after the rewind has opened by itself, so the difference below is what accepting it
        // costs.
        const std::int64_t gold = Gold();
        // Held across the return, so that the car comes to rest on the road it was put back on.
        player.Set("Brake", true);
        player.Tap("Submit");
        player.Wait(1);
        // Every wheel has to be on the track; the position of the car alone would not show one
        // that hangs over the edge.
        for (const Handle<Kordyn::Wheel>& wheel : Vehicle().Object().GetAllBelow<Kordyn::Wheel>())
            EXPECT_EQ(wheel->surfaceType, Kordyn::SurfaceType::track);
        player.WaitUntil(
            "the stop", [] { return std::abs(Kmh()) < 1; }, 8);
        player.Set("Brake", false);
        EXPECT_FALSE(Moment::isRewinding);
        // Exactly one rewind is paid for: from 500 gold, 475 would be left. A second one would
        // cost more.
        EXPECT_EQ(gold - Gold(), 25);
    }
}

TEST_F(Forgiven, APauseCostsNoSpeedAndNoGear) {
    DriveOff();
    const Vector3 top = MoveToPlateau();
    // Drives the same stretch with or without a pause and returns the speed at its end, so that
    // the two runs differ in nothing but the pause.
    auto speedAfter = [&](bool isInShift, bool pauses) {
        Vehicle().PlaceAt(top - Vector3::Forward() * 95, {});
        player.Step(5);
        player.Set("Throttle", true);
        player.WaitUntil("the speed", [&] {
            // Catches the wanted moment above 40 km/h: with isInShift in the middle of a gear
            // change, otherwise with a gear engaged.
            return Kmh() > 40 && Vehicle().Get<Kordyn::Drivetrain>()->changingGear == isInShift;
        });
        if (isInShift) player.Wait(0.2), player.Set("Throttle", false);
        if (pauses) {
            player.Tap("Pause");
            player.Wait(1);
            player.Tap("Pause");
            WaitForWheel();
        }
        player.Set("Throttle", true);
        player.Wait(2.5);
        player.Set("Throttle", false);
        return Kmh();
    };
    // The arguments may be evaluated in either order; that does not matter, since every run begins
    // by placing the car anew.
    for (bool isInShift : {false, true})
        EXPECT_NEAR(speedAfter(isInShift, true), speedAfter(isInShift, false), 5) << isInShift;
}

TEST_F(Forgiven, TheSuspectWaitsInThePauseWhichEndsWithTheRun) {
    Enter("tail", "police");
    const Transform& suspect = *Ghost::FirstBody();
    // Twelve units behind the suspect and turned like him, so that the tail begins within reach.
    Vehicle().PlaceAt(suspect.ToWorld({0, 0.01f, -12}), suspect.Rotation());
    player.Step(2);
    Core::TarselHost()->ApplicationFocus.Raise(false); // another window takes the keyboard
    player.WaitFor("UIGameplayMenu");
    player.Wait(8);
    EXPECT_TRUE(Mission().IsStarted());
    // Fails the mission while the pause is still open; its menu has to close without a key press.
    Mission().Fail();
    player.Wait(2);
    EXPECT_TRUE(Core::UI()->GetWindow("UIGameplayMenu")->IsHidden());
}

TEST_F(Forgiven, ARewindFromTheDocksGoesOnWithTheTail) {
    Enter("tail", "police");
    player.Wait(2);
    // The moment to return to, noted before the car touches the docks.
    const float before = Recorder().ElapsedTime();
    player.Wait(1);
    const Transform& docks = scenes.Find<Missions::Police::FollowObjectiveTrigger>()->Transform();
    Vehicle().PlaceAt(docks.Position(), docks.Rotation());
    player.Wait(0.5);
    GoBackTo(before);
    // The car stands still from here on. Only a tail that is running again can be lost, so the end
    // of the mission shows that the rewind undid the arrival at the docks.
    player.WaitUntil(
        "the loss of who stands still", [] { return !Mission().IsStarted(); }, 40);
}

TEST_F(Forgiven, PostsSinkForNoPausedCarAndRiseInARewind) {
    Enter("cones");
    Handle<EntryBollardAnimator> posts = scenes.Find<EntryBollardAnimator>();
    // Local height of the posts: 0 is up, negative is sunk.
    auto height = [&] { return posts->bollardObject->Transform().LocalPosition().y; };
    player.Wait(1);
    const float before = Recorder().ElapsedTime();
    player.Wait(0.5);
    Vehicle().PlaceAt(posts->Transform().ToWorld({0, 0.01f, -10}), posts->Transform().Rotation());
    // Rolls towards the posts, so that the pause falls into the approach.
    Vehicle().Body()->SetVelocity(posts->Transform().Forward() * 4);
    player.Step(10);
    player.Tap("Pause");
    player.Wait(7);
    // Compared exactly, since under the pause the posts must not even begin to move.
    EXPECT_EQ(height(), 0);
    player.Tap("Pause");
    WaitForWheel();
    // Now the car stands near the posts with time running, and they do sink. This shows that the
    // pause was what kept them up.
    player.Hold("Handbrake", 8);
    EXPECT_LT(height(), -0.8f);
    GoBackTo(before);
    EXPECT_NEAR(height(), 0, 0.01f);
}

TEST_F(Forgiven, InAMissionTheKeyForTheRoadIsNoBrake) {
    Enter("ring-race");
    player.Hold("Throttle", 4);
    // Both ways to the road are tried at speed, the key and the button in the pause menu; neither
    // may take the car away.
    player.Tap("Reset");
    player.Tap("Pause");
    player.Press("Road");
    WaitForWheel();
    EXPECT_FALSE(ResetCarPosition::IsVehicleHidden());
    // The counter-check: once the car has stopped, the same key does work.
    player.Hold("Handbrake", 8);
    player.Tap("Reset");
    EXPECT_TRUE(ResetCarPosition::IsVehicleHidden());
}

TEST_F(Forgiven, WaterAndTheKeyPutTheCarBackOntoDryRoadTowardsTheNextGate) {
    Enter("cones");
    const Vector3 gate = Gates().front()->Transform().Position();
    const auto waters = scenes.FindAll<ResetCarTrigger>();
    int tried = 0;
    for (const Handle<ResetCarTrigger>& water : waters) {
        const Vector3 place = water->Transform().Position();
        if (Distance(place, gate) < 12) continue; // beside it
        Vehicle().PlaceAt(place, water->Transform().Rotation());
        player.Wait(1);
        // A positive product means that the gate lies in the half in front of the car.
        EXPECT_GT(Dot(Vehicle().Transform().Forward(), gate - Position()), 0);
        // Asks all waters and not just this one, since the car might have been put into the next.
        for (const auto& each : waters) EXPECT_FALSE(each->ActiveCollider()) << place.z;
        // The key is tried from the place where the water put the car, and it must not turn it
        // away from the gate.
        player.Tap("Reset");
        EXPECT_GT(Dot(Vehicle().Transform().Forward(), gate - Position()), 0) << place.z;
        ++tried;
    }
    // Waters near the gate are skipped, so this makes sure that enough of them were really tried.
    EXPECT_GT(tried, 10);
}

// The parameter is an index into Career(), so every mission there becomes a test of its own.
class LongPauses : public Forgiven, public testing::WithParamInterface<std::size_t> {
protected:
    // Where all loose things and rivals are, by their paths.
    static std::map<std::string, Vector3> Places() {
        std::map<std::string, Vector3> places;
        for (const Handle<RigidBody>& body : scenes.FindAll<RigidBody>()) {
            // Traffic, pedestrians and whole vehicles are left out, with all bodies below them.
            // Rivals are added from their own list.
            const bool isStreet = body->GetAbove<TrafficSystem::TrafficCarBehaviour>() ||
                                  body->GetAbove<BaseNavMeshAgent>() || body->GetAbove<CompoundVehicle>();
            if (!isStreet) places[body->Object().Path()] = body->Position();
        }
        // The prefix keeps a rival apart from a body that is listed under the same path.
        for (const Handle<Ghost>& ghost : Ghost::ghosts)
            places["ghost " + ghost->Object().Path()] = ghost->body->Position();
        return places;
    }
};
INSTANTIATE_TEST_SUITE_P(, LongPauses, testing::Range<std::size_t>(0, Career().size()));

TEST_P(LongPauses, ChangeNothingInAnyMission) {
    const auto& [id, car] = Career()[GetParam()];
    SCOPED_TRACE(id);
    for (const char* cover : {"Pause", "Map", "another window"}) {
        // Entered anew for each cover, so that no cover inherits what the one before may have
        // changed.
        Enter(id, car);
        player.Hold("Throttle", 3);
        // Compares the text, since cover is a bare pointer.
        const bool isOther = cover == std::string_view("another window");
        isOther ? Core::TarselHost()->ApplicationFocus.Raise(false) : player.Tap(cover);
        player.WaitUntil(cover, [] { return bool(Moment::isCarPaused); });
        // The snapshot is taken two frames after the pause, so that the change into it does not
        // count.
        player.Step(2);
        const float clock = Recorder().ElapsedTime();
        const int points = GameplayState::Instance()->ComfortPoints->NegativePoints();
        const auto before = Places();
        player.Wait(30);
        EXPECT_EQ(Recorder().ElapsedTime(), clock) << cover;
        EXPECT_EQ(GameplayState::Instance()->ComfortPoints->NegativePoints(), points) << cover;
        EXPECT_TRUE(Mission().IsStarted()) << cover;
        const auto after = Places();
        for (const auto& [path, place] : before) {
            const auto found = after.find(path);
            // A thing that has gone meanwhile passes; one that is still there may have moved by
            // less than 0.02. Things that are new are not looked at.
            EXPECT_TRUE(found == after.end() || Distance(found->second, place) < 0.02f)
                << cover << ": " << path;
        }
        // The loss of focus has no key of its own, so its pause is closed with the pause key.
        player.Tap(isOther ? "Pause" : cover);
        WaitForWheel();
    }
}

using LongForgivenPictures = Forgiven;

// The fixture is an alias of Forgiven, so that these pictures have a suite name to be filtered by.
TEST_F(LongForgivenPictures, Mirrored) {
    for (bool isMirrored : {false, true}) {
        // The last pass leaves the view mirrored, so the pictures of the rewind and of the
        // question below are mirrored too, until it is set back.
        SharedProperties::InvertCamera()->SetValue(isMirrored);
        Enter("bakery-run");
        player.Wait(2);
        player.Picture(Format("forgiven/bakery-{0}", int(isMirrored)));
        Enter("cones");
        player.Wait(2);
        player.Picture(Format("forgiven/posts-{0}", int(isMirrored)));
    }
    player.Hold("Throttle", 2);
    Handle<BoxCollider> person = AddBox(Position() + Vector3::Up(), {1, 2, 1})->Get<BoxCollider>();
    person->SetTrigger(true);
    person->Object().Add<PedestrianRewindOnHit>();
    person->Object().Destroy(0.3f);
    player.WaitFor("UITimeRewindHud");
    player.Wait(2);
    player.Picture("forgiven/unasked");
    player.Tap("Pause");
    player.WaitFor("UIPopupWindow");
    player.Picture("forgiven/lose");
    player.Back();
    SharedProperties::InvertCamera()->SetValue(false);
    Enter("bakery-run");
    // Half a turn about the car's own long axis, lifted by 1.6 units so that the roof has room
    // above the road. The four seconds let it come to rest.
    Vehicle().PlaceAt(Position() + Vector3::Up() * 1.6f,
                      Vehicle().Transform().Rotation() * Quaternion::Euler(0, 0, 180));
    player.Wait(4);
    player.Picture("forgiven/roof");
    GameplayState::LoadLevel("level00");
    WaitForCar();
    // Touches the screen before the picture, so that it shows the game as played by finger.
    DeviceEvents::FingerDown(1, {640, 400}), player.Step();
    DeviceEvents::FingerUp(1, {640, 400}), player.Step();
    Steering::SteeringModule::Instance()->SteeringHand->SetValue(true);
    player.Wait(1);
    player.Picture("forgiven/other-hand");
}

} // namespace
} // namespace Lotmark
