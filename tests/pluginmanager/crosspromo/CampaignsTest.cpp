#include "engine/base/Format.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "engine/render/Screen.h"
#include "engine/scene/Scene.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/config/PublisherConfig.h"
#include "pluginmanager/crosspromo/CrossPromoInterstitials.h"
#include "pluginmanager/crosspromo/CrossPromoVideos.h"
#include "pluginmanager/crosspromo/PMCrossPromoIVProvider.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/crosspromo/PMCrossPromoPlayableDataCollection.h"
#include "pluginmanager/partners/SimulatedApps.h"
#include "pluginmanager/partners/VideoPlayer.h"
#include "pluginmanager/platform/ProviderStart.h"
#include "tests/pluginmanager/support/AdvertsTest.h"

namespace PM {
namespace {

using namespace engine;

using Kind = PromotionKind;

class CampaignsTest : public AdvertsTest {
protected:
    void Begin() {
        AddContent("a.png", "no picture");
        AdvertsTest::Begin();
    }
    void Read(const std::string& document) { Mechanism().ParseCrossPromoConfig(document, false); }
    // One campaign "DEFAULT" of these rows.
    void ReadRows(const std::string& rows) {
        Read(R"({"domain": "content:", "campaigns": [{"name": "DEFAULT", "applications": [)" + rows + "]}]}");
    }
    static PMCrossPromoMechanism& Mechanism() { return *PMCrossPromoMechanism::Instance(); }
    static PMCrossPromoCampaign* Campaign(const std::string& name = "DEFAULT") {
        return Mechanism().Campaign(name);
    }

    // The ids of all games that come up in many draws.
    static std::string Drawn(Kind kind, const std::string& last = "") {
        std::set<std::string> ids;
        for (int i = 0; i < 100; ++i) {
            if (SharedApplication app = Campaign()->GetNextApp(kind, last)) ids.insert(app->AppId());
        }
        return Join(Texts(ids.begin(), ids.end()), " ");
    }
};

// A game with one picture, and the elements from its type on.
std::string Row(const std::string& id, const std::string& rest) {
    return Format(R"(["{0}", [[100, [[0.5625, 1920, 1080, "a.png"]], 1]], {1}])", id, rest);
}

TEST_F(CampaignsTest, EachGameHasItsTurnByPriorityAndRest) {
    Begin();
    ReadRows(Row("late", R"(0, 1, "", 1)") + "," + Row("best", R"("x", "0", "2020-01-01 00:00:00", "-30")") +
             "," + Row("equal", R"(0, 0, "", "abc")") + "," + Row("hidden", R"("1", 0, "", 1)") + "," +
             Row("future", R"(0, 0, "2999-01-01 00:00:00", 1)") + R"(,["short", [], 0, 0, ""])");
    EXPECT_EQ(Drawn(Kind::Interstitial), "best equal");
    EXPECT_EQ(Drawn(Kind::Interstitial, "equal"), "best");
    SharedApplication best = Campaign()->GetNextApp(Kind::Interstitial, "equal");
    best->WasDisplayed();
    EXPECT_EQ(Drawn(Kind::Interstitial), "equal");
    RunSeconds(31);
    EXPECT_EQ(Drawn(Kind::Interstitial), "best equal");
    partners::SimulatedApps::Get().SetInstalled("best", true);
    partners::SimulatedApps::Get().SetInstalled("equal", true);
    EXPECT_EQ(Drawn(Kind::Interstitial), "late");
    EXPECT_EQ(Drawn(Kind::Banner), "");
}

TEST_F(CampaignsTest, ThePictureFitsTheScreen) {
    Begin();
    const std::string shapes =
        R"([0.5625, 1280, 720, "wide"], [0.75, 1024, 768, "old"], [1.3333, 768, 1024, "high"])";
    ReadRows(R"(["game", [[100, [)" + shapes +
             R"(], 1], [100, [[0.75, 1024, 768, "old"], [1.3333, 768, 1024, "high"]], 2],
                [100, [[0.1236, 1456, 180, "strip"]], 3],
                [100, [[0, 300, 108, "small"], [0, 9000, 540, "half"]], 4, 0, 0, 50, 2]], 0, 0, "", 1])");
    struct {
        int width, height;
        const char *link, *id;
    } cases[] = {{1920, 1080, "content:wide", "1"}, {1024, 768, "content:old", "1"},
                 {2560, 1080, "content:old", "2"},  {768, 1024, "content:high", "1"},
                 {1080, 2400, "content:high", "2"}, {1000, 1000, "content:old", "2"}};
    for (const auto& [width, height, link, id] : cases) {
        Screen::SetResolution(width, height, false);
        std::optional<Promotion> next = Campaign()->GetNext(Kind::Interstitial);
        ASSERT_TRUE(next) << width;
        EXPECT_EQ(next->creative.link, link) << width << " x " << height;
        EXPECT_EQ(next->creative.id, id) << width << " x " << height;
        EXPECT_EQ(Campaign()->GetNext(Kind::Banner)->creative.id, "3");
    }
    Screen::SetResolution(1920, 1080, false);
    EXPECT_EQ(Campaign()->GetNext(Kind::ScreenAd)->creative.link, "content:small") << "the other is too wide";
}

// The picture that was loaded ahead would be squeezed.
TEST_F(CampaignsTest, TheNextPictureFitsAWindowThatHasChangedItsShape) {
    Begin();
    Read(
        R"({"domain": "content:Partners/Games/town.fiddlefox/", "campaigns": [{"name": "DEFAULT", "applications": [
             ["town.fiddlefox", [[100, [[0.5625, 1280, 720, "16x9"], [0.75, 1024, 768, "4x3"]], 1]], 0, 0, "", 1]]}]})");
    CreativeCache& cache = *Mechanism().interstitials->cache;
    for (auto [height, picture] : {std::pair(1080, "16x9"), {1440, "4x3"}}) {
        Screen::SetResolution(1920, height, false);
        EXPECT_FALSE(cache.Find("DEFAULT"));
        cache.Cache("DEFAULT", "any");
        RunUntil([&] { return cache.Find("DEFAULT") != nullptr; });
        EXPECT_TRUE(cache.Find("DEFAULT")->promotion.creative.link.ends_with(picture));
    }
}

TEST_F(CampaignsTest, AFaultCostsAsLittleAsItCan) {
    Begin();
    ReadRows(Row("only", R"(0, 0, "", 1)"));
    Expect("parsing Cross Promo");
    Read("<html>");
    EXPECT_EQ(Drawn(Kind::Interstitial), "only");

    Expect("the creatives of second");
    Read(R"({"campaigns": [{"name": "DEFAULT", "applications": [)" + Row("first", R"(0, 0, "", 1)") +
         R"(, ["second", "text", 0, 0, "", 1], )" + Row("third", R"(0, 0, "", 1)") +
         R"(]}, {"name": "OTHER", "applications": [)" + Row("fourth", R"(0, 0, "", 1)") + "]}]}");
    EXPECT_EQ(Drawn(Kind::Interstitial), "first");
    EXPECT_EQ(Campaign("OTHER")->GetNextApp(Kind::Interstitial)->AppId(), "fourth");

    Read(R"({"campaigns": []})");
    Configure({{"AD_SEQUENCE", "AA"}});
    Told();
    PluginManager::ShowAdIfPossible();
    RunFrames(5);
    EXPECT_EQ(Told(), "will fail");
}

TEST_F(CampaignsTest, ADocumentChangesRestsButNoAddress) {
    AddContent("Partners/Server/campaigns.json",
               R"({"configOverride": {"DELAY_BETWEEN_ADS": "45", "PM_REWARD_URL": "https://x.example",
                   "IS_AppKey": "other", "PM_CROSS_PROMO_CONFIG": "new", "PM_VIDEO_DELAY": 3}})");
    for (const char* refused : {"PM_REWARD_URL", "IS_AppKey", "PM_CROSS_PROMO_CONFIG"})
        Expect("A campaign may not change " + std::string(refused));
    Begin();
    RunFrames(2);
    EXPECT_EQ(PublisherConfig::Instance().delayBetweenAds, 45);
    EXPECT_EQ(PluginManager::GetParameter("PM_VIDEO_DELAY"), "3");
    EXPECT_EQ(PluginManager::GetParameter("PM_REWARD_URL"), "");
    EXPECT_NE(PluginManager::GetParameter("IS_AppKey"), "other");
}

TEST_F(CampaignsTest, ANewAddressIsLoadedOnce) {
    Begin();
    AddContent("new.json", R"({"campaigns": [{"name": "NEW", "applications": []}]})");
    int documents = 0;
    Subscription read = Mechanism().CrossPromoInitSuccessEvent.Add([&] { ++documents; });
    Mechanism().RefreshConfig("content:new.json");
    Mechanism().RefreshConfig("content:new.json");
    EXPECT_FALSE(PMCrossPromoMechanism::IsAfterInitialization());
    RunUntil([] { return PMCrossPromoMechanism::IsAfterInitialization(); });
    RunFrames(2);
    EXPECT_TRUE(PMCrossPromoMechanism::IsAfterInitialization());
    EXPECT_EQ(documents, 1);
    EXPECT_TRUE(Campaign("NEW") && !Campaign());
    EXPECT_EQ(preferences.GetText("PM_CP_CONF"), "content:new.json");
}

// Shows nothing and says nothing by itself.
class QuietPlayer : public partners::VideoPlayer {
public:
    void LoadStream(std::string source, std::string duration, std::string exitTime, std::string loop,
                    std::string type) override {
        loaded = Join(Texts{source, duration, exitTime, loop, type}, " ");
    }
    void ShowVideo(std::string) override {}

    std::string loaded;
};

class PromotedVideosTest : public CampaignsTest {
protected:
    PromotedVideosTest() { Device::Use<partners::VideoPlayer>(player); }
    // One game with such videos.
    static std::string Document(const std::string& kind) {
        return R"({"campaigns": [{"name": "DEFAULT", "applications": [["town.fiddlefox", [], 0, 0, "", 1, "", "", null,
                  {")" +
               kind + "\": " + videos + "}]]}]}";
    }

    QuietPlayer player;

private:
    static inline const std::string videos =
        R"({"any": [{"chance": 100, "videoURL": "https://x.example/v", "videoDuration": 30,
                                        "videoExitTime": 5, "loop": "no"}]})";
};

TEST_F(PromotedVideosTest, OneInPlaceOfAnInterstitialGivesTheGameBack) {
    Begin();
    Read(Document("interstitialVideoAds"));
    Handle<PMCrossPromoIVProvider> provider = Create("Videos")->Add<PMCrossPromoIVProvider>();
    provider->Initialize(nullptr, {});
    Platform().providerStart->Join(provider, "AAV");
    Platform().providers->Add("AAV", provider);
    Configure({{"AD_SEQUENCE", "AAV"}});
    int touches = 0, announced = 0;
    Subscription disabling = PluginManager::DisableAllTouchesEvent.Add([&] { --touches; });
    Subscription enabling = PluginManager::EnableAllTouchesEvent.Add([&] { ++touches; });
    Subscription announcing = provider->FalseBackFromBackgroundEvent.Add([&] { ++announced; });
    Told();
    PluginManager::ShowAdIfPossible();
    EXPECT_EQ(Told(), "will fail") << "nothing is loaded";
    EXPECT_EQ(announced, 0);
    for (auto [outcome, told] : {std::pair("Success", "will end"),
                                 {"Fail", "will fail"},
                                 {"Close", "will end"},
                                 {"Canceled", "will end"},
                                 {"Clicked", "will end"}}) {
        provider->CacheInterstitial("any");
        PluginManager::ShowAdIfPossible();
        EXPECT_EQ(touches, -1) << outcome;
        Send("CrossPromoInterstitialVideoAdsManager", std::string("InterstitialVideo") + outcome);
        RunFrames(2);
        EXPECT_EQ(Told(), told) << outcome;
        EXPECT_EQ(touches, 0) << outcome;
    }
    EXPECT_EQ(announced, 5);
    EXPECT_EQ(player.loaded, "https://x.example/v 30 5 no interstitial");
}

TEST_F(PromotedVideosTest, ARewardedVideoPaysOnceAndTheOneOfTheStartNever) {
    Begin();
    Read(Document("videoAds"));
    auto provider = As<IVideoAds>((*Platform().providers)["AA"]);
    int paid = 0, failed = 0;
    Subscription paying = provider->VideoWatchedWithSuccessEvent.Add([&](int) { ++paid; });
    Subscription failing = provider->FailWhileWatchingVideoEvent.Add([&] { ++failed; });
    provider->ShowVideoForCoin("any");
    EXPECT_EQ(std::exchange(failed, 0), 1) << "nothing is loaded";
    for (const char* outcome : {"VideoSuccess", "VideoFail", "VideoClicked"}) {
        Mechanism().videos->Cache("DEFAULT", "any");
        provider->ShowVideoForCoin("any");
        Send("CrossPromoAdsManager", outcome);
        Send("CrossPromoAdsManager", "VideoClose");
        RunFrames(2);
    }
    EXPECT_EQ(paid, 2);
    EXPECT_EQ(failed, 1);
}

TEST_F(PromotedVideosTest, TheOneOfTheStartHoldsOtherAdvertsBackUntilItEnds) {
    AddContent(
        "Partners/Server/main.xml",
        "<config><PM_CP_START_IS_VIDEO>TRUE</PM_CP_START_IS_VIDEO>"
        "<PM_CROSS_PROMO_CONFIG>content:Partners/Server/campaigns.json</PM_CROSS_PROMO_CONFIG></config>");
    AddContent("Partners/Server/campaigns.json", Document("videoAds"));
    Begin();
    RunFrames(2);
    EXPECT_TRUE(PluginManager::IsAdVisible());
    Send("CrossPromoAdsManager", "VideoCanceled");
    RunFrames(2);
    EXPECT_FALSE(PluginManager::IsAdVisible());
}

} // namespace
} // namespace PM
