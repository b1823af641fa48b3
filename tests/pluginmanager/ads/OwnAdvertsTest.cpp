/*
 * Tests the link popup, the page of games and the playables, whose adapters work without a
 * simulated network. BeginWith ships a list with one partner and waits until it has started; the
 * test then asks for adverts through PluginManager. What counts is that the game is told of an end
 * in every outcome, and which addresses were really opened.
 */
#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/Dialogs.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/ads/IOSPMWKTagsProvider.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "tests/pluginmanager/support/AdvertsTest.h"

namespace PM {
namespace {

using namespace engine;

// Partners that need no network's library.
class OwnAdvertsTest : public AdvertsTest {
protected:
    void BeginWith(const std::string& record) {
        // The list must be in place before Begin. The tag is taken from the first two characters
        // of the record, so it has to be two letters long.
        AddContent("PluginManager/common/pm_android_providers_data.csv", "PROVIDERS 1\n" + record + "\n");
        Begin();
        std::string tag = record.substr(0, 2);
        // The result does not matter: for an on_demand partner the question itself is the request
        // to start it.
        Platform().providers->ContainsKey(tag);
        RunUntil([&] { return Platform().providers->Started().Contains(tag); });
    }
    static std::vector<std::string>& Opened() {
        return dynamic_cast<DesktopApps&>(Device::Get<Apps>()).opened;
    }
};

TEST_F(OwnAdvertsTest, HoweverTheLinkPopupClosesTheNextAdvertShows) {
    AddContent(
        "Partners/Server/main.xml",
        "<config><AD_SEQUENCE>LP</AD_SEQUENCE><LINK_POPUP_TITLE>Title</LINK_POPUP_TITLE>"
        "<LINK_POPUP_TEXT>Text</LINK_POPUP_TEXT><LINK_POPUP_URL>https://a.b</LINK_POPUP_URL></config>");
    BeginWith("LP,LinkPopup,AndroidLinkPopupProvider,on_demand,mix,0,0,0,0,0,0,0,0");
    // Only button 1 opens the page. It stands last, so the list of opened addresses is still empty
    // for -1 and 0.
    for (int button : {-1, 0, 1}) {
        SCOPED_TRACE(button);
        ScriptedDialogs::Get().buttons = {button};
        PluginManager::ShowAdIfPossible();
        RunSeconds(2); // with the way back from the page
        EXPECT_EQ(Told(), "will end");
        EXPECT_EQ(Opened().size(), button == 1 ? 1u : 0u);
    }
    // An address with another scheme is refused with a message, but the advert must still end, and
    // the list keeps only the address from the loop.
    Configure({{"LINK_POPUP_URL", "file:///etc/passwd"}});
    Expect("This address is not opened: file:///etc/passwd");
    ScriptedDialogs::Get().buttons = {1};
    PluginManager::ShowAdIfPossible();
    RunSeconds(1);
    EXPECT_EQ(Told(), "will end");
    EXPECT_EQ(Opened(), std::vector<std::string>{"https://a.b"});
}

TEST_F(OwnAdvertsTest, ThePageOfGamesIsOverSoonAfterTheReturnAlsoInAPause) {
    const std::string file = "PluginManager/AndroidParams/androidLocalParameters.xml";
    const std::string key = "<key>Everbadge_url</key><string>";
    std::string parameters = *ReadText(*folders.FindContent(file));
    // Puts the address right behind the opening string tag of this key. The key and the tag must
    // stand in the file exactly as written here, with nothing between them.
    AddContent(file, parameters.insert(parameters.find(key) + key.size(), "https://a.b/"));
    BeginWith("EB,Everbadge,AndroidEverbadgeProvider,on_demand,mix,1,EB_Id,0,0,0,0,0,0,0");
    Configure({{"MORE_GAMES_SEQUENCE", "EB"}});
    // Game time stands still from here on, so an end that waited for it would never come.
    Clock::SetTimeScale(0);
    for (int i = 0; i < 2; ++i) {
        PluginManager::ShowMoreGames();
        RunSeconds(2);
        EXPECT_EQ(Told(), "will end");
    }
    EXPECT_EQ(Opened().front(), "https://a.b/drive?source=Drive");
}

TEST_F(OwnAdvertsTest, APlayableShowsOnlyWhereSomethingAnswers) {
    BeginWith("MZ,Playables,IOSPMWKTagsProvider,on_demand,mix,0,0,0,0,0,0,0,0");
    Configure({{"AD_SEQUENCE", "MZ"}, {"VIDEO_VARIANT_default", "MZ"}});
    auto playables = As<IOSPMWKTagsProvider>((*Platform().providers)["MZ"]);
    playables->CacheVideo("");
    EXPECT_TRUE(PluginManager::IsAnyVideoAdAvailable("crate"));
    // Nothing displays the playable yet, so both requests must be answered within two frames
    // instead of leaving the game waiting.
    PluginManager::ShowAdIfPossible();
    PluginManager::ShowVideoForCoin("crate", "garage");
    RunFrames(2);
    EXPECT_EQ(Told(), "will fail no-video");
    int rewards = 0;
    Subscription watching =
        PluginManager::VideoWatchedWithSuccessEvent.Add([&](int reward) { rewards += reward; });
    // The test itself reports the display as successful. The rewards are summed, so a second
    // payment would give 2, and the video is used up afterwards.
    scenes.FindObject("PMWKTagsManager")->Get<PMWKTagsManager>()->TagDisplayDidSucceed("video");
    EXPECT_EQ(rewards, 1);
    EXPECT_FALSE(playables->IsVideoAvailable());

    Expect("There is no file for the advert ../preferences");
    for (const char* name : {"default_wk_video_tag", "../preferences"})
        playables->Start(playables->GetNewTagFile("content:Partners/people.json", name));
    // Once the good name has its tag, the empty one below is a refusal and not merely a file that
    // is still being read.
    WaitUntil([&] { return !playables->GetTag("default_wk_video_tag").empty(); });
    EXPECT_EQ(playables->GetTag("../preferences"), "");
}

} // namespace
} // namespace PM
