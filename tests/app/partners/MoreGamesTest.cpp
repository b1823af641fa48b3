/*
 * Tests the window that lists other games: how it is opened, how a game is installed and started
 * from it, and how it is left. Some tests let a local server stand behind the pictures, silent or
 * without answers, to see that the player gets out all the same. Nearly every path ends in
 * ExpectToBeBack, which shows that the game takes input again, and the two with failing pictures
 * then open a video to show that adverts still work. The last test checks that the plain game has
 * no such button.
 */
#include "engine/device/OutsideScreen.h"
#include "engine/scene/Scene.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/plugins/adverts/IVideos.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/crosspromo/AppIcon.h"
#include "pluginmanager/partners/PromotedGame.h"
#include "pluginmanager/partners/SimulatedApps.h"
#include "pluginmanager/partners/SimulatedMediation.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/services/PMAdTracker.h"

#include "tests/support/TestServer.h"
#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// The window that lists the other games, opened from the start screen.
class MoreGames : public DeviceTest {
protected:
    MoreGames() { PM::Surroundings::Permit(); }

    // Returns as soon as the window is up, when its pictures may still be on the way. OpenWithAll
    // goes on to wait until every game is shown.
    void Open() {
        player.WaitFor("UIStartScreen");
        player.WaitUntil("the button", [] { return bool(scenes.FindObject("MoreGames")); });
        player.GoTo("Play");
        player.Press("MoreGames");
        player.WaitUntil("the window", [] { return OutsideScreen::IsAnyOpen(); });
    }
    void OpenWithAll() {
        Open();
        std::size_t all = partners::PromotedGame::All().size();
        player.WaitUntil("all games", [&] { return Shown().size() == all; });
    }
    void ExpectToBeBack() {
        // A second for anything late to open or block the game. The trip to the settings then
        // proves that input arrives, which the two flags alone would not.
        player.Wait(1);
        EXPECT_FALSE(OutsideScreen::IsAnyOpen());
        EXPECT_FALSE(Core::Activity()->IsEntered()) << "the game is blocked and mute";
        player.Press("Settings");
        player.WaitFor("UIGameplaySettings");
        player.Back();
        player.WaitFor("UIStartScreen");
    }
    // Returns with the video still open, so it fits only at the end of a test.
    void ExpectAVideo() {
        partners::SimulatedMediation::Get().chance = 1;
        Core::Adverts()->Videos().Show("videoForCrate");
        player.WaitUntil("a video", [] { return OutsideScreen::IsAnyOpen(); });
    }
    // Icons exist in the scene before they are ready or after they are hidden; only those with an
    // active frame count as shown.
    static std::vector<Handle<PM::AppIcon>> Shown() {
        std::vector<Handle<PM::AppIcon>> shown = scenes.FindAll<PM::AppIcon>();
        std::erase_if(shown, [](const auto& icon) { return !icon->appFrame->IsActive(); });
        return shown;
    }
    // As if the pictures came from this server.
    void TakePicturesFrom(const TestServer& server) {
        std::string list;
        // The path of each picture is a slash and the game's id, such as /town.fiddlefox, and the
        // tests set the server's replies by that path. The list has to be in place before Begin.
        for (const char* game : {"town.fiddlefox", "town.lanterntide"}) {
            std::string picture = server.Address(std::string("/") + game);
            list += std::string(game) + "," + picture + "," + picture + ",1,5,Name,,4.5,\n";
        }
        AddContent("Partners/Server/icons.csv", list);
    }
};

INSTANTIATE_TEST_SUITE_P(, MoreGames, EveryDevice(), DeviceName);

} // namespace

TEST_P(MoreGames, OneIsReachedInstalledAndStarted) {
    std::vector<std::string> pressed;
    Subscription counting =
        PM::PMAdTracker::SelectMGAppEvent.Add([&](const std::string& game) { pressed.push_back(game); });
    // A reference to the list of the simulated apps, so its size grows with each page or game that
    // is opened.
    std::vector<std::string>& opened = partners::SimulatedApps::Get().opened;
    Begin();
    OpenWithAll();
    if (GetParam() == InputDevice::Keyboard) player.Picture("moreGames");
    std::vector<std::string> titles;
    for (const Handle<PM::AppIcon>& game : Shown()) titles.push_back(game->Title());
    // Every game must be reachable, and merely moving to one may not count as a press.
    for (const std::string& title : titles) player.GoTo(title);
    EXPECT_TRUE(pressed.empty());

    // Takes the fourth game, so the list must hold at least four.
    player.Press(titles[3]);
    player.WaitUntil("its store page", [&] { return opened.size() == 1; });
    player.Wait(0.2);
    player.Press("Buttons/Install");
    player.Press("Buttons/Back");
    player.Wait(0.3);
    // Stops the test here if the count is wrong, since the next line reads the first entry.
    ASSERT_EQ(pressed.size(), 1u);
    EXPECT_TRUE(pressed[0].starts_with(titles[3])) << pressed[0];
    EXPECT_TRUE(player.Sees("partners.installed"));
    // The same press now starts the game instead of its store page: the second address opened has
    // no "market:" in it.
    player.Press(titles[3]);
    player.WaitUntil("the game itself", [&] { return opened.size() == 2; });
    EXPECT_EQ(opened.back().find("market:"), std::string::npos);
    player.Wait(0.2);
    player.Back();
    player.Wait(0.3);
    EXPECT_TRUE(OutsideScreen::IsAnyOpen()) << "the window stays";
    // Mouse and finger leave by the button, the others by Back, so both ways out are tried.
    if (GetParam() == InputDevice::Mouse || GetParam() == InputDevice::Finger)
        player.Press("Close");
    else
        player.Back();
    ExpectToBeBack();
}

TEST_P(MoreGames, TheWaitForPicturesCanBeEnded) {
    TestServer server;
    TestReply late;
    // Far longer than the 0.3 seconds the test waits, so the pictures are still missing when the
    // player goes back.
    late.delay = 60;
    server.On("/town.fiddlefox", late);
    server.On("/town.lanterntide", late);
    TakePicturesFrom(server);
    Begin();
    Open();
    player.Wait(0.3);
    if (GetParam() == InputDevice::Keyboard) player.Picture("moreGamesWait");
    player.Back(); // the server is silent
    ExpectToBeBack();
    ExpectAVideo();
}

TEST_P(MoreGames, WhenNoPictureCanBeHadTheReasonIsTold) {
    TestServer server; // knows none
    player.KeepToWallClock();
    TakePicturesFrom(server);
    Begin();
    Open();
    player.WaitUntil("the reason", [&] { return player.Sees("partners.noMoreGames"); });
    // The window has closed by itself by now; the reason is told by a dialog of the game, which
    // Button0 closes.
    EXPECT_FALSE(OutsideScreen::IsAnyOpen());
    player.Press("Button0");
    ExpectToBeBack();
    ExpectAVideo();
}

TEST_P(MoreGames, OneThatIsInstalledMayLeaveTheList) {
    Begin();
    player.WaitFor("UIStartScreen");
    player.WaitUntil("the partners", [] { return PM::PluginManager::IsPluginManagerReady(); });
    // The setting is changed after the partners are ready and before the window opens, so the list
    // is built with it. Its value is the text "false", not a boolean.
    PM::ValueMap changes;
    changes.Set("PM_MG_SHOW_INSTALLED_APPS", Value::Of(std::string("false")));
    PM::PlatformPluginManager::Instance()->mainParameters->UpdateConfiguration(changes);
    OpenWithAll();
    // Both titles are noted before the installation, because the list is one shorter afterwards.
    std::string first = Shown()[0]->Title(), last = Shown().back()->Title();
    player.Press(first);
    player.Wait(0.2);
    player.Press("Buttons/Install");
    player.Press("Buttons/Back");
    player.Wait(0.3);
    EXPECT_EQ(Shown().size(), partners::PromotedGame::All().size() - 1);
    EXPECT_FALSE(player.Sees(first));
    // The last game must still be reachable after the first has left the list.
    player.GoTo(last);
}

TEST_F(PlayerTest, MoreGamesAreNowhereInThePlainGame) {
    Begin();
    player.WaitFor("UIStartScreen");
    // Permit was not called here, and the second of waiting would let a late button appear.
    player.Wait(1);
    EXPECT_FALSE(scenes.FindObject("MoreGames"));
}

} // namespace Lotmark
