/*
 * Drives a car at random in narrow places and checks that a driver who gets stuck is shown the
 * hint and is freed by the reset key. The test sets the car down and calls Press in turns; Press
 * holds a pedal and calls Watch every five frames. Watch measures from the place and time that
 * Forget last noted, so Forget must follow each new placement.
 */
#include "engine/base/Random.h"
#include "engine/input/DeviceEvents.h"
#include "engine/physics/Queries.h"
#include "game/missions/ui/ShowElementWhenCarIsBlocked.h"
#include "game/world/triggers/StayInsideTrigger.h"
#include "tests/app/cars/OpenWorldTest.h"
#include "tests/app/endurance/Monkey.h"

namespace Lotmark {
namespace {

// Somebody who drives without a look, most of all where walls, lamps and benches stand close together.
class LongBlindDriver : public OpenWorldTest, public testing::WithParamInterface<const char*> {
protected:
    // Forwards or backwards, with the wheel turned anyhow.
    void Press(const char* pedal, double seconds) {
        DeviceEvents::GamepadAxis("leftx", chance.Range(-1.0f, 1.0f));
        DeviceEvents::GamepadAxis(pedal, 1);
        for (double end = GameTime() + seconds; GameTime() < end; Watch()) player.Step(5);
        DeviceEvents::GamepadAxis(pedal, 0);
    }
    // Stuck means staying within 2.5 of the noted place for 20 s of game time. Rocking to and fro
    // counts as stuck too, since the distance is taken from that place and not from the last look.
    // A window that takes the focus is closed and the count begins anew.
    void Watch() {
        if (!Monkey::FocusedWindow().empty()) {
            player.Wait(1.5);
            player.Back();
            player.Wait(0.5);
            Forget();
        }
        if (Distance(Position(), place) > 2.5f) Forget();
        // Once seen, the hint counts until the next Forget, even if it is hidden again before the
        // 20 s are over.
        isTold = isTold || hint->Object().IsActive();
        if (GameTime() - since < 20) return;
        ++timesStuck;
        EXPECT_TRUE(isTold) << Position().x << " " << Position().z;
        player.Tap("Reset");
        player.Wait(2);
        EXPECT_GT(Distance(Position(), place), 1) << "the key frees him";
        Forget();
    }
    void Forget() {
        place = Position();
        since = GameTime();
        isTold = false;
    }

    // The fixed seed gives each vehicle the same sequence of draws.
    Random chance{5};
    Handle<ShowElementWhenCarIsBlocked> hint;
    Vector3 place;
    double since = 0;
    bool isTold = false;
    int timesStuck = 0;
};
INSTANTIATE_TEST_SUITE_P(, LongBlindDriver, testing::Values("van", "coupe", "bike"));

TEST_P(LongBlindDriver, IsToldOfTheKeyThatFreesHim) {
    constexpr std::pair<float, float> narrows[] = {{-42, 186},  {30, -246},  {24, -6},
                                                   {138, 72},   {-390, 12},  {-288, 270},
                                                   {-216, 114}, {-186, -78}, {-78, -120}};
    DriveOff();
    TakeCar(GetParam());
    player.Use(InputDevice::Gamepad);
    for (const auto& mark : scenes.FindAll<StayInsideTrigger>()) mark->Object().SetActive(false);
    hint = scenes.Find<ShowElementWhenCarIsBlocked>(true);
    for (int round = 0; round < 12; ++round) {
        for (const auto& [x, z] : narrows) {
            RayHit ground;
            Vehicle().PlaceAt({x, 30, z}, {}); // its chunk comes first
            player.Wait(1);
            // The ray goes from y = 30 down to -30. The car was set down at its very start, so its
            // whole parent is ignored, or the car could be taken for the ground.
            ASSERT_TRUE(Raycast({x, 30, z}, Vector3::Down(), 60,
                                {.triggers = false, .ignore = Vehicle().Object().Parent()}, ground));
            Vehicle().PlaceAt(ground.point + Vector3::Up() * 0.3f,
                              Quaternion::Euler(0, chance.Range(0.0f, 360.0f), 0));
            Forget();
            for (double end = GameTime() + 30; GameTime() < end;) {
                const Vector3 before = Position();
                Press("righttrigger", chance.Range(2.0f, 6.0f));
                // He backs out only if the forward press brought him less than 1 away from where
                // it began.
                if (Distance(before, Position()) < 1) Press("lefttrigger", chance.Range(1.0f, 4.0f));
            }
        }
    }
    std::cout << GetParam() << " was stuck for 20 s " << timesStuck << " times.\n";
}

} // namespace
} // namespace Lotmark
