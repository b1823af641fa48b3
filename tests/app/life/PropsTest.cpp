/*
 * Runs the player's car into props in the town and checks how they react, then looks at the rides
 * and the pigeons. A test puts the car at a named place and a prop some metres ahead of it, lets
 * Roll drive at a speed in km/h for some seconds, and reads the prop's state through its handle.
 * Props that belong to a chunk are tested differently: the car goes to a distant place, and the
 * handles must turn false and the sounds stop.
 */
#include "engine/animation/ClipPlayer.h"
#include "engine/render/ParticleSystem.h"
#include "game/world/props/FlockController.h"
#include "game/world/props/MovingProps.h"
#include "game/world/props/PhysicalObstacle.h"
#include "game/world/props/PlayParticleOnCollision.h"
#include "tests/app/life/LifeTest.h"

namespace Lotmark {
namespace {

using namespace engine;
using PropsTest = LifeTest;

TEST_F(PropsTest, AConeFliesCostsNoSpeedAndEndsOnTheGround) {
    DriveOffInto("Docks.yard");
    // Both runs start from the same spot and differ only in the cone, so the free run is the
    // measure and no fixed speed is needed. Velocity is in m/s: 27.8 * 3.6 gives 100 km/h.
    auto speedAfter = [&](bool withCone, Handle<SceneObject>& cone) {
        GoTo("Docks.yard", {-45, 0, 8}, 90);
        if (withCone) cone = PutAhead("Town/Props/Cone", 14);
        Roll(100, 0.3);
        player.Wait(0.4);
        return Car()->Body()->Velocity().Length() * 3.6f;
    };
    Handle<SceneObject> cone;
    float free = speedAfter(false, cone);
    EXPECT_NEAR(speedAfter(true, cone), free, 5);
    // More than 36 km/h proves that the cone was struck; a car that missed it would pass the speed
    // check too.
    EXPECT_GT(cone->Get<RigidBody>()->Velocity().Length(), 10);
    GoTo("Docks.yard", {0, 0, -10});
    // The missing RigidBody is the sign of rest, so the cone's velocity can't be read after this.
    player.WaitUntil(
        "the cone to lie still", [&] { return !cone->Get<RigidBody>(); }, 20);
    EXPECT_NEAR(cone->Transform().Position().y, Car()->Transform().Position().y, 0.8f);
}

TEST_F(PropsTest, AHedgeRustlesOnlyAtSpeedAndNotAfterItIsGone) {
    DriveOffInto("SchoolYard.yard");
    Handle<SceneObject> hedge = PutAhead("Town/Props/GardenHedge", 3);
    // The slow touch comes first, because a sound left over from the fast one would spoil the
    // check for silence.
    Roll(7, 1);
    EXPECT_FALSE(PlayParticleOnCollision::IsSoundPlaying());
    Roll(18, 0.2);
    EXPECT_TRUE(PlayParticleOnCollision::IsSoundPlaying() && hedge->GetBelow<ParticleSystem>()->Count() > 0);
    hedge->Destroy();
    Roll(0, 2);
    EXPECT_FALSE(PlayParticleOnCollision::IsSoundPlaying());
}

TEST_F(PropsTest, WhatIsHitReactsAndABarrierOpens) {
    DriveOffInto("SchoolYard.yard");
    Handle<SceneObject> stall = PutAhead("Town/Props/MarketStall", 4), sign = stall->FindBelow("Sign");
    Roll(10, 0.8);
    player.Wait(2);
    EXPECT_FALSE(stall->FindBelow("Boxes")->IsActive());
    // Measured from the stall's own height, so the height of the yard doesn't matter.
    EXPECT_LT(sign->Transform().Position().y - stall->Transform().Position().y, 1.2f);
    stall->Destroy();

    auto hit = [&](std::string_view path) {
        GoTo("SchoolYard.yard");
        Handle<SceneObject> prop = PutAhead(path, 4);
        Roll(15, 1);
        return prop;
    };
    Handle<SceneObject> hydrant = hit("Town/Props/Hydrant");
    EXPECT_GT(hydrant->GetBelow<ParticleSystem>()->Count(), 0);
    hydrant->Destroy();
    Handle<SceneObject> bell = hit("Town/Props/BellPost");
    EXPECT_TRUE(bell->GetBelow<ClipPlayer>()->IsPlaying());
    bell->Destroy();

    Handle<SceneObject> arm = hit("Town/Props/Barrier")->FindBelow("Arm");
    player.Wait(1);
    EXPECT_GT(arm->Transform().LocalAngles().z, 80);
    // Forty metres back the car is away from the barrier, and the arm must come down again by
    // itself.
    GoTo("SchoolYard.yard", {0, 0, -40});
    player.Wait(1);
    EXPECT_NEAR(arm->Transform().LocalAngles().z, 0, 1);
}

TEST_F(PropsTest, WhatMovesAndSoundsMayGoWithItsChunk) {
    DriveOffInto("TownSquare.mark");
    // Starts 5 m behind the prop along the prop's own axis, so it works however the prop is
    // turned. At a steady 25 km/h, 0.8 s cover 5.6 m, just enough to reach it.
    auto runInto = [&]<class Prop>(Handle<Prop> prop, float kmh) {
        const Transform& place = prop->Transform();
        Car()->PlaceAt(place.ToWorld({0, 0, -5}), place.Rotation());
        Roll(kmh, 0.8);
    };
    auto obstacles = scenes.FindAll<PhysicalObstacle>(); // those of the lanes stay
    Handle<PhysicalObstacle> obstacle = *std::ranges::find(obstacles, "Bench", &PhysicalObstacle::presetId);
    runInto(obstacle, 50);
    EXPECT_TRUE(obstacle->Get<RigidBody>());
    GoTo("Quarry");
    player.WaitUntil("the chunk to go", [&] { return !obstacle; });

    GoTo("Bakery");
    Handle<PlayParticleOnCollision> hedge;
    for (const auto& any : scenes.FindAll<PlayParticleOnCollision>()) { // some stand behind others
        // The assignment inside the call leaves in hedge the last one driven into. Once a sound
        // plays the rest are passed over, so hedge is then the one that made it.
        if (!PlayParticleOnCollision::IsSoundPlaying()) runInto(hedge = any, 25);
    }
    EXPECT_TRUE(PlayParticleOnCollision::IsSoundPlaying());
    GoTo("Quarry");
    player.WaitUntil("the chunk to go", [&] { return !hedge; });
    player.WaitUntil(
        "silence", [] { return !PlayParticleOnCollision::IsSoundPlaying(); }, 2);
}

TEST_F(PropsTest, TheRidesTurnAndBirdsRiseBeforeTheCar) {
    DriveOffInto("TownSquare.mark");
    player.Wait(30);
    for (const Handle<SceneObject>& gondola : scenes.Find<FerrisWheel>()->trolleys)
        EXPECT_GT(gondola->Transform().Up().y, 0.999f);
    auto wagons = scenes.Find<RollercoasterAnimatorController>()->Object().Children();
    // Neighbours must keep equal gaps seen from above, whatever their heights; for i = 3 the index
    // wraps to 0 and closes the ring.
    for (std::size_t i = 0; i < 4; ++i)
        EXPECT_NEAR((wagons[i]->Transform().Position() - wagons[(i + 1) % 4]->Transform().Position())
                        .WithY(0)
                        .Length(),
                    28.3f, 0.2f);

    Handle<FlockController> pigeons = scenes.Find<FlockController>();
    EXPECT_EQ(pigeons->Count(), 18);
    // Some must sit before the car comes, or the zero below would prove nothing.
    EXPECT_GT(pigeons->SittingCount(), 3);
    GoTo("TownSquare.pigeons");
    EXPECT_EQ(pigeons->SittingCount(), 0);
}

} // namespace
} // namespace Lotmark
