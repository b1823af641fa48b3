#include "engine/base/Log.h"
#include "engine/render/Picture.h"
#include "game/world/weather/DayNightCycle.h"
#include "game/world/weather/RainSystem.h"
#include "game/world/weather/WeatherManager.h"
#include "tests/app/life/LifeTest.h"

namespace Lotmark {
namespace {

using namespace engine;

// The open world with a picture of each tenth frame.
class SmoothDrive : public LifeTest {
protected:
    SmoothDrive() { player.Picture("smooth/before"); } // opens the window
    void Draw(double seconds, float kmh = 0) {
        for (double end = GameTime() + seconds; GameTime() < end;) {
            Picture::isUnattended = false;
            player.Step();
            Picture::isUnattended = true;
            for (int i = 0; i < 9; ++i) {
                if (kmh > 0) Push(kmh);
                player.Step();
            }
        }
    }
};

// Each costs the frame that first needs it 10 ms and more. What the log names here belongs to the
// `shaderVariants` of performance.json.
TEST_F(SmoothDrive, NeedsNoNewProgramAfterTheLoadingPicture) {
    Picture::isUnattended = false;
    DriveOffInto("TownSquare.mark");
    std::set<std::string> late;
    Subscription listening = LineLogged.Add([&](const LogLine& line) {
        if (line.text.starts_with("New program")) late.insert(line.text);
    });
    Draw(3);
    Draw(2, 60);
    player.Set("Handbrake", true);
    Draw(2);
    player.Set("Handbrake", false);
    PutAhead("Town/Prop/Bin", 12);
    Draw(2, 70);
    Weather::RainSystem::Instance()->StartRain(0.5f);
    Draw(6);
    Weather::WeatherManager::Instance()->dayNightCycle->SetCurrentTime(0.7f);
    Draw(2);
    Draw(2, 40);
    EXPECT_EQ(late, std::set<std::string>());
}

} // namespace
} // namespace Lotmark
