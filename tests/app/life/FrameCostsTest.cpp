/*
 * Prints what a frame costs at each of the usual town views by day, by night and in rain, with the
 * triangles and calls drawn. Measure sets the quality once, then for each view places the car,
 * waits for the chunks and steps the game under each sky. No limit is checked; the numbers are
 * there to be compared.
 */
#include "engine/render/Camera.h"
#include "engine/render/Picture.h"
#include "engine/render/drawing/Painter.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/RainSystem.h"
#include "tests/app/life/LifeTest.h"
#include "tests/app/town/TownView.h"

#include <ctime>

namespace Lotmark {
namespace {

using namespace engine;

// Tells the processor time of a frame of the running game, without traffic and people. To compare two builds,
// let them take turns, with LP_NUM_THREADS=1.
class LongWaitFrameCosts : public LifeTest {
protected:
    // The clock counts the processor time of the whole process, so sleeping costs nothing and the
    // work of several threads adds up.
    static double Milliseconds(const std::function<void()>& work) {
        std::clock_t start = std::clock();
        work();
        return 1e3 * double(std::clock() - start) / CLOCKS_PER_SEC;
    }

    void Measure(const std::string& tier, float farthest, int frames) {
        DriveOffAlone();
        AllowLife(0);
        player.Picture("costs/start");
        Quality::Set(tier);
        for (const TownView& view : usualViews) {
            Car()->PlaceAt(view.place, Quaternion::Euler(0, view.yaw, 0));
            player.Wait(1);
            player.WaitUntil("the chunks", [] { return ChunksLoader::chunksLoaded; });
            Camera::Main()->far = farthest;
            for (std::string sky : {"day", "night", "rain"}) {
                // Rain is measured by daylight: only "night" gets 0.7.
                scenes.Find<Weather::DayNightCycle>()->SetCurrentTime(sky == "night" ? 0.7f : 0.2f);
                ::Weather::RainSystem::Instance()->StartRain(sky == "rain" ? 0.5f : 1);
                player.Wait(1.5);
                Picture::isUnattended = false;
                // These three frames are left out of the numbers, so that the switch above is not
                // measured.
                player.Step(3);
                // Other work on the machine only adds time, so the least of five batches is
                // nearest to the true cost. A batch of 5 frames in 100 ms counts as 20 ms.
                double least = 1e9;
                for (int batch = 0; batch < 5; ++batch)
                    least = std::min(least, Milliseconds([&] { player.Step(frames); }) / frames);
                std::cout << tier << " " << view.name << " " << sky << " " << least << " ms, "
                          << Painter::triangles << " triangles, " << Painter::calls << " calls\n";
                player.Picture("costs/" + tier + "-" + view.name + "-" + sky);
                Picture::isUnattended = true;
            }
        }
    }
};

TEST_F(LongWaitFrameCosts, OnLowest) {
    Measure("Lowest", 150, 5);
}
TEST_F(LongWaitFrameCosts, OnHigh) {
    // One frame a batch, so five are measured for each line, against 25 on the lowest tier.
    Measure("High", 600, 1);
}

} // namespace
} // namespace Lotmark
