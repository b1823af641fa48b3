/*
 * Checks when particle systems emit, how long they count as playing and what their particles set
 * off. Bursts depend on time and smoke on the distance moved, so the tests alternate between
 * moving or starting a system and running frames, then count the living particles.
 */
#include "engine/render/ParticleSystem.h"
#include "tests/support/EngineTest.h"

namespace engine {
namespace {

class ParticleTest : public EngineTest {
protected:
    // Ten particles at once that live for a second; not playing yet.
    static Handle<ParticleSystem> AddBurst(SceneObject& object) {
        Handle<ParticleSystem> system = object.Add<ParticleSystem>();
        system->Stop(false);
        system->loops = false;
        system->duration = 0.1f;
        system->rate = 0;
        system->bursts = {{0, 10}};
        system->lifetime = {1, 1};
        return system;
    }
};

TEST_F(ParticleTest, ABurstPlaysUntilItsLastParticleHasDiedHoweverOftenItIsStarted) {
    Handle<ParticleSystem> rocket = AddBurst(*Create("Rocket"));
    Handle<ParticleSystem> flash = AddBurst(*rocket->Object().CreateChild("Flash"));
    Handle<ParticleSystem> stars = AddBurst(*Create("Stars"));
    flash->lifetime = {0.2f, 0.2f};
    rocket->atDeath = stars;
    rocket->atDeathCount = 3;
    for (int frame = 0; frame < 35; frame++) {
        // Playing again on each frame must neither restart the burst nor add to it: the count is
        // still 10 after the loop.
        rocket->Play();
        RunFrames();
        if (frame == 0) {
            EXPECT_EQ(flash->Count(), 10);
        }
    }
    EXPECT_EQ(flash->Count(), 0);
    EXPECT_EQ(rocket->Count(), 10);
    EXPECT_TRUE(rocket->IsPlaying());
    RunSeconds(0.4);
    EXPECT_FALSE(rocket->IsPlaying());
    // Ten rockets die and each sets off three stars.
    EXPECT_EQ(stars->Count(), 30);
}

TEST_F(ParticleTest, SmokeIsLaidOnlyOverTheWayThatWasDrivenWithIt) {
    Handle<ParticleSystem> smoke = Create("Wheel")->Add<ParticleSystem>();
    smoke->rate = 0;
    smoke->ratePerMetre = 2;
    smoke->emits = false;
    // This stretch must be forgotten. Counted later, its 100 metres would add 200 particles to the
    // 6 that 3 metres at 2 each give.
    smoke->Transform().Move({100, 0, 0});
    RunFrames();
    smoke->emits = true;
    smoke->Transform().Move({3, 0, 0});
    RunFrames();
    EXPECT_EQ(smoke->Count(), 6);

    smoke->Stop(); // what lives dies out
    smoke->Transform().Move({3, 0, 0});
    RunFrames();
    EXPECT_EQ(smoke->Count(), 6);
    RunSeconds(5);
    EXPECT_EQ(smoke->Count(), 0);
}

} // namespace
} // namespace engine
