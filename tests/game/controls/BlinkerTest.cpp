/*
 * Checks that a lamp built from markup takes its on state and its time from two shared temporary
 * properties, and that the ticking heard with it ends when it is switched off or destroyed.
 */
#include "engine/audio/AudioSource.h"
#include "engine/ui/Image.h"
#include "framework/core/services/IDataService.h"
#include "game/controls/hud/UIBlinker.h"
#include "game/vehicles/entities/CompoundVehicle.h"
#include "tests/game/BareGameplay.h"
#include "tests/support/TextTest.h"

namespace Lotmark {
namespace {

using namespace engine;

struct BlinkerTest : Nembrio::TextTest {
    BlinkerTest() { StartWithTexts(); }
};

TEST_F(BlinkerTest, TicksUntilItIsOffOrGone) {
    Handle<Image> lamp = Add<Image>("", {50, 50}, R"(
        <UIBlinker blinkerPropertyKey="left" timePropertyKey="time" colorOn="0 1 0 1" colorOff="0 0 0 1"/>)");
    Handle<SceneObject> car = FromText(R"(<template><object name="Car">
        <CompoundVehicle/><SoundController blinkers="blinkers"/></object></template>)");
    BareGameplay gameplay(car->Get<CompoundVehicle>());
    auto isOn = Core::Data()->GetTemporaryProperty<bool>("left");
    // Three frames let the lamp take up the new time. Green alone tells the two states apart, as
    // it is 1 in colorOn and 0 in colorOff.
    auto colorAt = [&](float seconds) {
        Core::Data()->GetTemporaryProperty<float>("time")->SetValue(seconds);
        RunFrames(3);
        return lamp->Color().g;
    };
    // Counts playing sources across the scenes, so waiting for exactly 1 also rules out a second
    // one sounding.
    auto ticking = [] {
        int playing = 0;
        scenes.ForEach<AudioSource>([&](AudioSource& source) { playing += source.IsPlaying(); });
        return playing;
    };

    isOn->SetValue(true);
    EXPECT_EQ(colorAt(0.4f), 0);
    EXPECT_EQ(colorAt(0.7f), 1);
    RunUntil([&] { return ticking() == 1; });
    isOn->SetValue(false);
    EXPECT_EQ(colorAt(0.7f), 0);
    EXPECT_EQ(ticking(), 0);

    // The lamp has to tick again first, or the silence after its destruction would prove nothing.
    isOn->SetValue(true);
    RunUntil([&] { return ticking() == 1; });
    lamp->Object().Destroy();
    RunFrames(3);
    EXPECT_EQ(ticking(), 0);
}

} // namespace
} // namespace Lotmark
