/*
 * Checks the advert strip of the start screen: that a press leads out and back, that it covers
 * nothing, and that it keeps the selection when it is replaced. The strip comes and goes with the
 * screen and is exchanged at its turns, so the tests look it up by name again instead of trusting
 * an old handle. Two tests choose the order of strips with their own adverts.xml, laid down before
 * Begin.
 */
#include "engine/device/OutsideScreen.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "engine/ui/EventDispatcher.h"
#include "engine/ui/RectTransform.h"
#include "framework/core/services/ILocalizationService.h"
#include "pluginmanager/common/Surroundings.h"

#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// The advert strip on the start screen, pressed with each device.
class StartScreenStrip : public DeviceTest {};

INSTANTIATE_TEST_SUITE_P(, StartScreenStrip, EveryDevice(), DeviceName);

} // namespace

TEST_P(StartScreenStrip, APressLeadsToTheStoreAndBack) {
    PM::Surroundings::Permit();
    Begin();
    player.WaitFor("UIStartScreen");
    player.WaitUntil("the strip", [] { return bool(scenes.FindObject("AdvertStrip")); });
    if (GetParam() == InputDevice::Keyboard) player.Picture("strip");
    // Puts the selection on another button first, so that the strip has to be reached from there.
    player.GoTo("Play");
    player.Press("AdvertStrip");
    player.WaitUntil("the store", [] { return OutsideScreen::IsAnyOpen(); });
    player.Press("Buttons/Back");
    player.WaitUntil("the game", [] { return !OutsideScreen::IsAnyOpen(); });
    player.Press("Settings");
    player.WaitFor("UIGameplaySettings");
    player.Wait(1);
    EXPECT_FALSE(scenes.FindObject("AdvertStrip")) << "it belongs to the start screen";
    player.Back();
    player.WaitFor("UIStartScreen");
    // Coming back must bring a strip again, not just the screen.
    player.WaitUntil("the strip again", [] { return bool(scenes.FindObject("AdvertStrip")); });
}

// The studio's own strip is the highest.
TEST_F(PlayerTest, NothingOfTheStartScreenLiesUnderAStrip) {
    PM::Surroundings::Permit();
    AddContent(
        "Partners/Server/adverts.xml",
        "<config><BANNER_SEQUENCE>CP</BANNER_SEQUENCE><PM_CP_START_ON>FALSE</PM_CP_START_ON></config>");
    Begin();
    player.Use(InputDevice::Mouse);
    player.WaitFor("UIStartScreen");
    player.WaitUntil("the strip", [] { return bool(scenes.FindObject("AdvertStrip")); });
    // The button is there before it is active, so its state is awaited, not its existence.
    player.WaitUntil("more games", [] { return scenes.FindObject("MoreGames")->IsActive(); });
    // Each language is paired with one size, which covers upright, nearly square and very wide
    // screens and a script that runs from right to left in five rounds.
    for (auto [language, width, height] : {std::tuple("German", 720, 1280),
                                           {"Russian", 1024, 768},
                                           {"English", 1280, 1024},
                                           {"Arabic", 1280, 720},
                                           {"French", 2560, 1080}}) {
        SCOPED_TRACE(language);
        Core::Localization()->SetActiveLanguage(language);
        Screen::SetResolution(width, height, false);
        // Language and size both move the layout, so it is given time to settle before areas are
        // compared.
        player.Wait(0.5);
        player.Picture("partners/strip" + std::to_string(width) + "x" + std::to_string(height));
        // Looked up in each round, as the strip may have been exchanged since the last.
        Handle<RectTransform> strip = scenes.FindObject("AdvertStrip")->Get<RectTransform>();
        for (const char* name : {"MoreGames", "Quit", "Driven", "Version"}) {
            Handle<RectTransform> other = scenes.FindObject(name)->Get<RectTransform>();
            // The other's area is first expressed in the strip's own coordinates; two rectangles
            // can be compared only within one system.
            EXPECT_FALSE(strip->Area().Overlaps(other->AreaIn(*strip))) << name;
        }
        // Lying clear is not enough: each of these must also be within the player's reach.
        for (const char* name : {"Play", "Settings", "Quit", "MoreGames", "AdvertStrip"}) player.GoTo(name);
    }
}

// Each turn brings a new strip.
TEST_F(PlayerTest, WhoHasSelectedTheStripKeepsItThroughItsTurns) {
    PM::Surroundings::Permit();
    AddContent("Partners/Server/adverts.xml",
               "<config><BANNER_SEQUENCE>SS;MM</BANNER_SEQUENCE><PM_BANNER_SEQUENCE_DELAY>5</"
               "PM_BANNER_SEQUENCE_DELAY>"
               "<PM_CP_START_ON>FALSE</PM_CP_START_ON></config>");
    Begin();
    player.WaitFor("UIStartScreen");
    player.WaitUntil("the strip", [] { return bool(scenes.FindObject("AdvertStrip")); });
    // Kept only for comparison with the strip that follows.
    Handle<SceneObject> first = scenes.FindObject("AdvertStrip");
    player.GoTo("AdvertStrip");
    // Longer than the delay of 5 set above, so at least one turn falls within the wait.
    player.Wait(8);
    Handle<SceneObject> next = scenes.FindObject("AdvertStrip");
    // Makes sure that a turn has taken place; with the same strip still there, the check of the
    // selection would prove nothing.
    EXPECT_TRUE(next && next != first);
    EXPECT_EQ(EventDispatcher::Current()->Selected(), next);
}

} // namespace Lotmark
