/*
 * Starts the whole game with the partners permitted and goes through the start screen into play.
 * One test counts what happens over two starts in one process, one answers the privacy notice on
 * the screen itself, and one runs with a damaged parameter file. Whatever the start has to find,
 * such as the permission, the dialogs or the file, is put in place before Begin.
 */
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "engine/device/ScreenDialogs.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IUIService.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"

#include "tests/support/player/PlayerTest.h"
#include "tests/support/player/ProfileWindow.h"

namespace Lotmark {

using namespace engine;

namespace {

using PartnersStart = PlayerTest;

} // namespace

TEST_F(PartnersStart, TheFirstGameWithPartnersAsksOnceAndDrives) {
    PM::Surroundings::Permit();
    int ready = 0;
    // Subscribed before Begin, so that an event raised during the start is counted too.
    Subscription counting = PM::PluginManager::PluginManagerIsReadyEvent.Add([&] { ++ready; });
    Begin();
    player.WaitFor("UIStartScreen");
    player.Press("Play");
    player.WaitFor("UIGameplayButtonsHUD");
    EXPECT_EQ(ready, 1);
    // The core goes down and comes up in the same process. The counts are not reset in between, so
    // a 1 after the second start means that it added nothing.
    StopCore();
    Begin();
    player.WaitFor("UIStartScreen");
    EXPECT_EQ(ScriptedDialogs::Get().asked.size(), 1u) << "the privacy notice";
    EXPECT_EQ(ready, 1);
    EXPECT_EQ(preferences.GetInt("PM_NUMBER_OF_STARTS"), 1)
        << "another start of the services is none of the game";
}

TEST_F(PartnersStart, ReturnAgreesAndThenPlays) {
    PM::Surroundings::Permit();
    ScreenDialogs dialogs;
    Device::Use<Dialogs>(dialogs);
    Begin();
    player.WaitUntil("the notice", [] { return OutsideScreen::IsAnyOpen(); });
    // The core may not have its UI service yet while this is polled, so the service and the window
    // are both checked for null.
    player.WaitUntil("the start screen", [] {
        auto window = Core::UI() ? Core::UI()->GetWindow("UIStartScreen") : nullptr;
        return window && window->IsVisible();
    });
    player.Wait(1);
    // The same key is tapped twice with different effects: the first tap closes the notice, the
    // second must reach the start screen beneath and begin a change of state.
    for (const char* step : {"agrees", "plays"}) {
        SCOPED_TRACE(step);
        player.Tap("Submit");
        player.Wait(0.5);
        EXPECT_FALSE(OutsideScreen::IsAnyOpen());
    }
    EXPECT_TRUE(Core::States()->IsSwitchingState());
}

// Half of what is shipped with them is missing.
TEST_F(PartnersStart, WithBrokenOnesASignInFailsAndCanBeTriedAgain) {
    const std::string file = "PluginManager/AndroidParams/androidLocalParameters.xml";
    std::string whole = *ReadText(*folders.FindContent(file));
    // The first half of the text is laid over the file, so the XML breaks off in the middle.
    AddContent(file, whole.substr(0, whole.size() / 2));
    Expect("androidLocalParameters.xml");
    PM::Surroundings::Permit();
    Begin();
    player.WaitFor("UIStartScreen");
    player.Press("Play");
    player.WaitFor("UIGameplayButtonsHUD");
    OpenProfile(player);
    // The second round can press the button only if the first failure has left it usable.
    for (int i = 0; i < 2; ++i) {
        player.Press("SignIn");
        player.Wait(0.5);
    }
}

} // namespace Lotmark
