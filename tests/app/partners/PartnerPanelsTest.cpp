/*
 * Works through two pages of the debug window as a tester would, on the start screen and with
 * simulated partners behind it. The fixture opens the window with F12, and each test then presses
 * the page it needs. One test stores a value in the cloud and fails to redeem a code; the other
 * declines an invitation and reads what the partners were told.
 */
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "engine/device/ScreenDialogs.h"
#include "engine/input/DeviceEvents.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/partners/SimulatedPlatform.h"
#include "tests/support/player/PlayerTest.h"
#include "tools/debug/window/DebugMode.h"

namespace Lotmark {

using namespace engine;

namespace {

class PartnerPanelsTest : public PlayerTest {
protected:
    PartnerPanelsTest() {
        PM::Surroundings::Permit();
        // Switched on before the game begins, so the debug window is there when F12 is pressed.
        Performance::DebugMode::SwitchOn();
        Begin();
        player.WaitFor("UIStartScreen");
        Device::Use<Dialogs>(dialogs); // the notice of the first start has been accepted
        // The key stays down for two steps and is then let go, so the game sees a whole press
        // spread over several frames.
        DeviceEvents::KeyDown(Key::F12);
        player.Step(2);
        DeviceEvents::KeyUp(Key::F12);
        player.Step(3);
    }

    ScreenDialogs dialogs;
};

} // namespace

TEST_F(PartnerPanelsTest, ATesterKeepsValuesAndRedeemsACodeByKeysAlone) {
    player.Press("cloud");
    // The outcome is set before the log-in, which then ends with it and makes the page say Ready.
    partners::SimulatedPlatform::Get().outcome = partners::SimulatedPlatform::Outcome::Accepted;
    PM::PluginManager::GameCenterLogIn();
    player.Wait(1);
    EXPECT_TRUE(player.Sees("Ready"));
    player.Type("Key", "fuel");
    player.Type("Value", "7 litres");
    player.Press("Set");
    player.Press("Synchronise");
    player.Wait(1);
    // The page shows a stored pair as key, colon and value, so "fuel" and "7 litres" become "fuel:
    // 7 litres".
    EXPECT_TRUE(player.Sees("fuel: 7 litres"));
    player.Picture("cloud-panel");

    int failures = 0;
    Subscription counting =
        PM::PluginManager::FailToGetRewardEvent.Add([&](const std::string&) { ++failures; });
    // Collecting starts before the code is typed, so the check at the end covers the whole
    // attempt: no log line may contain the code.
    LogCollector log;
    player.Press("Redeem a code");
    player.Step(3);
    player.Picture("cloud-code");
    player.Type("Field", "swordfish");
    player.WaitUntil("the message", [&] { return player.Sees("SERVICE UNAVAILABLE"); });
    player.Picture("cloud-code-fails");
    player.Press("OK");
    player.WaitUntil("the game", [] { return !OutsideScreen::IsAnyOpen(); });
    // A second for the failure to reach the page, and for a second event, which would make the
    // count 2.
    player.Wait(1);
    EXPECT_TRUE(player.Sees("SERVICE_NOT_WORK"));
    EXPECT_EQ(failures, 1);
    for (const LogLine& line : log.Take()) EXPECT_EQ(line.text.find("swordfish"), std::string::npos);
}

TEST_F(PartnerPanelsTest, ATesterSeesWhatPartnersWereTold) {
    player.Press("partners");
    player.Press("Invite");
    // The player is not signed in yet, so this question comes before the invitation itself.
    player.Press("Yes"); // signs in
    player.WaitUntil("the invitation", [&] { return player.Sees("partners.request.title"); });
    player.Press("NotNow");
    player.WaitUntil("the outcome", [&] { return player.Sees("not invited"); });
    player.Wait(0.5);
    // The request is listed although the player declined it: the page shows what was asked of the
    // partner, while "not invited" is how it ended.
    EXPECT_TRUE(player.Sees("Request Come along"));
    player.Picture("partners/panel");
}

} // namespace Lotmark
