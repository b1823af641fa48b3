/*
 * Checks that the car's collisions and landings answer with the right particles, camera shake and
 * sounds. Each test puts the car in a known place, sets off a hit or a fall, and lets Watch gather
 * the strongest answer over the next seconds. The picture series at the end goes through similar
 * hits for the eye, without checks.
 */
#include "engine/audio/AudioClip.h"
#include "engine/audio/AudioSource.h"
#include "engine/render/Camera.h"
#include "engine/render/ParticleSystem.h"
#include "game/world/props/course/VehicleHitSparks.h"
#include "tests/app/life/LifeTest.h"

namespace Lotmark {
namespace {

using namespace engine;

// What a moment with the car lets one see, hear and feel.
struct Answer {
    // The three counts are the most particles alive at once, not how many were sent out in all.
    int chips = 0;
    int sparks = 0;
    int dust = 0;
    float cameraTurn = 0; // degrees, the most in a step
    std::set<std::string> sounds;
};

class HitsTest : public LifeTest {
protected:
    // Looks after every single step and keeps the maximum, so that a burst shorter than the watch
    // isn't missed.
    Answer Watch(double seconds) {
        Answer answer;
        const VehicleHitSparks& hit = *Car()->Get<VehicleHitSparks>();
        const Transform& camera = Camera::Main()->Transform();
        Quaternion before = camera.LocalRotation();
        for (double time = 0; time < seconds; time += Player::frameTime) {
            player.Step();
            answer.chips = std::max(answer.chips, hit.chips->Count());
            answer.sparks = std::max(answer.sparks, hit.particles->Count());
            answer.dust = std::max(answer.dust, hit.dust->Count());
            // Compares with the step before, not with the start, so a slow drift stays small and a
            // jolt stands out.
            answer.cameraTurn = std::max(answer.cameraTurn, Angle(before, camera.LocalRotation()));
            before = camera.LocalRotation();
            for (const Handle<AudioSource>& source : Car()->Object().GetAllBelow<AudioSource>()) {
                // Loops are left out, as they sound without a hit. The set keeps each clip's path
                // once, however long it plays.
                if (source->IsPlaying() && !source->Loop() && source->Clip())
                    answer.sounds.insert(source->Clip()->Path());
            }
        }
        // At rest the camera has no local rotation. Waiting for that keeps this shake out of the
        // next watch.
        player.WaitUntil("the camera to calm down", [&] { return camera.LocalRotation() == Quaternion(); });
        return answer;
    }
};

TEST_F(HitsTest, EachThingAnswersInItsOwnWay) {
    constexpr const char* heavy = "Sounds/Crashes/heavy";
    DriveOffInto("Docks.yard");
    // Things that come loose must give chips and no sparks; fixed metal gives sparks, no chips and
    // the heavy crash. Dust and a camera jolt are expected from both.
    for (auto [thing, isLoose, isMetal] : {std::tuple("Cone", true, false),
                                           {"Bin", true, false},
                                           {"Crate", true, false},
                                           {"Barrel", true, false},
                                           {"Fence", true, false},
                                           {"Bench", true, false},
                                           {"StreetLamp", false, true},
                                           {"ParkedCar", false, true}}) {
        SCOPED_TRACE(thing);
        GoTo("Docks.yard", {-45, 0, 8}, 90);
        Handle<SceneObject> ahead = PutAhead(std::string("Town/Props/") + thing, 16);
        Roll(50, 0.6);
        const Answer answer = Watch(2);
        EXPECT_EQ(answer.chips > 0, isLoose);
        EXPECT_EQ(answer.sparks > 0, isMetal);
        EXPECT_GT(answer.dust, 0);
        EXPECT_GT(answer.cameraTurn, 0.3f);
        EXPECT_EQ(answer.sounds.contains(heavy), !isLoose);
        // The next thing is put at the same spot, so this one has to be gone by then.
        ahead->DestroyNow();
    }
}

TEST_F(HitsTest, AJumpEndsWithADullBlowAndAStepFromTheKerbDoesNot) {
    DriveOffInto("Docks.yard");
    // The height decides what is expected: 0.1 is the kerb and must give no answer, 1.2 is the
    // jump and must give all three.
    for (float height : {0.1f, 1.2f}) {
        GoTo("Docks.yard", {0, height, -10});
        Car()->PlaceAt(Car()->Transform().Position() + Vector3::Up() * height, Car()->Transform().Rotation());
        const Answer answer = Watch(2);
        EXPECT_EQ(answer.dust > 0, height > 1);
        EXPECT_EQ(answer.cameraTurn > 0.1f, height > 1);
        EXPECT_EQ(answer.sounds.contains("Sounds/Cars/landing"), height > 1);
    }
}

// Each 0.12 seconds one.
class LongHitsPictures : public HitsTest {
protected:
    void Series(const std::string& name) {
        // For "Crate" this gives hits/Crate0 to hits/Crate3.
        for (int i = 0; i < 4; ++i) {
            player.Picture("hits/" + name + std::to_string(i));
            player.Wait(0.12);
        }
    }
};

TEST_F(LongHitsPictures, Series) {
    DriveOffInto("Docks.yard");
    for (std::string thing : {"Crate", "StreetLamp", "Bench"}) {
        GoTo("Docks.yard", {-45, 0, 8}, 90);
        Handle<SceneObject> ahead = PutAhead("Town/Props/" + thing, 16);
        Roll(60, 0.7);
        player.Wait(0.1);
        Series(thing);
        ahead->DestroyNow();
    }
    // Nothing is put ahead this time; the car meets what the level itself has in its way.
    Play("level09");
    player.Wait(5);
    Roll(35, 1.75);
    Series("gate");
}

} // namespace
} // namespace Lotmark
