/*
 * Puts fleet cars into states that a player would see and reads the result back from the scene:
 * lamp glow, flares, beams, particles and the turn of wheel, hands and head. The fixture enters
 * the game once per test. A test then takes a car, changes a property or the driver's wish, lets
 * time run and inspects objects found by name below the vehicle. Since lamps blink and clips take
 * time, many checks wait for a state instead of reading a fixed frame.
 */
#include "engine/animation/Animator.h"
#include "engine/render/LensFlare.h"
#include "engine/render/ParticleSystem.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"
#include "engine/render/SceneLook.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/effects/BrakeLights.h"
#include "game/vehicles/effects/CabinWheelAnimation.h"
#include "game/vehicles/effects/CabinWheelController.h"
#include "game/vehicles/effects/CarBlinkers.h"
#include "game/vehicles/effects/HeadLights.h"
#include "game/vehicles/effects/LampProperties.h"
#include "game/vehicles/effects/SirenLights.h"
#include "tests/game/fleet/FleetTest.h"

namespace Lotmark {
namespace {

class CarLightsTest : public FleetTest {
protected:
    CarLightsTest() { Enter(); }

    // Adds the renderer's own override to the value in its shared material, so the glow is found
    // whichever of the two carries it. The part must exist and have a renderer, as neither step is
    // checked.
    static float GlowOf(const Vehicle& of, std::string_view part) {
        Renderer& renderer = *of.Object().FindBelow(part)->Get<Renderer>();
        return renderer.Overrides().GetFloat(lampIntensityId) +
               renderer.SharedMaterial()->GetFloat(lampIntensityId);
    }
    // Puts the sky material in place before it blends it. The tests use 0 for night and 1 for full
    // day.
    static void SetDaylight(float daylight) {
        SceneLook::Active().sky = resources.Load<Material>("Materials/Sky");
        SceneLook::Active().sky->Set(PropertyId::Of("_Blend"), daylight);
    }
    static void View(std::string id) {
        auto& camera = PlayersCar::Camera()->CameraController();
        camera.SetRelativePosition(id);
        camera.SaveRelativePosition();
    }
    // Sums over the systems that share a name, as several on one car may raise the same thing.
    int ParticlesOf(std::string_view name) const {
        int count = 0;
        for (const auto& system : vehicle->Object().GetAllBelow<ParticleSystem>())
            count += system->Object().Name() == name ? system->Count() : 0;
        return count;
    }
};

TEST_F(CarLightsTest, OneSideOfOneCarBlinksInTime) {
    Take("hatch");
    Handle<CompoundVehicle> other = Spawn("hatch", {4, 0, 0});
    Handle<LensFlare> flare = vehicle->Get<Kordyn::CarBlinkers>()->leftFlares.back();
    car->LeftBlinkers->SetValue(true);
    // Five game seconds at each rate, with the blinker left on in between, show that the rhythm
    // comes from time and not from the number of frames.
    for (int rate : {30, 144}) {
        std::vector<double> rises;
        for (int frame = 0; frame < 5 * rate; ++frame) {
            bool wasBright = GlowOf(*vehicle, "LeftIndicator") > 0.5f;
            RunFrames(1, 1.0 / rate);
            // A rise is the one frame in which the glow passes 0.5 upwards, so a lamp that stays
            // bright for many frames is noted once.
            if (!wasBright && GlowOf(*vehicle, "LeftIndicator") > 0.5f) rises.push_back(GameTime());
            EXPECT_NEAR(flare->brightness, GlowOf(*vehicle, "LeftIndicator"), 0.1);
            // The sum is 0 only if the car's other side and the second car's lamp are both dark.
            EXPECT_EQ(GlowOf(*vehicle, "RightIndicator") + GlowOf(*other, "LeftIndicator"), 0);
        }
        // At 1.2 s a blink, five seconds hold about four rises, so three must be there. The
        // tolerance of 0.04 s is a little more than one frame at 30 frames a second.
        ASSERT_GE(rises.size(), 3u);
        EXPECT_NEAR(rises[2] - rises[1], 1.2, 0.04) << rate;
    }

    vehicle->Get<Kordyn::CarBlinkers>()->HandleSteeringChange(true);
    // The left lamp is read while the right one is at full glow. If both still blinked together,
    // it would be lit at that moment too.
    DriveUntil([&] { return GlowOf(*vehicle, "RightIndicator") == 1; });
    EXPECT_EQ(GlowOf(*vehicle, "LeftIndicator"), 0);
    car->EmergencyLights->SetValue(true);
    DriveUntil([&] { return GlowOf(*vehicle, "LeftIndicator") + GlowOf(*vehicle, "RightIndicator") == 2; });
}

TEST_F(CarLightsTest, BrakeLightsShineOnTheTrailerTooButOnNoOtherTruck) {
    Take("truck");
    Handle<CompoundVehicle> other = Spawn("truck", {6, 0, 0});
    vehicle->Trailer()->Get<Kordyn::BrakeLights>()->SetCarController(driver); // the test's in the cab's place
    SpeedUpTo(25);
    // Shows that the other trailer has a controller of its own, so its dark lamps further down
    // mean that nobody brakes there and not that it is unconnected.
    EXPECT_TRUE(other->Trailer()->Get<Kordyn::BrakeLights>()->carController);
    driver->wish = {.brake = 1};
    RunSeconds(0.2);
    EXPECT_GT(GlowOf(*vehicle, "Body"), 1);
    EXPECT_GT(GlowOf(*vehicle->Trailer(), "Body"), 1);
    EXPECT_EQ(GlowOf(*other, "Body") + GlowOf(*other->Trailer(), "Body"), 0);
    driver->wish = {};
    RunSeconds(0.2);
    // Once the brake is released this truck goes back to a faint 0.01, not to 0.
    EXPECT_FLOAT_EQ(GlowOf(*vehicle, "Body"), 0.01f);
}

TEST_F(CarLightsTest, HeadLightsFollowDuskAndDawnAndAreThePlayersInBetween) {
    // Night has to fall before the car is taken, since the lamps are expected to be lit without a
    // touch of the switch.
    SetDaylight(0);
    Quality::Set("Medium");
    Take("hatch");
    HeadLights& lights = *vehicle->Get<HeadLights>();
    EXPECT_TRUE(lights.beam->IsActive() && !lights.patch->IsActive());
    Quality::Set("Lowest");
    RunFrames();
    EXPECT_TRUE(!lights.beam->IsActive() && lights.patch->IsActive());

    // The rows build on each other and must stay in this order. Switched off by hand, the lamps
    // stay dark at 0.3, but after a day has passed they come on by themselves at 0.4 and go out at
    // 0.8. An empty "switched" leaves the switch alone. The patch is what is read, because the
    // quality is still "Lowest" here.
    struct {
        const char* name;
        float daylight;
        std::optional<int> switched;
        bool shines;
    } hours[] = {{"switched off at night", 0, 0, false},
                 {"night goes on", 0.3f, {}, false},
                 {"dawn", 1, {}, false},
                 {"dusk", 0.4f, {}, true},
                 {"next dawn", 0.8f, {}, false},
                 {"switched on by day", 1, 2, true}};
    for (const auto& hour : hours) {
        SetDaylight(hour.daylight);
        if (hour.switched) car->FrontLights->SetValue(*hour.switched);
        RunSeconds(0.6);
        EXPECT_EQ(lights.patch->IsActive(), hour.shines) << hour.name;
    }
}

TEST_F(CarLightsTest, TheSirenFlashesBlueAndRedInTurn) {
    Take("police");
    Handle<SceneObject> blue = vehicle->Object().FindBelow("Blue"), red = vehicle->Object().FindBelow("Red");
    EXPECT_FALSE(blue->IsActive() || red->IsActive());
    vehicle->Get<SirenLights>()->Play();
    // Each wait wants one colour alone, so two lamps that flash together would satisfy neither.
    DriveUntil([&] { return blue->IsActive() && !red->IsActive(); });
    DriveUntil([&] { return red->IsActive() && !blue->IsActive(); });
}

TEST_F(CarLightsTest, AHandbrakeTurnRaisesWhatTheGroundIsMadeOf) {
    for (auto [material, raised] : {std::pair{"Asphalt", "Smoke"}, {"Grass", "Bits"}, {"Sand", "Dust"}}) {
        SCOPED_TRACE(material);
        // The ground gets its material before the car is taken, so the new car touches nothing
        // else.
        ground->Get<BoxCollider>()->SetMaterial(
            resources.Load<PhysicsMaterial>(std::string("Physics/") + material));
        Take("hatch");
        EXPECT_EQ(ParticlesOf(raised), 0);
        SpeedUpTo(55);
        driver->wish = {.steer = 1, .handbrake = 1};
        RunSeconds(1);
        EXPECT_GT(ParticlesOf(raised), 10);
        // Equal only if the other two kinds have no particles at all.
        EXPECT_EQ(ParticlesOf("Smoke") + ParticlesOf("Bits") + ParticlesOf("Dust"), ParticlesOf(raised));
        // The wish stays as it is, so the handbrake brings the car to rest and what it raised has
        // time to vanish.
        RunSeconds(8);
        EXPECT_EQ(ParticlesOf(raised), 0);
    }
}

TEST_F(CarLightsTest, WheelHandsAndHeadTurnWithTheSteering) {
    Take("hatch");
    driver->wish = {.steer = 0.8f};
    RunSeconds(2);
    // The result is the sine of the part's turn towards the car's right: 0.9 is about 64 degrees
    // and 0.4 about 24. An inactive part fails here, because nobody would see it turn.
    auto toTheRight = [&](const char* part, Vector3 direction) {
        Handle<SceneObject> found = vehicle->Object().FindBelow(part);
        EXPECT_TRUE(found->IsActive()) << part;
        return Dot(found->Transform().DirectionToWorld(direction), vehicle->Transform().Right());
    };
    EXPECT_GT(toTheRight("SteeringWheel", Vector3::Up()), 0.9);
    EXPECT_GT(toTheRight("DriverArms", Vector3::Up()), 0.4);
    EXPECT_GT(toTheRight("DriverHead", -Vector3::Up()), 0.4); // its own z axis points up
}

// An own controller stops a wheel that only shows in the cabin.
TEST_F(CarLightsTest, AWheelMayTurnOnlyWhereItIsSeen) {
    Take("hatch");
    Handle<SceneObject> wheel = vehicle->Object().FindBelow("CabinWheel");
    wheel->Add<Kordyn::CabinWheelController>()->ToggleCabinWheel(false);
    driver->wish = {.steer = 1};
    RunSeconds(1);
    // With the wheel held still, its up axis stays at a right angle to the car's right even at
    // full steering.
    EXPECT_NEAR(Dot(wheel->Transform().Up(), vehicle->Transform().Right()), 0, 0.01);
}

TEST_F(CarLightsTest, AnAnimatedWheelPlaysBackToTheMiddleBeforeItTurnsTheOtherWay) {
    Take("hatch");
    Handle<SceneObject> wheel = vehicle->Object().CreateChild("Animated");
    // Stays inactive until the child, the state machine and the animation are all in place, so
    // that nothing runs on a half built wheel.
    wheel->SetActive(false);
    wheel->CreateChild("SteeringWheel");
    Handle<Animator> animator = wheel->Add<Animator>();
    animator->machine = resources.Load<StateMachine>("Animation/SteeringWheel");
    wheel->Add<Kordyn::CabinWheelAnimation>();
    wheel->SetActive(true);
    auto plays = [&](const char* state) { return animator->State().id == StateId::Of(state); };

    driver->wish = {.steer = 1};
    // Beyond 1 the clip has passed its end, so playing back has a full turn to undo.
    DriveUntil([&] { return plays("Base.Left") && animator->State().normalizedTime > 1.5f; });
    driver->wish = {.steer = -1};
    // Keeps the last time seen in the left state. It ends at 0 or below only if the clip was wound
    // back to its start before the right one began. Starting from 1 makes the check fail if that
    // was never seen.
    float last = 1;
    DriveUntil([&] {
        if (plays("Base.Left")) last = animator->State().normalizedTime;
        return plays("Base.Right");
    });
    EXPECT_LE(last, 0);
    driver->wish = {};
    DriveUntil([&] { return plays("Base.Idle"); });
}

} // namespace
} // namespace Lotmark
