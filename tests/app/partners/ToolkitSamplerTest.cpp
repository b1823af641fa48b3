/*
 * Presses its way through the toolkit's sampler scene once per device: out to a store page and
 * back, into a second window and back to the first, and at last to another store link.
 */
#include "engine/device/OutsideScreen.h"
#include "pluginmanager/toolkit/MenuManagerPMGUI.h"

#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// The sampler of what partners may lay over the game.
class ToolkitSampler : public DeviceTest {
protected:
    ToolkitSampler() {
        StartCore();
        Load("PluginManager/Toolkit/Sampler");
        player.Step(3);
    }
};

INSTANTIATE_TEST_SUITE_P(, ToolkitSampler, EveryDevice(), DeviceName);

} // namespace

TEST_P(ToolkitSampler, EachDeviceLeadsToTheLastPageIntoTheSecondWindowAndBack) {
    player.Press("town.teapotseven");
    player.WaitUntil("its store page", [] { return OutsideScreen::IsAnyOpen(); });
    player.Press("Page/Buttons/Back");
    player.WaitUntil("the game", [] { return !OutsideScreen::IsAnyOpen(); });
    EXPECT_TRUE(player.Sees("3 / 3"));

    player.Press("OpenSecond");
    player.Wait(0.1);
    // The resize comes 0.1 s after the press that opens the second window; one second later that
    // window must still have replaced the page marked 3 / 3.
    Screen::SetResolution(2560, 1080, false); // somebody pulls the window's edge meanwhile
    player.Wait(1);
    EXPECT_FALSE(player.Sees("3 / 3"));
    player.Press("Content/Buttons/Back");
    player.Wait(1);
    EXPECT_EQ(PM::MenuManagerPMGUI::Instance().CurrentMenu()->Object().Name(), "First");
    player.Press("town.crumbdungeon");
}

} // namespace Lotmark
