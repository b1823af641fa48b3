/*
 * Opens one scene with the editor flag set and presses its buttons, once with the keyboard and
 * once with the gamepad, to see that each brings up its thing and that Back takes it away. The
 * fixture's constructor brings up the core, the page and the plug-in manager in that order, so a
 * test begins with a page that can be used. The tests judge from outside: by objects found by
 * name, by open outside screens and by the events that the plug-in manager raises.
 */
#include "engine/device/OutsideScreen.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"

#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// The designers' page with a button for each place that promotes games.
class PartnersPage : public DeviceTest {
protected:
    // The permission and the editor flag come before StartCore, so that the start already finds
    // them set. A loaded page is not taken as proof that the plug-in manager is ready, hence the
    // second wait.
    PartnersPage() {
        PM::Surroundings::Permit();
        PM::Surroundings::isInEditor = true;
        StartCore();
        Answer<Handle<Scene>> page = scenes.Load("Scenes/Partners");
        player.WaitUntil("the page", [&] { return page.IsDone(); });
        player.WaitUntil("the partners", [] { return PM::PluginManager::IsPluginManagerReady(); });
    }
    // The flag is static and outlives the fixture, so it is put back for the tests that follow in
    // the same process.
    ~PartnersPage() override { PM::Surroundings::isInEditor = false; }

    // Asks isShown both before the thing has come and after it has gone, so the condition must
    // cope with a missing object.
    void ShowAndGoBack(const std::string& button, const std::function<bool()>& isShown) {
        SCOPED_TRACE(button);
        player.Press(button);
        player.WaitUntil(button, isShown);
        player.Wait(1);
        // One device is enough for the picture; the gamepad's run would use the same name again.
        if (GetParam() == InputDevice::Keyboard) player.Picture("page" + button);
        player.Back();
        player.Wait(0.5);
        EXPECT_FALSE(isShown());
    }
};

INSTANTIATE_TEST_SUITE_P(, PartnersPage, testing::Values(InputDevice::Keyboard, InputDevice::Gamepad),
                         DeviceName);

// An icon that exists but is still growing does not count: a scale of 0.5 gives false, 0.95 gives
// true. A null handle gives false before its transform is touched.
bool IsFullSize(const Handle<SceneObject>& icon) {
    return icon && icon->Transform().LocalScale().x > 0.9f;
}

} // namespace

TEST_P(PartnersPage, EachButtonShowsItsThingAndAWayLeadsBack) {
    ShowAndGoBack("Strip", [] { return bool(scenes.FindObject("AdvertStrip")); });
    ShowAndGoBack("Icons", [] { return IsFullSize(scenes.FindObject("InteractiveIcon")); });
    // The second round with the icons goes back while the icon's own picture is selected, and the
    // page's button must be within reach again afterwards.
    player.Press("Icons");
    player.WaitUntil("an icon", [] { return IsFullSize(scenes.FindObject("InteractiveIcon")); });
    player.GoTo("InteractiveIcon/Picture");
    player.Back();
    player.GoTo("Icons");
    ShowAndGoBack("MoreGames", [] { return OutsideScreen::IsAnyOpen(); });
    ShowAndGoBack("Poster", [] {
        Handle<SceneObject> poster = scenes.FindObject("SceneIcon");
        return poster && IsFullSize(poster->Child("Icon"));
    });
    ShowAndGoBack("Toolkit", [] { return bool(scenes.FindObject("Sampler")); });
    ShowAndGoBack("Advert", [] { return OutsideScreen::IsAnyOpen(); });
}

TEST_P(PartnersPage, OneThingAtATimeIsShown) {
    auto isStripThere = [] { return bool(scenes.FindObject("AdvertStrip")); };
    auto isIconThere = [] { return IsFullSize(scenes.FindObject("InteractiveIcon")); };
    auto isPosterThere = [] { return IsFullSize(scenes.FindObject("SceneIcon")->Child("Icon")); };
    player.Press("Strip");
    player.WaitUntil("the strip", isStripThere);
    player.Press("Icons");
    player.WaitUntil("an icon", isIconThere);
    // There is no further wait here: by the time the icon has its full size, the strip must be
    // gone.
    EXPECT_FALSE(isStripThere());
    player.GoTo("Toolkit"); // it lies free
    player.Press("Poster");
    player.WaitUntil("the poster", isPosterThere);
    player.Back();
    player.Wait(1);
    // Closing the poster must not bring back what it had replaced.
    EXPECT_FALSE(isIconThere() || isStripThere());
    player.GoTo("Icons");
}

TEST_P(PartnersPage, ItsQuestionsAreAnsweredOnce) {
    // Each answer is added with a blank after it, so the text shows order and number: an alert
    // told twice would give "Yes Yes ". It is declared before the subscriptions that refer to it,
    // and so is destroyed after them.
    std::string told;
    Subscription clicking = PM::PluginManager::PopupButtonClickEvent.Add(
        [&](const std::string& button) { told += button + " "; });
    Subscription typing = PM::PluginManager::PromptWithOneFieldFinishedEvent.Add(
        [&](const std::string& text) { told += text + " "; });
    Subscription cancelling = PM::PluginManager::PromptCancelledEvent.Add([&] { told += "cancelled "; });
    for (auto [question, answer] :
         {std::pair("Alert", "Submit"), {"Prompt", "Submit"}, {"Prompt", "Cancel"}}) {
        player.Press(question);
        player.Wait(0.3);
        player.Tap(answer);
        player.Wait(0.3);
    }
    EXPECT_EQ(told, "Yes Text cancelled ");
    player.GoTo("Strip");
}

} // namespace Lotmark
