#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "engine/device/Preferences.h"
#include "engine/input/DeviceEvents.h"
#include "engine/render/PictureFile.h"
#include "engine/render/Screen.h"
#include "engine/ui/EventDispatcher.h"
#include "pluginmanager/crosspromo/InteractiveIconsProvider.h"
#include "pluginmanager/crosspromo/PMInteractiveIconController.h"
#include "pluginmanager/crosspromo/PMInteractiveIconsManager.h"
#include "pluginmanager/partners/SimulatedApps.h"
#include "pluginmanager/toolkit/PMNewResourceManager.h"
#include "tests/pluginmanager/support/AdvertsTest.h"
#include "tests/support/TestServer.h"

namespace PM {
namespace {

using namespace engine;

// Promoted games on a server, and places for their icons.
class IconsTest : public AdvertsTest {
protected:
    IconsTest() {
        Device::Use<Apps>(partners::SimulatedApps::Get());
        for (const char* game : {"A", "B", "C", "D"}) ServePicture(game, 4);
        ServeList("ABCD");
        AddContent("Partners/Server/main.xml",
                   "<config><ENABLE_INTERACTIVE_ICONS>TRUE</ENABLE_INTERACTIVE_ICONS>"
                   "<PM_II_LAUNCH_DELAY>0</PM_II_LAUNCH_DELAY><INTERACTIVE_ICONS_URL>" +
                       server.Address("/list") + "</INTERACTIVE_ICONS_URL></config>");
    }
    void ServePicture(const std::string& game, int width) {
        Bytes png = WritePng(*Make<Texture>(width, 4));
        server.On("/" + game, std::string(reinterpret_cast<const char*>(png.data()), png.size()));
    }
    void ServeList(const std::string& games, const std::string& version = "1") {
        std::string list;
        for (char game : games) {
            std::string picture = server.Address(std::string("/") + game);
            list += std::string(1, game) + "," + picture + "," + picture + "," + version + ",5,Name,,4,\n";
        }
        server.On("/list", list);
    }
    PMInteractiveIconsManager& Icons() { return *Platform().interactiveIcons; }
    void LoadList() { Icons().LoadRemoteIconsList(server.Address("/list")); }

    // The games that are seen, by the place of their icons.
    std::map<int, std::string> Shown() {
        std::map<int, std::string> shown;
        for (const auto& icon : scenes.FindAll<PMInteractiveIconController>())
            if (icon->Transform().LocalScale().x > 0 && icon->interactiveIcon)
                shown[icon->interactiveIcon->Id()] = icon->interactiveIcon->AppId();
        return shown;
    }
    void WaitForIcons(std::size_t count) {
        WaitUntil([&] { return Shown().size() == count; });
    }

    TestServer server;
};

TEST_F(IconsTest, EachPlaceShowsAnotherGameAfterAWhile) {
    Begin();
    for (int x : {100, 300, 500}) PluginManager::RegisterInteractiveIconPlace(x, 200);
    PluginManager::RegisterInteractiveIconPlace(100, 200); // is there
    WaitForIcons(3);
    std::map<int, std::string> before = Shown();
    EXPECT_TRUE(before.contains(2000100));
    Icons().SetRefreshTime(1);
    RunSeconds(1.5); // they have gone, and the next ones come
    Icons().SetRefreshTime(-1);
    WaitForIcons(3);
    RunSeconds(0.5);
    for (const auto& [place, game] : Shown()) EXPECT_NE(game, before[place]);
    EXPECT_EQ(Icons().Queue().AppIds().size(), 1u);

    PluginManager::UnregisterInteractiveIconPlace(100, 200, 0.2f);
    EXPECT_TRUE(Icons().IsIconPlaceRegistered(100, 200)) << "it still shrinks";
    RunSeconds(0.4);
    EXPECT_FALSE(Icons().IsIconPlaceRegistered(100, 200));
}

TEST_F(IconsTest, ARowFollowsTheScreenAndGoesAsAWhole) {
    Screen::SetResolution(1920, 1080, false);
    Begin();
    Handle<InteractiveIconsProvider> row = Create()->Add<InteractiveIconsProvider>();
    ASSERT_TRUE(row->ShowBanner(BannerPosition::BottomCenter));
    WaitForIcons(4);
    for (int x : {584, 772, 960, 1148, 1336}) EXPECT_TRUE(Icons().IsIconPlaceRegistered(x, 94)) << x;
    for (int step = 1; step <= 50; ++step) {
        Screen::SetResolution(1920 - step * 640 / 50, 1080 - step * 360 / 50, false);
        RunFrames(2);
    }
    EXPECT_TRUE(Icons().IsIconPlaceRegistered(389, 62));
    EXPECT_TRUE(row->HideBanner());
    RunFrames(2);
    EXPECT_TRUE(Shown().empty());
    EXPECT_FALSE(Icons().IsIconPlaceRegistered(389, 62));
    Configure({{"PM_INTERACTIVE_ICON_KILL", "true"}});
    EXPECT_FALSE(row->ShowBanner(BannerPosition::BottomCenter));
}

TEST_F(IconsTest, APosterInTheWorldLeadsToTheStoreOnceAndThenShowsAnother) {
    ServePicture("town.fiddlefox", 4);
    ServePicture("town.lanterntide", 4);
    std::string list;
    for (std::string game : {"town.fiddlefox", "town.lanterntide"})
        list += game + "," + server.Address("/" + game) + "," + server.Address("/" + game) + ",1,5,,\n";
    server.On("/list", list);
    Create("Events")->Add<EventDispatcher>();
    Handle<SceneObject> camera = Create("Camera");
    camera->SetTag("MainCamera");
    camera->Add<Camera>();
    camera->Transform().SetPosition({0, 2.1f, -6});
    Handle<SceneObject> poster = Load("PluginManager/InteractiveIcons/SceneIcon");
    Begin();
    PluginManager::RegisterSceneInteractiveIcon(1);
    WaitForIcons(1);
    RunSeconds(0.5);
    EXPECT_NEAR(poster->Child("Icon")->Transform().LocalScale().x, 1, 0.01);
    std::string first = Shown()[1];
    DeviceEvents::FingerDown(1, {960, 540});
    RunFrames(4);
    EXPECT_LT(poster->Child("Icon")->Transform().LocalScale().x, 1) << "it gives way";
    DeviceEvents::FingerUp(1, {960, 540});
    RunUntil([] { return OutsideScreen::IsAnyOpen(); });
    DeviceEvents::KeyDown(Key::Escape);
    RunUntil([] { return !OutsideScreen::IsAnyOpen(); });
    WaitUntil([&] { return Shown().contains(1) && Shown()[1] != first; });
    EXPECT_EQ(partners::SimulatedApps::Get().opened.size(), 1u);
}

TEST_F(IconsTest, ADamagedPictureLeavesItsPlaceToAnotherGame) {
    Begin();
    PMNewResourceManager::SetCacheOnlyOnDemand(false);
    PluginManager::RegisterInteractiveIconPlace(100, 200);
    WaitForIcons(1);
    std::string next = Icons().Queue().AppIds().front();
    Path file = ResourceIndex::FileOf("PMII_" + next);
    WaitUntil([&] { return Exists(file); });
    RunSeconds(0.2);
    ASSERT_TRUE(WriteText(file, "half a pic"));
    std::string before = Shown()[2000100];
    Icons().SetRefreshTime(0.2f);
    WaitUntil([&] { return Shown().contains(2000100) && Shown()[2000100] != before; });
    EXPECT_NE(Shown()[2000100], next);
}

TEST_F(IconsTest, NewPicturesAndListsComeAndABadListChangesNothing) {
    Begin();
    PluginManager::RegisterInteractiveIconPlace(100, 200);
    WaitForIcons(1);
    std::string game = Shown()[2000100];
    ASSERT_NE(game, "A");
    ServePicture(game, 8);
    ServeList("ABCD", "22");
    LoadList();
    WaitUntil([] { return preferences.GetInt("PMII_A_V") == 22; });
    EXPECT_EQ(preferences.GetInt("PMII_" + game + "_V"), 1) << "the old one is on screen";

    server.On("/list", TestReply("<html>Log in</html>"));
    std::size_t asked = server.Requests().size();
    LoadList();
    WaitUntil([&] { return server.Requests().size() > asked; });
    RunSeconds(0.5);
    EXPECT_EQ(Icons().Queue().AppIds().size(), 3u);

    // The next start, once the list is kept.
    WaitUntil([] {
        return Contains(ReadText(preferences.GetText("PM_INTERACTIVE_ICONS_FILE")).value_or(""), ",22,");
    });
    PluginManager::UnregisterAllInteractiveIcons(0);
    RunFrames(2);
    Handle<PMInteractiveIconsManager> next = Create()->Add<PMInteractiveIconsManager>();
    next->Initialize(nullptr);
    EXPECT_EQ(next->Queue().AppIds().size(), 4u);
    EXPECT_EQ(preferences.GetInt("PMII_" + game + "_V"), 22);
}

} // namespace
} // namespace PM
