/*
 * Builds trigger zones from markup in an empty yard, brings the car in and out, and checks what
 * the triggers did. A zone carries its trigger components beside a log, whose methods they call by
 * name, and the log's text then shows the calls in their order. Other effects are read from the
 * game itself: the rental choice, the camera, the points, a crane's clips. The car must stand
 * outside when a zone is built, so the fixture first takes it to the yard's outer place and the
 * tests enter from there.
 */
#include "engine/animation/Clip.h"
#include "engine/animation/ClipPlayer.h"
#include "framework/core/services/IDataService.h"
#include "game/common/GameplayEvents.h"
#include "game/garage/cars/CarStateManager.h"
#include "game/garage/rental/RentCarTimer.h"
#include "game/garage/scene/GarageConfigNode.h"
#include "game/garage/scene/GarageModule.h"
#include "game/missions/model/LevelSettings.h"
#include "game/missions/scoring/ComfortPointsTrigger.h"
#include "game/spare/CustomizationButtonTrigger.h"
#include "game/ui/messages/MessagesWindow.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/CameraBehaviour.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/world/triggers/IVehicleTriggerEnterOverride.h"
#include "game/world/triggers/StayInsideTrigger.h"
#include "tests/app/comfort/ComfortTest.h"

namespace Lotmark {

using namespace engine;

// Notes what triggers call.
class CallLog final : public Component {
    DESCRIBED(CallLog)

public:
    // Shared by all logs, so a test reads it without a handle to the zone, and it outlives a zone
    // that is destroyed.
    inline static std::string text;

    void Note(const std::string& word) { text += word; }
    void AnimationStart() { text += "("; }
    void AnimationBack() { text += ")"; }
};
// The markup names its methods as text, as in method="Note", so a method that is to be called from
// there has to be listed here.
DESCRIBE(CallLog) {
    c.Base<Component>().METHOD(Note).METHOD(AnimationStart).METHOD(AnimationBack);
}

namespace {

class TriggersTest : public ComfortTest {
protected:
    void DriveOffToTheYard() {
        DriveOffAlone();
        Leave();
    }
    // The truck is chosen before the reload, which brings the chosen vehicle. It may stand
    // anywhere afterwards, so tests call Leave before they build a zone.
    void TakeTruck() {
        Gameplay::RentCarTimer::Instance().Prolong(3600);
        Garage::GarageModule::Config()->SetLastSelectedVehicle("truck");
        Loader().ReloadVehicle();
        WaitForLevel();
    }
    // A box of 10 m, 30 m along the yard.
    Handle<SceneObject> Zone(const std::string& components, const char* layer = "OnlyPlayerCollision") {
        // The log is part of the zone, so target="." in the components reaches it. The box is 4 m
        // high around 2.2 m and thus begins 0.2 m above the ground.
        return Build(
            Format(
                R"(<object name="Zone" layer="{0}"><BoxCollider isTrigger="true" size="10 4 10" centre="0 2.2 0"/>
                               <CallLog/>{1}</object>)",
                layer, components),
            30);
    }
    // Enter and Leave set the car down 30 m apart, at 10 and at -20, the same distance at which
    // zones are built. With half a zone being 5 m, the outer place is well clear of it.
    void Enter() { GoTo("Docks.yard", {10, 0, 0}, 90); }
    void Leave() { GoTo("Docks.yard", {-20, 0, 0}, 90); }
};

} // namespace

TEST_F(TriggersTest, StandingForASecondFiresOnceAVisit) {
    DriveOffToTheYard();
    // On the layer "Default" instead of the usual one for the player alone, so that the tag has to
    // keep the other vehicle out.
    auto trigger = Zone(R"(<StayInsideTrigger playerTag="Player"/>)", "Default")->Get<StayInsideTrigger>();
    // Stands in the zone all the time, 4 m from its middle where the half width is 5, and must
    // never count as a visit.
    Build(
        R"(<object name="Other" tag="Traffic" layer="TrafficCar"><RigidBody/><BoxCollider centre="4 0.5 0"/></object>)",
        30);
    int fired = 0;
    subscriptions.push_back(trigger->OnTimerEnd.Add([&] { ++fired; }));
    auto ring = Core::UI()->GetWindow(StayInsideTrigger::windowKey);
    // Adds up only the frames in which the car counts as stopped, and ends when the trigger fires
    // or after 200 frames. It returns a time in either case, so the callers look at the count of
    // firings too.
    auto secondsToFire = [&] {
        double stood = 0;
        for (int before = fired, i = 0; fired == before && i < 200; ++i, player.Step())
            stood += StayInsideTrigger::IsStopped() ? Player::frameTime : 0;
        return stood;
    };

    // Rolling inside shows the ring but must not fire; the second starts with the halt.
    Roll(20, 5.2);
    EXPECT_TRUE(fired == 0 && !ring->IsHidden());
    Halt();
    EXPECT_NEAR(secondsToFire(), 1, 0.05);
    player.Wait(3);
    EXPECT_TRUE(fired == 1 && ring->IsHidden());

    // The car leaves while the trigger is off, so the trigger can't see it go. The next entry must
    // still count as a new visit.
    trigger->SetTriggerEnabled(false);
    Leave();
    trigger->SetTriggerEnabled(true);
    Enter();
    secondsToFire();
    EXPECT_EQ(fired, 2) << "switched off under the car";
    trigger->Get<Collider>()->SetEnabled(false);
    trigger->Get<Collider>()->SetEnabled(true);
    secondsToFire();
    EXPECT_EQ(fired, 3) << "only its collider was";

    Leave();
    Enter();
    // The car is exchanged inside the zone: the one that came in is not the one that leaves, and
    // the ring must not stay behind.
    TakeTruck();
    Leave();
    player.Wait(1);
    EXPECT_TRUE(ring->IsHidden());
}

TEST_F(TriggersTest, ATruckWithItsTrailerIsOneVisitor) {
    DriveOffToTheYard();
    TakeTruck();
    Leave();
    Zone(
        R"(<ActionTrigger playerTag="Player" OnEnterResetDelay="0" OnExitResetDelay="0" OnStayResetDelay="-1">
              <onEnterEvents><call target="." method="Note" string="in "/></onEnterEvents>
              <onStayEvents><call target="." method="Note" string="stay "/></onStayEvents>
              <onExitEvents><call target="." method="Note" string="out "/></onExitEvents>
            </ActionTrigger>
            <TriggerAction playerTag="Player">
              <onTriggerEnter><call target="." method="Note" string="first "/></onTriggerEnter>
              <onTriggerExit><call target="." method="Note" string="last "/></onTriggerExit>
            </TriggerAction>
            <DelayedAction delay="1"><action><call target="." method="Note" string="late "/></action></DelayedAction>)");
    // The path is 60 m long and the zone covers 25 to 35 m of it, so truck and trailer pass right
    // through.
    driver.Follow({Car()->Transform().Position(), Car()->Transform().ToWorld({0, 0, 60})});
    // The delayed word comes first because its second runs from the building of the zone, not from
    // the entry. The others stand there once each, though two bodies go in and out.
    EXPECT_EQ(CallLog::text, "late in first stay out last ");
}

TEST_F(TriggersTest, TheSmallOnesAct) {
    DriveOffToTheYard();
    AddContent("Built/clip.asset.xml", R"(<Clip length="0.2"/>)");
    auto crane = Create("DzwigAnim")->Add<ClipPlayer>();
    // One clip under three names: only the name tells which movement is playing.
    for (const char* name : {"idle", "down", "up"}) crane->Add(resources.Load<Clip>("Built/clip"), name);
    // Without the loop it would be over after 0.2 s, and the last check on it would find nothing
    // playing.
    crane->Find("idle")->wrap = ClipWrap::Loop;
    // At a fifth of the speed the 0.2 s clip takes a whole second, long enough to be seen still
    // playing after the entry.
    crane->Find("down")->speed = 0.2f;
    crane->Play("idle");
    Handle<SceneObject> zone =
        Zone(R"(<UniversalTrigger AnimObject="."/><BridgeTrigger/><CustomizationButtonTrigger/>
        <ChangeSelectedCarOnTriggerEnter car="van"/><VehicleTriggerEnterOverrideBoolProperty param="."/>
        <Lotmark.SetBoolPropertyParam propertyKey="isLate" propertyValue="true"/>)");
    Enter();
    EXPECT_TRUE(crane->IsPlaying("down"));
    EXPECT_EQ(Garage::GarageModule::Config()->LastSelectedVehicle(), "van");
    player.Wait(1);
    Leave();
    EXPECT_TRUE(crane->IsPlaying("idle"));
    EXPECT_EQ(CallLog::text, "(())") << "once for each of the car's two colliders";

    for (const auto& change : zone->GetAll<IVehicleTriggerEnterOverride>()) change->Apply();
    EXPECT_TRUE(Core::Data()->GetTemporaryProperty<bool>("isLate")->Value());
    zone->Get<CustomizationButtonTrigger>()->CheckStatus();
    // Compared with the parts the van really has, so the check holds whether the catalogue offers
    // some or none.
    EXPECT_EQ(zone->IsActive(), !Garage::CarStateManager::GetAvailablePartsIDs("van").empty());
}

TEST_F(TriggersTest, ZonesGiveBackWhatTheyChangedAlsoWhenTheyGoWithTheCarInside) {
    using enum OrbitingFollowCamera::CameraMode;
    DriveOffToTheYard();
    // Outside the zones crashes count and speed does not. The zone's own rules say the opposite,
    // so either state can be told from the other.
    LevelSettings::Instance()->enableAll = false;
    LevelSettings::Instance()->crashes = true;
    LevelSettings::Instance()->SetComfortPoints();
    const std::string components =
        R"(<VehicleCameraModeTrigger/><EndGameWarningTrigger levelEndZoneWarningLocaleKey="course.turnBack"/>
        <ComfortPointsTrigger playerTag="Player"><rules speedLimit="true"/></ComfortPointsTrigger>)";
    // Two equal zones in one place: what they change may be given back only when the car is in
    // neither.
    Handle<SceneObject> first = Zone(components), second = Zone(components);
    player.Step();
    // Raised by hand, since the zones were built after the level had been loaded.
    GameplayEvents::LevelLoaded.Raise();
    auto expectInside = [](bool isInside, const char* when) {
        auto mode = PlayersCar::Camera()->CameraBehaviour()->cameraMode;
        EXPECT_EQ(mode, isInside ? TargetRelative : WorldRelative) << when;
        EXPECT_EQ(SpeedPoints::Instance().Enabled(), isInside) << when;
        EXPECT_EQ(CrashPoints::Instance().Enabled(), !isInside) << when;
    };
    Enter();
    expectInside(true, "in both");
    EXPECT_TRUE(player.Sees("course.turnBack"));
    Leave();
    expectInside(false, "out of both");
    Enter();
    first->DestroyNow();
    expectInside(true, "one is gone");
    // The car stands still here, so no exit by driving takes place; the last zone has to restore
    // everything as it goes.
    second->DestroyNow();
    expectInside(false, "both are gone");
    EXPECT_TRUE(Core::UI()->GetWindow<MessagesWindow>());
}

} // namespace Lotmark
