/*
 * Plays the open world with two players at once and checks how the other one's car looks, moves,
 * collides and sounds on the far side. Here player is our side and other is the second player. Do
 * and Begin hand him an order, a function that runs on his side, where Own() is his car and Copy()
 * is ours. After Begin our own steps go on beside his order until Finish, so a test can measure
 * while he drives. Most tests start with Meet, which places both cars on the Ring; the last one
 * compares vehicle templates and needs no second player.
 */
#include "engine/input/DeviceEvents.h"
#include "engine/render/DebugDraw.h"
#include "engine/render/MeshHolder.h"
#include "engine/scene/Template.h"
#include "framework/networking/Networking.h"
#include "framework/ui/audio/ICoreAudioSource.h"
#include "game/common/util/MultiplayerMessageType.h"
#include "game/controls/SteeringModule.h"
#include "game/garage/cars/ChangeCarOnGameplay.h"
#include "game/garage/customizing/CarCustomizationModule.h"
#include "game/garage/customizing/CarCustomizer.h"
#include "game/multiplayer/cars/MultiplayerCollisionChecker.h"
#include "game/multiplayer/cars/MultiplayerSoundController.h"
#include "game/multiplayer/cars/MultiplayerTrailer.h"
#include "game/multiplayer/cars/RemoteCarEffects.h"
#include "game/multiplayer/cars/RemoteWheels.h"
#include "game/multiplayer/emoticons/EmoticonService.h"
#include "game/multiplayer/emoticons/Message.h"
#include "game/multiplayer/emoticons/SlideList.h"
#include "game/multiplayer/session/ViewGroups.h"
#include "game/vehicles/effects/CarBlinkers.h"
#include "game/vehicles/effects/LampProperties.h"
#include "game/vehicles/effects/SirenLights.h"
#include "game/vehicles/entities/Trailer.h"
#include "game/vehicles/physics/DrivingProperties.h"
#include "game/world/weather/DayNightCycle.h"
#include "tests/app/players/OtherPlayersTest.h"
#include "tools/debug/spare/CollisionsDrawer.h"
#include "tools/debug/spare/CollisionsRecorder.h"
#include "tools/debug/spare/NetworkObjectViewer.h"
#include "tools/debug/spare/NetworkingViewRecorder.h"

namespace Lotmark::Multiplayer {
namespace {

using namespace engine;
namespace Networking = Nembrio::Networking;

class LongWaitOtherCars : public OtherPlayersTest {};
class OtherCarsOnALine : public OnEachLine<OtherPlayersTest> {
protected:
    // Reads back the file that bears the copy's view ID. The recorder must be finished with it, so
    // the caller destroys the recorder first. The viewer is returned because its object also
    // carries the collisions drawer afterwards.
    Handle<NetworkObjectViewer> ExpectWhatWasRecorded(const RoomCars::Car& copy) {
        auto viewer = Create("Viewer")->Add<NetworkObjectViewer>();
        viewer->dataFile = Format("Data{0}.txt", copy->ViewID());
        viewer->sendDelta = viewer->position = viewer->velocity = viewer->drawGizmos = true;
        viewer->Load();
        // The recording lasts about ten seconds: 0.6 s and then 470 steps of 0.02 s. So 75 to 105
        // snapshots mean roughly eight to ten a second.
        EXPECT_NEAR(viewer->Snapshots().size(), 90, 15);
        EXPECT_EQ(viewer->GetHeader(), "[id]\tdelta\tPosition\tVelocity\t");
        EXPECT_TRUE(viewer->GetString(0).starts_with("[00]\t<color=#00FF00>0.000</color>\t("))
            << viewer->GetString(0);
        return viewer;
    }
    void ExpectRecordedCollisions(SceneObject& object) {
        CollisionsRecorder::StopRecording();
        Expect("## Save collisions data with 500 elements.");
        CollisionsRecorder::SaveData();
        // Emptied between saving and loading, so that the 500 elements counted below come from the
        // load and not from what was recorded.
        CollisionsRecorder::ClearData();
        CollisionsRecorder::LoadData("");
        Expect("'Nothing.txt' can't be read");
        // A load that fails must leave the loaded data alone: the drawer still has to count 500
        // after it.
        CollisionsRecorder::LoadData("Nothing.txt");
        auto drawer = object.Add<CollisionsDrawer>();
        drawer->endFrame = 9;
        player.Step();
        // This agrees with one element for each step: 0.6 s make 30 steps of 0.02 s, and the loop
        // adds 470.
        EXPECT_EQ(drawer->dataCount, 500);
        EXPECT_EQ(drawer->drawnBoxes, 20);
    }
};
// Bool gives false and true, so each test of this suite runs twice, and LineName tells the two
// runs apart.
INSTANTIATE_TEST_SUITE_P(LongWait, OtherCarsOnALine, testing::Bool(), LineName);

Handle<Renderer> PartOf(const RoomCars::Car& car, std::string_view name) {
    return car->Object().FindBelow(name)->Get<Renderer>();
}

// Reads the value set on this one renderer, not the one in its material, which other cars may
// share.
float GlowOf(const RoomCars::Car& car, std::string_view lamp) {
    return PartOf(car, lamp)->Overrides().GetFloat(lampIntensityId);
}

// A car without a bubble below it counts as one that shows none, so this can be asked before the
// first emoticon.
bool ShowsBubble(const RoomCars::Car& car) {
    auto bubble = car->GetBelow<Emoticons::Message>();
    return bubble && bubble->IsShown();
}

// Distance from a place to the nearest point of the line through the path's positions. With fewer
// than two positions it stays at 1e9, so that a test with no path fails instead of passing.
float DistanceToPath(const Vector3& place, const std::vector<Networking::NetworkObjectData>& path) {
    float least = 1e9f;
    for (std::size_t i = 1; i < path.size(); ++i) {
        Vector3 from = path[i - 1].position, way = path[i].position - from;
        // The share of the segment at which the nearest point lies, held between its ends. For a
        // segment from (0,0,0) to (10,0,0) and a place at (4,0,3) it is 40 / 100 = 0.4, and the
        // distance is 3. Two equal positions have no direction; share 0 avoids a division by zero.
        float share = way == Vector3() ? 0 : Clamp01(Dot(place - from, way) / way.LengthSquared());
        least = std::min(least, Distance(place, from + way * share));
    }
    return least;
}

// We stay behind while he drives round the Ring, and the copy of his car is measured at each of
// our steps. The recorders run along, so that the same drive also tests their files.
TEST_P(OtherCarsOnALine, ACopyGlidesRoundTheRingAndIsRecorded) {
    Meet(-20);
    other->Begin([](Guest& he) {
        // Reckoned inside the order and so on his own game clock. He has to drive longer than
        // speeding up and the ten measured seconds take together.
        double end = GameTime() + 27;
        he.driver.speed = 72;
        he.driver.leavesWheel = [end] { return GameTime() > end; };
        he.driver.Follow(RingLine());
    });
    RoomCars::Car copy = Copy();
    // 72 km/h are 20 m/s. Measuring before he is near that speed would count his acceleration as
    // uneven steps.
    player.WaitUntil("his speed", [&] { return copy->view->LastObjectData().velocity.Length() > 19.3f; });

    DebugDraw::isOn = true;
    auto recorder = copy->view->Object().Add<NetworkingViewRecorder>();
    CollisionsRecorder::StartRecording();
    // The copy may show places up to half a second old. This lead puts the start of the recorded
    // path before the first place that is compared with it.
    player.Wait(0.6);
    std::vector<Vector3> places = {copy->myRigidbody->Position()};
    int uneven = 0, backwards = 0, wronglySteered = 0;
    double latest = 0;
    float heading = copy->Transform().Angles().y;
    for (int step = 1; step <= 470; ++step) {
        player.Step();
        Vector3 way = copy->myRigidbody->Position() - places.back();
        places.push_back(copy->myRigidbody->Position());
        // At 20 m/s a step of 0.02 s covers 0.4 m. A step counts as uneven below 0.15 m or above
        // 0.65 m, which catches both halts and jumps.
        uneven += std::abs(way.Length() - 0.4f) > 0.25f;
        backwards += Dot(way, copy->Transform().Forward()) < -0.01f;
        // How far the moment that the copy shows lies behind the network's clock; the worst step
        // counts.
        latest = std::max(latest, Networking::timestamp() - copy->Playback().ShownTime());
        if (step % 25 != 0) continue;
        // Every 25 steps, or half a second, the turn since the last look is compared with the
        // front wheels. Opposite signs make the product negative, which means the wheels point out
        // of the bend. Turns of two degrees or less are too small to judge.
        float before = std::exchange(heading, copy->Transform().Angles().y);
        float turned = DeltaAngle(before, heading);
        wronglySteered += std::abs(turned) > 2 && turned * copy->Get<RemoteWheels>()->SteeringAngle() < 0;
    }
    auto path = recorder->Transport();
    float furthest = 0;
    // There are 471 places, the start and one for each step. The last 21, some 0.4 s, are left out
    // because the path may not reach that far yet.
    for (const Vector3& place : std::span(places).first(450))
        furthest = std::max(furthest, DistanceToPath(place, path));
    std::printf("uneven %d, backwards %d, %.2f s behind, %.2f m off, %d wrongly steered\n", uneven, backwards,
                latest, furthest, wronglySteered);
    EXPECT_LE(uneven, 5);
    EXPECT_EQ(backwards, 0);
    EXPECT_LT(latest, 0.5);
    EXPECT_LT(furthest, 0.5);

    // Keep this before the viewer, which reads the recorded file.
    recorder->DestroyNow();
    auto viewer = ExpectWhatWasRecorded(copy);
    ExpectRecordedCollisions(viewer->Object());
    other->Finish();
}

// First a real crash, in which he drives into us from behind, then messages that claim an enormous
// push. What counts is how far, how often and how high our car is moved.
TEST_P(OtherCarsOnALine, ARammedCarIsPushedOnceAndAForgedPushIsTamed) {
    Meet(22);
    player.WaitUntil("solid cars", AreBothSolid);
    const Vector3 start = Car()->Transform().Position();
    other->Begin([](Guest& he) {
        Handle<RigidBody> body = he.Car()->Body();
        he.player.WaitUntil("the crash", [&] {
            // The condition also does the work: whenever it is asked, it sets his speed to 30 km/h
            // again, so that he arrives at a known pace.
            body->SetVelocity(he.Car()->Transform().Forward() * (30 / 3.6f));
            return he.CarDistanceTo(Copy()->Transform().Position()) < 4.5f;
        });
        // From 4.5 m between the cars, 8.3 m/s take him another 2.5 m in this time, enough to hit
        // us before he brakes.
        he.player.Wait(0.3);
        he.player.Hold("Handbrake", 4);
    });
    // Collects the different values of the crash time. The one from before the crash is in it too,
    // so a single push makes two, and the printout subtracts one.
    std::set<double> crashes;
    float highest = 0;
    while (other->IsBusy()) {
        player.Step();
        crashes.insert(MultiplayerCarController::NetworkingCrashTime);
        for (const auto& car : {Own(), Copy()})
            highest = std::max(highest, car->Transform().Position().y - start.y);
    }
    other->Finish();
    std::printf("pushed %.2f m by %zu impulses, %.2f m high\n", CarDistanceTo(start), crashes.size() - 1,
                highest);
    EXPECT_LE(crashes.size(), 2u);
    EXPECT_GT(CarDistanceTo(start), 1.5); // after 4 s in which he does not brake
    EXPECT_LT(CarDistanceTo(start), 29);
    EXPECT_LT(highest, 1);

    // A push upwards of 1e9 must do nothing from 100 m away and give no more than about 15 m/s
    // from 10 m. The message names his car first and then ours.
    for (auto [distance, gain] : {std::pair{100.0f, 0.0f}, {10.0f, 15.0f}}) {
        PutOnRing(distance, 3);
        // The crash, or the round before, may have moved him, so the distance is only right once
        // he is back at 0.
        other->Do([](Guest&) { PutOnRing(0); });
        player.Wait(1.5);
        other->Begin([](Guest& he) {
            Networking::SendMessage(
                Networking::NetworkTargets::All, true, MultiplayerMessageType::CollisionMessage,
                Vector2{float(Own()->ViewID()), float(Copy()->ViewID())}, Vector3{0, 1e9f, 0}, 0);
            he.player.Wait(1);
        });
        float fastest = 0;
        // The peak is kept, since gravity soon takes the upward speed away again.
        for (; other->IsBusy(); player.Step()) fastest = std::max(fastest, Car()->Body()->Velocity().y);
        other->Finish();
        EXPECT_NEAR(fastest, gain, 1) << distance << " m";
    }
}

// Meet would part the cars at once, so this test sets up the room itself and lets him appear in
// our place.
TEST_F(LongWaitOtherCars, CarsInsideEachOtherOrInOtherGroupsAreGhosts) {
    Begin();
    StartServer();
    player.KeepToWallClock();
    PressDrive();
    WaitForLevel();
    WaitForRoom(player);
    KeepTrafficOutOfTheWay();
    other.emplace(player, Address());
    other->DriveOff();
    // He comes back from the map, say, just where we stand.
    other->Do([](Guest& he) {
        KeepTrafficOutOfTheWay();
        he.player.Wait(1);
        // He gives up his collisions before he is put there; otherwise the two bodies would push
        // each other apart.
        GameplayCommands::SetVisibilityAndCollision(false);
        he.player.Wait(0.5);
        PutOnRing(0);
    });
    // Half a metre between the centres leaves the cars deep inside each other.
    PutOnRing(0.5f);
    player.Wait(3);
    EXPECT_TRUE(IsGhost(Copy())) << Copy()->viewGroup;
    EXPECT_TRUE(Own()->IsSolid());
    const Vector3 start = Car()->Transform().Position();
    other->Do([](Guest& he) {
        // Now he wants to be solid again while still inside our car. Both cars must then be ghosts
        // on both sides, and ours must not be pushed away.
        GameplayCommands::SetVisibilityAndCollision(true);
        he.player.Wait(2);
        EXPECT_TRUE(IsGhost(Own()) && IsGhost(Copy()));
    });
    EXPECT_TRUE(IsGhost(Own()) && IsGhost(Copy()));
    EXPECT_LT(CarDistanceTo(start), 0.05);

    player.Set("Throttle", true);
    // The ghosts may end only when the cars are clear of each other, here at 4.1 m from centre to
    // centre.
    player.WaitUntil("room", [] { return CarDistanceTo(Copy()->Transform().Position()) > 4.1f; });
    player.Set("Throttle", false);
    player.Wait(0.3);
    EXPECT_TRUE(AreBothSolid());
    EXPECT_FALSE(Own()->Get<PlayerTransparency>()->IsTransparent());
    other->Do([](Guest& he) { he.player.WaitUntil("solid cars", AreBothSolid); });

    for (bool rewinds : {true, false}) {
        other->Do([=](Guest&) { Networking::myPlayer()->SetPlayerProperty("#IsRewinding", rewinds); });
        player.Wait(1);
        EXPECT_EQ(IsGhost(Copy()), rewinds);
    }

    other->Do([](Guest& he) {
        // In a mission he belongs to another group: each sees the other as a ghost but keeps his
        // own car solid. We still see his body.
        he.Play("bakery-run");
        he.player.Wait(0.5);
        EXPECT_TRUE(IsGhost(Copy()) && Own()->IsSolid());
    });
    player.Wait(0.5);
    EXPECT_TRUE(IsGhost(Copy()) && PartOf(Copy(), "Body")->IsEnabled());
    other->Do([](Guest& he) {
        GameplayCommands::LeaveMissionAndLoadLevel0();
        he.WaitForLevel();
        he.player.WaitUntil("solid cars", AreBothSolid);
    });
    player.WaitUntil("solid cars", AreBothSolid);

    // Our own view changes to the menu's group. There his car is not even a ghost: body and sign
    // are hidden and the engine is silent.
    ViewGroups::SetViewHash(ViewGroups::MenuHash);
    player.Wait(0.5);
    EXPECT_FALSE(PartOf(Copy(), "Body")->IsEnabled() || Copy()->SignHolder().IsActive());
    EXPECT_FALSE(Copy()->Get<RemoteCarEffects>()->Engine()->IsPlaying());
}

TEST_F(LongWaitOtherCars, ACopyShowsItsOwnersLampsPaintAndTrailerAndFallsSilentWithHim) {
    Meet(-12);
    other->Do([](Guest& he) { TakeVehicle(he.player, "police"); });
    player.Wait(1);
    // We blink to the right and he to the left, so a signal shown on the wrong car would be
    // noticed on either side.
    GameplayCommands::BlinkersRight();
    other->Do([](Guest& he) {
        // He needs speed first, or the brake pedal would drive him backwards at once and the brake
        // lights would stay dark.
        he.player.Hold("Throttle", 3);
        he.player.Set("Brake", true);
        GameplayCommands::BlinkersLeft();
        Kordyn::DrivingProperties::HeadLights()->SetValue(2);
        GameplayCommands::PlayCarHorn();
        GameplayCommands::ToggleSiren();
    });
    player.Wait(0.5);
    EXPECT_GT(GlowOf(Copy(), "Body"), 0.9);
    EXPECT_GT(GlowOf(Copy(), "LeftIndicator"), 0.1);
    EXPECT_EQ(GlowOf(Copy(), "RightIndicator"), 0);
    EXPECT_GT(Copy()->Get<Kordyn::CarBlinkers>()->FrontStrength(), 0.5);
    auto effects = Copy()->Get<RemoteCarEffects>();
    EXPECT_TRUE(effects->Horn()->IsPlaying() && effects->Siren()->IsPlaying() &&
                Copy()->Get<SirenLights>()->IsPlaying());

    other->Do([](Guest& he) {
        he.player.Wait(5); // the same pedal drives him backwards now
        EXPECT_LT(Dot(he.Car()->Body()->Velocity(), he.Car()->Transform().Forward()), -1);
    });
    // The pedal is still down, but a car that it drives backwards is not braking, so the lamp must
    // be dark.
    EXPECT_LT(GlowOf(Copy(), "Body"), 0.1);

    other->Do([](Guest& he) {
        EXPECT_TRUE(Copy()->lamps.rightBlinker && !Copy()->lamps.leftBlinker);
        he.player.Set("Brake", false);
        TakeVehicle(he.player, "truck");
        PutOnRing(20);
        he.player.Wait(1);
        // Full lock to the left brings the trailer out of line with the truck, and the handbrake
        // then holds both still while the two sides are compared.
        DeviceEvents::GamepadAxis("leftx", -1);
        he.player.Hold("Throttle", 3);
        DeviceEvents::GamepadAxis("leftx", 0);
        he.player.Hold("Handbrake", 3);
    });
    Vector3 trailersHeading = other->Do([](Guest& he) { return he.Car()->Trailer()->Transform().Forward(); });
    Handle<Trailer> trailer = Copy()->view->GetBelow<Trailer>();
    EXPECT_LT(Angle(trailer->Transform().Forward(), trailersHeading), 3);
    // Without this a trailer that simply follows the copy's heading could pass the check above.
    EXPECT_GT(Angle(trailer->Transform().Forward(), Copy()->Transform().Forward()), 8);
    EXPECT_NEAR(Distance(trailer->Transform().Position(), Copy()->Transform().Position()), 1.825, 0.1);

    other->Do([](Guest& he) {
        TakeVehicle(he.player, "hatch");
        Customization::CarLook look = {.rims = 1, .bodyColor = 2};
        Customization::CarCustomizationModule::UpdateCustomizationString(look.ToString());
        GameplayCommands::SetVisibilityAndCollision(false);
        GameplayCommands::PlayCarHorn();
    });
    player.Wait(1);
    // The handle was taken from the truck's copy and must be empty once he has changed to a car
    // without a trailer.
    EXPECT_TRUE(!trailer && RoomCars::Trailers().empty());
    Color paint = Copy()->Get<Customization::CarCustomizer>()->customCarSettings->BodyColors.at(2);
    // The paint is entry 2 of the car's colours, as his look asks. Alpha 0.2 comes from his being
    // a ghost.
    EXPECT_EQ(PartOf(Copy(), "Body")->SharedMaterial()->GetColor(PropertyId::Of("_TintColor")),
              (Color{paint.r, paint.g, paint.b, 0.2f}));

    // The horn must be sounding before he is killed, or the silence afterwards would prove
    // nothing.
    EXPECT_TRUE(Copy()->isHornOn);
    other->Kill();
    double killed = GameTime();
    player.WaitUntil("silence",
                     [] { return !Copy() || !Copy()->Get<RemoteCarEffects>()->Horn()->IsPlaying(); });
    EXPECT_LT(GameTime() - killed, 11);
}

TEST_F(LongWaitOtherCars, ABarrierOpensForEachPlayerAndClosesWhenHeHasGone) {
    Meet(-12, 3);
    // He stands at 0 on the Ring, so the barrier is at about 20 m. Put at 20 he is right beside
    // it, and at 60 he is 40 m past it.
    const Vector3 place = Copy()->Transform().ToWorld({0, 0, 20});
    Handle<SceneObject> arm = resources.Load<Template>("Town/Props/Barrier")
                                  ->Create(place, Copy()->Transform().Rotation())
                                  ->Child("Arm");
    auto isOpen = [&] { return arm->Transform().LocalAngles().z > 80; };
    auto isClosed = [&] { return arm->Transform().LocalAngles().z < 1; };
    EXPECT_TRUE(isClosed());
    for (float place : {20, 60, 20}) {
        other->Do([place](Guest&) { PutOnRing(place); });
        player.WaitUntil(
            Format("the barrier for him at {0} m", place),
            [&] { return place == 20 ? isOpen() : isClosed(); }, 3);
    }
    // He leaves the game while the barrier is open for him, so it must close without his driving
    // away.
    other->Begin([](Guest&) { Networking::Disconnect("the game has quit", true); });
    player.WaitUntil("the barrier without him", isClosed, 5);
    other->Kill();
}

TEST_F(LongWaitOtherCars, WhoAppearsInAnothersPlaceStandsBesideHim) {
    Meet(-29);
    // Being static, it can be used in his order without a capture.
    static constexpr auto startAnew = [](Player& who) {
        Loader().ReloadVehicle();
        WaitForRoom(who);
        who.WaitUntil("the start", [] { return !Loader().IsLoading(); });
        who.Wait(1);
    };
    startAnew(player);
    other->Do([](Guest& he) { startAnew(he.player); });
    player.WaitUntil("solid cars", AreBothSolid);
    // Both were reloaded at the same start, so the second has to be set down about 3.2 m to the
    // side instead of inside the first.
    EXPECT_NEAR(CarDistanceTo(Copy()->Transform().Position()), 3.2, 0.3);

    // In a street he queues up in his lane.
    other->Do([](Guest&) { PutOnRing(30); });
    player.Wait(1);
    PutOnRing(30);
    Own()->QueueUp();
    // His place as seen from our car: x is sideways and z ahead. QueueUp has to move us from his
    // place to 7 m behind him.
    const Vector3 away = Car()->Transform().ToLocal(Copy()->Transform().Position());
    EXPECT_NEAR(away.x, 0, 0.5);
    EXPECT_NEAR(away.z, 7, 0.5);
}

TEST_F(LongWaitOtherCars, AnEmoticonShowsNearItsSenderForFourSeconds) {
    Meet(-29);
    // Fixes the range at 80 m and the duration at 4 s, on which the distances and waits below
    // depend.
    Core::GetService<Emoticons::EmoticonService>()->OnRemoteConfigLoaded(
        {{"EmoticonMaxDistance", "80"}, {"EmoticonShowDuration", "4"}});
    other->Do([](Guest& he) { he.player.Tap("Emoticon2"); });
    player.WaitUntil("the bubble", [] { return ShowsBubble(Copy()); });
    EXPECT_EQ(Copy()->GetBelow<Emoticons::Message>()->Id(), "thanks");
    // At 81 m the bubble is hidden and at 79 m it is back, since its time runs on meanwhile. The
    // two waits make 3.8 s, and the 0.3 s after them pass the limit of 4 s.
    for (auto [ahead, isSeen] : {std::pair{-81.0f, false}, {-79.0f, true}}) {
        PutOnRing(ahead);
        player.Wait(1.9);
        EXPECT_EQ(ShowsBubble(Copy()), isSeen);
    }
    player.Wait(0.3);
    EXPECT_FALSE(ShowsBubble(Copy()));

    // The capture is evaluated on our side, so he sends the second message under our ID. Neither
    // that nor an unknown emoticon may show on either car.
    other->Do([us = Networking::myID()](Guest& he) {
        Core::GetService<Emoticons::EmoticonService>()->SendMessage("unknown");
        Networking::SendMessage(Networking::NetworkTargets::Others, MultiplayerMessageType::EmoticonMessage,
                                us, "wow");
        he.player.Wait(0.5);
    });
    EXPECT_FALSE(ShowsBubble(Own()) || ShowsBubble(Copy()));

    // The first push unfolds, with the mark on the last of the six.
    player.Set("Throttle", true);
    // From the sixth emoticon the next two pushes lead round to the first and then the second, and
    // the push along the other axis sends it. The second is the one that Emoticon2 sent above.
    for (auto [axis, value] :
         {std::pair{"rightx", 1.0f}, {"rightx", 1.0f}, {"rightx", 1.0f}, {"righty", 1.0f}}) {
        // The stick goes back to the middle after each push, so that it counts as a new one.
        for (float push : {value, 0.0f}) {
            DeviceEvents::GamepadAxis(axis, push);
            player.Step(3);
        }
    }
    // The throttle was held throughout: choosing an emoticon must not take the car out of the
    // player's hands.
    EXPECT_GT(Car()->Velocity(), 0.1);
    player.Set("Throttle", false);
    ASSERT_TRUE(ShowsBubble(Own()));
    EXPECT_EQ(Own()->GetBelow<Emoticons::Message>()->Id(), "thanks");
    auto list = scenes.Find<Emoticons::SlideList>();
    player.Wait(0.5);
    player.Use(InputDevice::Mouse);
    player.Press("Wow");
    EXPECT_EQ(Own()->GetBelow<Emoticons::Message>()->Id(), "wow");
    // The list stays open for about 4 s after the last choice. Counted from the choice by stick,
    // 0.5 s and 3.7 s would already be too long.
    player.Wait(3.7);
    EXPECT_TRUE(list->IsExpanded());
    player.Wait(0.5);
    EXPECT_FALSE(list->IsExpanded());
}

TEST_F(LongWaitOtherCars, WhoChangesHisCarStaysBesideHisFriendWhoHearsTheHornAlsoWhenHeHasComeLater) {
    Meet(5.2f);
    const Vector3 place = Car()->Transform().Position();
    ChangeCarOnGameplay::SwapFor("saloon");
    player.Wait(1);
    WaitForRoom(player);
    player.Wait(2);
    EXPECT_LT(Distance(place, Car()->Transform().Position()), 1);

    // The horn starts before he joins again, so he can know of it only from the state that a
    // newcomer is given.
    MultiplayerSoundController::EnableHorn();
    other->Restart();
    other->DriveOff();
    other->Do([](Guest& he) { he.player.WaitUntil("the horn", [] { return Copy() && Copy()->isHornOn; }); });
}

TEST_F(LongWaitOtherCars, Pictures) {
    Meet(-9, 3);
    other->Do([](Guest& he) {
        TakeVehicle(he.player, "police");
        Networking::myPlayer()->SetPlayerProperty("Name", "Ada");
        GameplayCommands::ToggleSiren();
    });
    // He sends a new emoticon for each picture, and the second of waiting leaves its bubble on
    // show when the picture is taken.
    auto picture = [&](std::string_view name, int width = 1024, int height = 768) {
        Screen::SetResolution(width, height, false);
        other->Do([](Guest& he) { he.player.Tap("Emoticon2"); });
        player.Wait(1);
        player.Picture(Format("players/{0}", name));
        player.KeepToWallClock();
    };
    player.Wait(1);
    player.Tap("Emoticons");
    player.Tap("Emoticon1");
    picture("panel");
    other->Do([](Guest& he) {
        TakeVehicle(he.player, "hatch");
        // An overlong name of broad letters shows how the sign copes with it.
        Networking::myPlayer()->SetPlayerProperty("Name", std::string(200, 'W'));
        GameplayCommands::SetVisibilityAndCollision(false);
    });
    DeviceEvents::GamepadAxis("rightx", 1);
    picture("ghost", 1260, 540);
    scenes.Find<Weather::DayNightCycle>()->SetCurrentTime(0.6f);
    picture("ghost-night", 1260, 540);
    PutOnRing(-28, 3);
    Steering::SteeringModule::Instance()->UsesScreenControls->SetValue(true);
    picture("far-night", 1260, 540);
    player.Tap("Map");
    picture("map", 1260, 540);
}

class RemoteVehicles : public FlowTest {};

TEST_F(RemoteVehicles, EachHasTheCollidersAndMassOfItsOwnCarAndRollsItsWheels) {
    DriveOff();
    EXPECT_TRUE(RoomCars::GetLocalCar()->IsSolid());
    for (std::string id :
         {"bike", "coupe", "hatch", "pickup", "police", "saloon", "taxi", "trainer", "van", "bus", "truck"}) {
        std::string path = LevelLoader::VehiclePath(id);
        // High above the town and 100 m apart, the two vehicles touch neither the ground nor each
        // other.
        Handle<SceneObject> own = resources.Load<Template>(path)->Create({0, 500, 0}, {});
        Handle<SceneObject> remote = resources.Load<Template>(path + "Remote")->Create({0, 600, 0}, {});
        player.Step(2);
        auto body = [](auto& car) { return car->Child("Vehicle")->template Get<RigidBody>(); };
        auto box = [](auto& car) {
            return car->template GetBelow<MultiplayerCollisionChecker>()->boxCastBounds;
        };
        EXPECT_EQ(body(remote)->Mass(), body(own)->Mass()) << id;
        EXPECT_LT(Distance(box(remote).size, box(own).size) + Distance(box(remote).centre, box(own).centre),
                  0.01)
            << id;
        EXPECT_EQ(remote->Tag(), "OtherPlayer");
        own->DestroyNow();

        // Backwards, with the nose swinging to the left.
        auto wheels = remote->GetBelow<RemoteWheels>();
        for (int frame = 0; frame < 10; ++frame, player.Step()) {
            // The vehicle is moved without any drive, so the wheels can take their roll and
            // steering only from its change of place and heading.
            wheels->Transform().SetPosition(wheels->Transform().ToWorld({0, 0, -0.05f}));
            wheels->Transform().Turn({0, -0.5f, 0});
        }
        // Ten frames of 0.05 m make half a metre backwards. That turns a wheel by more than 30
        // degrees as long as its radius is below 0.95 m.
        EXPECT_LT(wheels->RolledAngle(), -30) << id;
        // Going backwards, the nose swings left when the wheels point right, which is the positive
        // side.
        EXPECT_GT(wheels->SteeringAngle(), 2) << id;
        remote->DestroyNow();
    }
}

} // namespace
} // namespace Lotmark::Multiplayer
