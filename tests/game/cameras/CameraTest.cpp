/*
 * Checks where the car's camera stands, what it avoids and which view is chosen, saved or given
 * up. The fixture enters the gameplay state, hands it a car and takes the controller and the rig
 * from PlayersCar. The controller picks a view and the rig moves towards it as frames run, so a
 * check of the pose needs either enough frames or Jump before it. Views also change through the
 * HUD button, drags and the wheel, as a player would do it.
 */
#include "engine/input/DeviceEvents.h"
#include "engine/physics/BoxCollider.h"
#include "engine/render/Screen.h"
#include "engine/ui/RawImage.h"
#include "framework/core/services/IDataService.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "framework/missions/objectives/ObjectivesComponent.h"
#include "framework/ui/localization/Label.h"
#include "game/common/catalogues/VehicleInfo.h"
#include "game/common/catalogues/VehiclesInfo.h"
#include "game/common/config/MiscConfigNode.h"
#include "game/common/performance/DevicePerformance.h"
#include "game/common/properties/SharedProperties.h"
#include "game/flow/states/GameplayState.h"
#include "game/missions/model/LevelsConfigHelper.h"
#include "game/vehicles/PlayersCar.h"
#include "game/vehicles/cameras/CameraFreeMove.h"
#include "game/vehicles/cameras/CameraObstaclesDetector.h"
#include "game/vehicles/cameras/EndGameAnimation.h"
#include "game/vehicles/cameras/LotmarkCamera.h"
#include "game/vehicles/cameras/MirrorCameras.h"
#include "game/vehicles/cameras/MirrorsHud.h"
#include "game/vehicles/cameras/PassingView.h"
#include "game/vehicles/cameras/ToggleViewHud.h"
#include "game/vehicles/cameras/UIFailScreen.h"
#include "game/vehicles/cameras/ViewHUDStateToggle.h"
#include "game/vehicles/effects/PlayerTransparency.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "game/vehicles/entities/PoweredVehicle.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/vehicles/spare/CameraSwitchHud.h"
#include "game/vehicles/spare/SwitchCameraButton.h"
#include "tests/support/CoreTest.h"

namespace OrbitingFollowCamera {

namespace {

using namespace engine;
using Lotmark::GameplayState;
using Lotmark::PlayersCar;

// Allows one centimetre between the points, and prints the actual place on failure.
testing::AssertionResult IsAt(const Vector3& actual, const Vector3& wanted) {
    if ((actual - wanted).Length() < 0.01f) return testing::AssertionSuccess();
    return testing::AssertionFailure() << "it is at " << actual.x << " " << actual.y << " " << actual.z;
}

// The gameplay state with the delivered camera, and a weightless body as the player's vehicle.
class CameraTest : public Nembrio::CoreTest {
protected:
    CameraTest() { Enter(); }

    // Also called by a test after StopCore, to begin a second session; all handles of the fixture
    // are then replaced, so none may be kept from before.
    void Enter() {
        StartCoreWith(R"({"states": {"initialState": "gameplay", "states": [{"identifier": "gameplay",
            "type": "Lotmark.GameplayState", "scenes": ["Scenes/Gameplay"], "showLoadingWindow": false}]}})");
        RunUntil([] { return !Core::States()->IsSwitchingState(); });
        car = FromText(R"(<template><object name="Car" layer="Vehicle">
            <RigidBody/><PoweredVehicle/><CompoundVehicle cameraTarget="."/><DistanceMeter/>
            <object name="MirrorLeft"><MeshRenderer/></object></object></template>)");
        body = car->Get<RigidBody>();
        // Without gravity and angular drag the car stays where a test puts it and keeps the spin
        // it is given.
        body->SetUsesGravity(false);
        body->SetInterpolated(true);
        body->SetAngularDrag(0);
        // The vehicle's info is set before the vehicle is reported as loaded, and the camera is
        // fetched after both.
        GameplayState::Instance()->SetVehicleInfo(Lotmark::VehiclesInfo::Default());
        GameplayState::Instance()->OnVehicleLoaded(car->Get<Lotmark::CompoundVehicle>());
        controller = &PlayersCar::Camera()->CameraController();
        rig = controller->Behaviour();
        // Gives the camera time to settle behind the car before a test begins.
        RunSeconds(0.5);
    }

    // The camera at 20 m and 30 degrees, as the built-in profile has it, but turning.
    Ref<RelativePosition> BuiltIn(std::string_view id) {
        // Builds a new configuration on every call, so a test may change the position it gets
        // without touching that of another call.
        Ref<RelativePosition> position = Make<OrbitingFollowCameraConfig>()->profiles[0]->Find(id);
        position->rotationDamping = 4;
        return position;
    }
    // Setting the position alone would let the rig glide there over many frames; the second call
    // puts it there at once.
    void Jump(Ref<RelativePosition> position) {
        controller->SetRelativePosition(position);
        rig->SetInPlaceImmediately();
    }
    Handle<SceneObject> WallAt(float metres) { // across the line from the car to the camera
        Handle<SceneObject> wall = Create("Wall");
        Quaternion facing = rig->Transform().Rotation();
        // The box is 1 m thick, so its centre lies half a metre beyond the wanted distance: for 3
        // m the centre is at 3.5 and the near face at 3. This counts from the origin, where the
        // car has to stand.
        wall->Transform().SetPose(facing * Vector3{0, 0, -metres - 0.5f}, facing);
        wall->Add<BoxCollider>()->SetSize({40, 40, 1});
        return wall;
    }
    // One whole gesture of a single finger. With the built-in view, ten pixels turn the camera by
    // ten degrees.
    void Drag(float pixelsToTheRight) {
        PointerEvent finger;
        controller->FreeMove()->OnDragBegin(finger);
        finger.movement = {pixelsToTheRight, 0};
        controller->FreeMove()->OnDrag(finger);
        controller->FreeMove()->OnDragEnd(finger);
    }
    void PressViewButton() { Core::UI()->GetWindow<ViewHUDStateToggle>()->SwitchCameraState(); }
    std::string View() { return controller->CurrentRelativePosition()->id; }
    Vector3 Place() { return rig->Transform().Position(); }

    Handle<SceneObject> car;
    Handle<RigidBody> body;
    Handle<CameraController> controller;
    Handle<CameraBehaviour> rig;
};

TEST_F(CameraTest, StandsBehindTheCarWhereverItFaces) {
    Jump(BuiltIn("back"));
    // 20 m at 30 degrees: 20 * sin 30 = 10 up and 20 * cos 30 = 17.32 back.
    EXPECT_TRUE(IsAt(Place(), {0, 10, -17.32f}));
    EXPECT_NEAR(rig->Transform().Angles().x, 30, 0.01);
    car->Transform().SetAngles({0, 90, 0});
    RunSeconds(4);
    EXPECT_TRUE(IsAt(Place(), {-17.32f, 10, 0}));

    // A distance out of range is not cut to the nearest limit: 120 and 1 both give 5.
    for (auto [wanted, taken] : {std::pair{40.f, 40.f}, {120.f, 5.f}, {1.f, 5.f}}) {
        rig->SetWantedDistance(wanted);
        EXPECT_EQ(rig->Distance(), taken);
    }
}

TEST_F(CameraTest, TrailsASteadyCarAlikeAtEveryFrameRate) {
    Jump(BuiltIn("back"));
    body->SetVelocity({0, 0, 20});
    // How far the camera hangs back beyond its resting distance of 17.3205 m.
    auto gap = [&] { return car->Transform().Position().z - 17.3205f - Place().z; };
    for (int rate : {30, 60, 144}) {
        // Three seconds at every rate, for example 90 frames at 30 per second, so that the lag has
        // become steady.
        RunFrames(3 * rate, 1.0 / rate);
        for (int i = 0; i < 20; ++i) {
            float before = gap();
            RunFrames(1, 1.0 / rate);
            // A follower that closes its gap in proportion to the gap settles at speed divided by
            // damping, whatever the frame rate.
            EXPECT_NEAR(gap(), 20 / rig->targetPositionDamping, 0.02) << rate;
            // The gap must not tremble from frame to frame either, which would show as a shaking
            // car.
            EXPECT_NEAR(gap(), before, 0.01) << rate;
        }
    }
}

TEST_F(CameraTest, GlidesBetweenOutsideViewsAndJumpsToTheHood) {
    Jump(BuiltIn("back"));
    controller->SetRelativePosition(BuiltIn("front"));
    auto degreesLeft = [&] { return Angle(rig->Transform().Rotation(), rig->GetTargetRotation()); };
    RunFrames(30, 1 / 60.0);
    // The turn slows down as it nears its end: 30 degrees are left after half a second and about 4
    // after a whole one.
    EXPECT_NEAR(degreesLeft(), 30, 2);
    RunFrames(30, 1 / 60.0);
    EXPECT_NEAR(degreesLeft(), 4, 2);

    controller->SetRelativePosition("Hood");
    // No frame has run since the switch, so the camera can only have jumped. Leaving the hood
    // jumps too.
    EXPECT_TRUE(IsAt(Place(), rig->targetOffset));
    controller->SetRelativePosition(BuiltIn("back"));
    EXPECT_TRUE(IsAt(Place(), {0, 10, -17.32f}));
    // An unknown id is ignored and the view stays.
    controller->SetRelativePosition("nowhere");
    EXPECT_EQ(View(), "back");
}

TEST_F(CameraTest, NeverSwingsRoundTheOtherWay) {
    body->SetAngularVelocity({0, Pi / 2, 0});
    RunSeconds(0.1);
    for (int frame = 0; frame < 10 * 200; ++frame) {
        float before = rig->Transform().Angles().y;
        RunFrames();
        // DeltaAngle is signed and copes with the step from 360 to 0. A step outside 0 to 2
        // degrees would mean a stop, a jerk or a turn the long way round.
        ASSERT_NEAR(DeltaAngle(before, rig->Transform().Angles().y), 1, 1) << frame;
    }
}

TEST_F(CameraTest, APauseMovesNothingAndTheOrbitStillWorks) {
    car->Transform().SetAngles({0, 90, 0});
    Ref<RelativePosition> view = BuiltIn("back");
    // The point looked at lies beside the car's middle, so the pause is also checked with an
    // offset that turns with the car.
    view->cameraTargetOffset = {0.5f, 1, 0};
    Jump(view);
    RunSeconds(1);
    Vector3 before = Place();
    Clock::SetTimeScale(0);
    RunSeconds(1);
    EXPECT_TRUE(IsAt(Place(), before));
    Drag(10);
    RunSeconds(3);
    // The time scale is still 0, so an orbit must not depend on scaled time: 90 degrees of the car
    // and 10 of the drag make 100.
    EXPECT_NEAR(rig->Transform().Angles().y, 100, 0.1);
}

TEST_F(CameraTest, ComesInBeforeAWallAndGlidesOutAgain) {
    auto transparency = car->Get<Lotmark::PlayerTransparency>();
    // The car turns see-through with the camera at 2.8 m, but not at 7.8 m.
    for (auto [metres, seeThrough] : {std::pair{3.f, true}, {8.f, false}}) {
        Jump(BuiltIn("back"));
        Handle<SceneObject> wall = WallAt(metres);
        RunFrames();
        // The camera keeps 0.2 m clear of the wall, so 3 m gives 2.8.
        EXPECT_NEAR(rig->CurrentDistance(), metres - 0.2f, 0.01);
        EXPECT_EQ(transparency->IsTransparent(), seeThrough);
        wall->DestroyNow();
        RunFrames(2);
        // Coming in happens within one frame, going out takes time: two frames after the wall is
        // gone the camera is still below 12 m, though it wants 20.
        EXPECT_LT(rig->CurrentDistance(), 12);
        RunSeconds(3);
        EXPECT_NEAR(rig->CurrentDistance(), 20, 0.01);
        EXPECT_FALSE(transparency->IsTransparent());
    }

    // Coming in raises distanceDamping above its normal 5. Choosing views and distances again and
    // again meanwhile must not make the raised value the normal one, so it has to be 5 again once
    // the wall is gone.
    Handle<SceneObject> wall = WallAt(12);
    for (int i = 0; i < 10; ++i) {
        controller->SetRelativePosition(BuiltIn("back"));
        rig->SetDistance(20);
        RunFrames();
        rig->SetDistance(6);
        RunFrames();
        EXPECT_GT(rig->distanceDamping, 5);
    }
    wall->DestroyNow();
    RunFrames();
    EXPECT_EQ(rig->distanceDamping, 5);
}

TEST_F(CameraTest, StaysOutOfAWallBesideWhichTheCarTurns) {
    Handle<SceneObject> wall = Create("Wall");
    // The box is 1 m wide, so its near face lies at x = -1.5; the camera has to stay 10 cm clear
    // of it.
    wall->Transform().SetPosition({-2, 0, 0});
    wall->Add<BoxCollider>()->SetSize({1, 60, 100});
    controller->SetRelativePosition("back");
    RunSeconds(1);
    // 2 radians per second for 100 frames of 1/30 s make 6.7 radians, a little more than a full
    // turn, so the camera is swept towards the wall from both sides. The low frame rate makes the
    // steps large.
    body->SetAngularVelocity({0, 2, 0});
    for (int frame = 0; frame < 100; ++frame) {
        RunFrames(1, 1 / 30.0);
        ASSERT_GT(Place().x, -1.4f) << "in frame " << frame;
    }
}

TEST_F(CameraTest, LooksFromAboveWhereverACarLiesBesideWalls) {
    auto add = [this](const Vector3& centre, const Vector3& size) {
        Handle<SceneObject> box = Create("Box");
        box->Transform().SetPosition(centre);
        box->Add<BoxCollider>()->SetSize(size);
    };
    // The floor's top lies half a metre below the car's middle, and the walls reach 15 m up, so
    // the free way out is upwards.
    add({0, -1, 0}, {40, 1, 40});
    add({0, 0, -1.7f}, {40, 30, 1}); // 1.2 m behind its middle
    add({-1.1f, 0, 0}, {1, 30, 40}); // 0.6 m beside it
    // Upright, on its side and on its roof: the camera must not tilt along with the car, nor be
    // pressed against it.
    for (float roll : {0, 90, 180}) {
        car->Transform().SetAngles({0, 0, roll});
        controller->SetRelativePosition("back");
        RunSeconds(4);
        EXPECT_NEAR(rig->CurrentDistance(), 6, 0.1) << roll;
        EXPECT_GT(Place().y, 5) << roll;
    }
}

TEST_F(CameraTest, DucksUnderARoofButNotInAPause) {
    Jump(BuiltIn("back"));
    Handle<SceneObject> roof = Create("Roof");
    // The underside of the roof is at y = 10, the very height of the camera.
    roof->Transform().SetPosition({0, 10.5f, -8});
    roof->Add<BoxCollider>()->SetSize({20, 1, 10});
    Clock::SetTimeScale(0);
    RunFrames(5);
    // In a pause the pitch stays as it is, even with a roof in the way.
    EXPECT_EQ(rig->pitchAngle, 30);
    Clock::SetTimeScale(1);
    RunSeconds(1);
    EXPECT_LT(rig->pitchAngle, 29.5);
    roof->DestroyNow();
    RunFrames();
    // The chosen pitch is kept while ducking, so it is back one frame after the roof is gone.
    EXPECT_EQ(rig->pitchAngle, 30);
}

TEST_F(CameraTest, ReversingShowsTheFrontOfSomeCarsAndIsNotRemembered) {
    auto entry = Make<Lotmark::VehicleInfo>(Lotmark::VehiclesInfo::Default());
    // Turns the option on and checks in the same step that it is off by default.
    EXPECT_FALSE(std::exchange(entry->enableAutomaticCameraPositionChangeOnReverse, true));
    GameplayState::Instance()->SetVehicleInfo(entry);
    GameplayState::Instance()->OnVehicleLoaded(car->Get<Lotmark::CompoundVehicle>());
    while (View() != "Hood") PressViewButton();
    // The switch needs more than 1 in either direction: -1 keeps the hood, -1.2 shows the front, 1
    // still keeps the front and 1.2 returns to the hood. The gap stops the view from flickering
    // while the car rolls slowly to and fro.
    for (auto [speed, view] :
         {std::pair{-1.f, "Hood"}, {-1.2f, "front"}, {1.f, "front"}, {1.2f, "Hood"}, {-1.2f, "front"}}) {
        body->SetVelocity({0, 0, speed});
        RunFrames(2);
        EXPECT_EQ(View(), view) << speed;
    }
    PlayersCar::Camera()->LookAhead();
    EXPECT_EQ(View(), "Hood");
    // Reversing had shown "front" last. A new session must start with "Hood", the view the player
    // chose, so the automatic change is not saved.
    StopCore();
    Enter();
    EXPECT_EQ(View(), "Hood");

    while (View() != "front") PressViewButton();
    // LookAhead undoes a front view that came from reversing, not one the player picked.
    PlayersCar::Camera()->LookAhead();
    EXPECT_EQ(View(), "front") << "he has chosen it";
    PressViewButton();
    EXPECT_EQ(View(), "back");
}

TEST_F(CameraTest, AnOrbitIsFreeUntilTheNextPress) {
    PressViewButton();
    Drag(4);
    EXPECT_EQ(View(), "free");
    EXPECT_NEAR(rig->yawAngle, 6.67, 0.01);
    Drag(10);
    // Drags add up: 6.67 + 10 = 16.67.
    EXPECT_NEAR(rig->yawAngle, 16.67, 0.01);
    EXPECT_FALSE(rig->cameraObstacleDetector->isPitchCollisionDetectEnabled);

    float before = rig->Distance();
    DeviceEvents::MouseMove({900, 500});
    DeviceEvents::Wheel({0, 1});
    RunFrames();
    // One notch of the wheel brings the camera 1 m nearer.
    EXPECT_NEAR(rig->Distance(), before - 1, 0.001);

    // The first press ends the orbit and returns to "top", where it began, and turns the pitch
    // check on again. The next press moves on to the following view.
    PressViewButton();
    EXPECT_EQ(View(), "top");
    EXPECT_TRUE(rig->cameraObstacleDetector->isPitchCollisionDetectEnabled);
    PressViewButton();
    EXPECT_EQ(View(), "Tailcam");
}

TEST_F(CameraTest, WhoDrivesOnAfterAnOrbitSeesWhereHeGoes) {
    Jump(BuiltIn("back"));
    DeviceEvents::MouseMove({900, 500});
    DeviceEvents::Wheel({0, -3});
    RunFrames();
    Drag(10);
    RunSeconds(5);
    EXPECT_EQ(View(), "free") << "he looks at the car that stands";
    // The orbit lasts while the car stands. Once it drives, the view still holds after one second
    // and has gone back after four.
    body->SetVelocity({0, 0, 8});
    RunSeconds(1);
    EXPECT_EQ(View(), "free");
    RunSeconds(3);
    EXPECT_EQ(View(), "back");
    EXPECT_NEAR(rig->Transform().Angles().y, 0, 0.5);
    // Three notches outwards make 20 into 23. The zoom outlasts the orbit, while the angle does
    // not.
    EXPECT_NEAR(rig->Distance(), 23, 0.01) << "he has chosen it";
}

TEST_F(CameraTest, APlacesViewEndsWithItUnlessThePlayerChoseAnother) {
    Lotmark::Cameras::PassingView view;
    auto raised = BuiltIn("back");
    raised->id = "raised";
    view.Show(raised);
    Drag(4);
    // The place's view ends during an orbit that began in it, so the press must lead to "back" and
    // not to "raised".
    view.End();
    PressViewButton();
    EXPECT_EQ(View(), "back") << "the orbit ends in the view from before";
    view.Show(raised);
    EXPECT_EQ(View(), "raised");
    controller->SetRelativePosition("Hood");
    // The player has left the raised view for the hood himself, so End has nothing to take back.
    view.End();
    EXPECT_EQ(View(), "Hood");
}

TEST_F(CameraTest, ANewVehicleBeginsWithTheChosenView) {
    PressViewButton();
    Drag(4);
    // A new target during an orbit starts in "top", the last view chosen, and not in "free". The
    // second orbit therefore also ends in "top".
    controller->SetTarget(&car->Transform());
    Drag(4);
    PressViewButton();
    EXPECT_EQ(View(), "top") << "an orbit ends where it began";

    Drag(4);
    controller->SetTarget(&car->Transform());
    // No orbit is left to end after the new target, so this press already moves on from "top" to
    // the next view.
    PressViewButton();
    EXPECT_EQ(View(), "Tailcam") << "the orbit round the last vehicle is over";

    // A saved id that the profile does not have falls back to the profile's "back".
    controller->SetTarget(&car->Transform(), "truck", "a view of an older version");
    EXPECT_EQ(controller->CurrentRelativePosition(), controller->GetProfile("truck")->Find("back"));
}

TEST_F(CameraTest, TheButtonsTablesFitTheDeliveredProfiles) {
    const auto& profiles = controller->Config()->profiles;
    const auto& tables = Core::UI()->GetWindow<ViewHUDStateToggle>()->profileData;
    ASSERT_EQ(tables.size(), profiles.size());
    // The two lists are matched by index, so a view added to a profile needs its entry and its
    // picked state at the same place in the button's table.
    for (std::size_t i = 0; i < tables.size(); ++i) {
        std::vector<std::string> ids;
        for (const Ref<RelativePosition>& position : profiles[i]->relativePositions)
            ids.push_back(position->id);
        EXPECT_EQ(tables[i].profile, profiles[i]->id);
        EXPECT_EQ(tables[i].relativePositions, ids);
        EXPECT_EQ(tables[i].pickedStates.size(), ids.size());
    }
}

TEST_F(CameraTest, APinchZoomsAndALostReleaseIsForgotten) {
    auto hud = controller->FreeMove();
    PointerEvent left, right;
    right.pointerId = 1;
    right.position = {100, 0};
    hud->OnDragBegin(left);
    hud->OnDragBegin(right);
    float before = rig->Distance();
    // The fingers move from 100 to 200 pixels apart, which zooms in; with two fingers down the
    // movement must not turn the camera as well.
    right.position = {200, 0};
    hud->OnDrag(right);
    EXPECT_LT(rig->Distance(), before);
    EXPECT_EQ(rig->yawAngle, 0);

    // Neither finger was lifted. Hiding the window has to forget them, or the next single finger
    // would count as part of a pinch.
    hud->HideWithoutTransition();
    hud->ShowWithoutTransition();
    Drag(10);
    EXPECT_NEAR(rig->yawAngle, 10, 0.01);

    controller->SetRelativePosition("cabin");
    hud->OnDragBegin(left);
    hud->OnDragBegin(right);
    EXPECT_EQ(View(), "cabin") << "a second finger throws nobody out";
}

TEST_F(CameraTest, TheCabinHasMirrorsThatDrawInTurn) {
    // Counts the cameras that draw into a texture, as the mirrors do. One at a time is expected,
    // which spreads their cost over the frames.
    auto drawing = [] {
        return std::ranges::count_if(Camera::All(), [](auto each) { return bool(each->target); });
    };
    const Overrides& glass = car->Child("MirrorLeft")->Get<Renderer>()->Overrides();
    controller->SetRelativePosition("cabin");
    RunFrames(4);
    // The mirror's picture is laid over the material of the car's own glass.
    EXPECT_TRUE(glass.GetTexture(PropertyId::Of("_MainTex")));
    EXPECT_TRUE(IsAt(Place(), Lotmark::VehiclesInfo::Default()->cabCamPlacement));
    EXPECT_EQ(drawing(), 1);
    Drag(10);
    EXPECT_EQ(View(), "cabin");
    EXPECT_EQ(rig->yawAngle, 0) << "a look to the side springs back";
    // This profile's cabin looks down at an angle, so springing back must reach that pitch and not
    // zero.
    controller->SetTarget(&car->Transform(), "bike", "cabin");
    const float pitch = rig->pitchAngle;
    EXPECT_GT(pitch, 0);
    Drag(10);
    EXPECT_EQ(rig->pitchAngle, pitch) << "to where it looked before";
    PointerEvent finger;
    controller->FreeMove()->OnDragBegin(finger);
    finger.movement = {10, -400};
    controller->FreeMove()->OnDrag(finger);
    // The look is limited: 400 pixels change the pitch by 3 degrees and no more.
    EXPECT_EQ(rig->pitchAngle, pitch + 3);
    // The finger is still down. Hiding must spring the view back without waiting for OnDragEnd.
    controller->FreeMove()->HideWithoutTransition();
    EXPECT_TRUE(rig->pitchAngle == pitch && rig->yawAngle == 0) << "under a window too";
    controller->FreeMove()->ShowWithoutTransition();
    PressViewButton();
    RunFrames(3);
    EXPECT_EQ(drawing(), 0);
    EXPECT_TRUE(glass.IsEmpty()) << "no picture of the past stays on the car";
}

TEST_F(CameraTest, InAMirroredPictureHisLeftIsTheRightOfTheCar) {
    using Lotmark::SharedProperties::InvertCamera;
    auto mirrors = scenes.Find<Lotmark::Cameras::MirrorCameras>();
    auto hud = Core::UI()->GetWindow<Lotmark::Cameras::MirrorsHud>();
    std::array<float, 2> turned;
    // The setting starts as the opposite and is flipped while the mirrors are up, so both
    // directions of a change in mid-drive are covered.
    for (bool isMirrored : {false, true}) {
        controller->SetRelativePosition("cabin");
        InvertCamera()->SetValue(!isMirrored);
        RunFrames(4);
        InvertCamera()->SetValue(isMirrored); // in a pause, while they are up
        // In a mirrored picture the left mirror on the screen shows what the car's right camera
        // sees.
        const Handle<Camera>& seen = isMirrored ? mirrors->rightCamera : mirrors->leftCamera;
        EXPECT_TRUE(seen->target && hud->left->GetTexture() == seen->target) << isMirrored;
        // A negative width flips the picture sideways, as a real mirror does. With the whole view
        // mirrored already, it stays positive.
        EXPECT_EQ(hud->left->Part().width > 0, isMirrored);
        controller->SetRelativePosition("back");
        RunSeconds(1);
        const float before = rig->yawAngle;
        Drag(10);
        turned[isMirrored] = rig->yawAngle - before;
    }
    // Without this check two drags that turn nothing would pass the next one, since 0 equals -0.
    EXPECT_GT(std::abs(turned[0]), 1);
    EXPECT_NEAR(turned[0], -turned[1], 0.01f);
    InvertCamera()->SetValue(false);
}

TEST_F(CameraTest, TheOtherSwitchesChooseAndSave) {
    auto saved = Core::Data()->GetProperty<std::string>(CameraController::selectedRelativePositionKey);
    auto toggle = As<ToggleViewHud>(
        Core::UI()->LoadAndRegisterWindow("OrbitingFollowCameraConfiguration/CameraToggleViewHud"));
    toggle->SetControllerReference(*controller);
    // Saved before the target is set, because SetTarget starts with the saved view.
    saved->SetValue("front");
    controller->SetTarget(&car->Transform());
    toggle->SwitchCamera();
    EXPECT_EQ(saved->Value(), "back") << "after the last one comes the first";

    Handle<SceneObject> row = FromText(R"(<template><object name="Row"><RectTransform/><CameraSwitchHud/>
        <object name="Top"><SwitchCameraButton cameraRelativePosition="top"/></object>
        <object name="Roof"><SwitchCameraButton cameraRelativePosition="roof"/></object></object></template>)");
    row->Get<CameraSwitchHud>()->SetControllerReference(*controller);
    // The profile has no view called "roof", so that button hides itself.
    EXPECT_FALSE(row->Child("Roof")->IsActiveSelf());
    row->Child("Top")->Get<SwitchCameraButton>()->OnValueChange(true);
    EXPECT_EQ(View(), "top");
    EXPECT_EQ(saved->Value(), "top");
}

// Failed from its construction and never completed, so a mission that holds it is lost at once.
class LostObjective : public Nembrio::Missions::Objective<Nembrio::Missions::ObjectiveData> {
public:
    LostObjective() : WithRecord("x") { data->hasFailed = true; }
    bool IsCompleted() const override { return false; }
};

TEST_F(CameraTest, AFailedMissionEndsWithADriftAndItsReason) {
    using Lotmark::LotmarkMission;
    auto objectives = Make<Nembrio::Missions::ObjectivesComponent>();
    objectives->AddObjective(Make<LostObjective>());
    Lotmark::LevelsConfigHelper::SetLoadedMission(Make<LotmarkMission>("lost"));
    Lotmark::LevelsConfigHelper::LoadedMission()->AddComponent(objectives);
    auto canDrive = Kordyn::DrivingProperties::CanDrive();
    auto animation = PlayersCar::Camera()->EndGameAnimation();
    int ends = 0;
    Vector3 end;
    Subscription counting = animation->AnimationFinished.Add([&] { ++ends, end = Place(); });
    controller->SetRelativePosition("cabin");

    // The missing text is reported under its key, which is "UIFailScreen" followed by the "x".
    Expect("UIFailScreenx");
    animation->Play("x");
    // A second Play while the first runs is ignored; otherwise the end would be counted twice
    // below.
    animation->Play("x");
    Vector3 start = Place();
    EXPECT_EQ(View(), "back");
    RunSeconds(2.4);
    // At 2.4 s the drift is still under way, with driving locked and the reason on screen. At 2.9
    // s it has ended, once, and both are undone.
    EXPECT_FALSE(canDrive->Value());
    auto window = Core::UI()->GetWindow<UIFailScreen>();
    EXPECT_TRUE(window->IsVisible());
    EXPECT_EQ(window->localizedLabel->LocalizedStringKey(), "UIFailScreenx");
    RunSeconds(0.5);
    EXPECT_EQ(ends, 1);
    // The camera has drifted 4 m from where the animation began.
    EXPECT_NEAR((end - start).Length(), 4, 0.01);
    EXPECT_TRUE(canDrive->Value());
    EXPECT_TRUE(window->IsHidden());

    animation->PlayForcedWithoutFail();
    // Losing the car in mid-drift must still report the end, or whoever waits for
    // AnimationFinished would wait for good.
    car->DestroyNow();
    RunFrames(2);
    EXPECT_EQ(ends, 2) << "the target went away in the middle";
    // Without a target there is nothing to show, so the end is reported within the call.
    animation->Play();
    EXPECT_EQ(ends, 3) << "there was none";

    controller->SetTarget(&Create()->Transform());
    animation->PlayForcedWithoutFail();
    // Destroying the animation itself gives the driving back but reports no end, so the count
    // stays at 3.
    animation->DestroyNow();
    EXPECT_TRUE(canDrive->Value());
    EXPECT_EQ(ends, 3) << "no end screen follows when the drive is left";
}

TEST_F(CameraTest, ASlowMachineSeesLessFar) {
    // The stored benchmark has to be in place before InitPerformance runs below.
    preferences.SetInt("BENCHMARK_DONE", 1);
    preferences.SetFloat("BENCHMARK_VALUE_FPS", 30);
    Lotmark::MiscConfigNode::Config()->minCameraDistance = 100;
    Lotmark::MiscConfigNode::Config()->maxCameraDistance = 400;
    Handle<SceneObject> cameras = FromText(R"(<template><object name="Cameras">
        <object name="Measured"><Camera far="500"/><SetCameraDistance/></object>
        <object name="Classed"><Camera/><ChangeCameraParamsOnTargetPerformance><cameraClassParameters>
            <item devicePerformance="Fast" distance="123.456"/><item devicePerformance="Slow" distance="50"/>
        </cameraClassParameters></ChangeCameraParamsOnTargetPerformance></object></object></template>)");
    Performance::DevicePerformance::InitPerformance();
    RunFrames();
    // 30 frames per second lead to the middle of the range, (100 + 400) / 2 = 250, in place of the
    // camera's own 500.
    EXPECT_EQ(cameras->Child("Measured")->Get<Camera>()->far, 250);
    // The "Fast" entry is taken, and its 123.456 comes out rounded to two decimals.
    EXPECT_EQ(cameras->Child("Classed")->Get<Camera>()->far, 123.46f);
}

} // namespace

} // namespace OrbitingFollowCamera
