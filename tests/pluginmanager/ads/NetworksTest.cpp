/*
 * Runs the real adapters of four networks against simulated ones and checks what they tell the
 * game. A test sets how the simulated network behaves, starts the adapter with Start, calls it
 * directly or through PluginManager, and lets time run. It then compares the events of the adapter
 * with the list of calls that the network has received. Many of the waits lie just below or above
 * a time limit of an adapter, so the numbers belong together.
 */
#include "engine/base/Text.h"
#include "pluginmanager/ads/AndroidAdbuddizProvider.h"
#include "pluginmanager/ads/AndroidLeadboltProvider.h"
#include "pluginmanager/ads/AndroidMdotMProvider.h"
#include "pluginmanager/ads/IronSourceProvider.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/partners/SimulatedAdBuddiz.h"
#include "pluginmanager/partners/SimulatedLeadbolt.h"
#include "pluginmanager/partners/SimulatedMdotM.h"
#include "pluginmanager/partners/SimulatedMediation.h"
#include "pluginmanager/platform/ProviderStart.h"
#include "tests/pluginmanager/support/AdvertsTest.h"

namespace PM {
namespace {

using namespace engine;

using enum partners::SimulatedNetwork::Outcome;

// The adapters on the simulated networks, whose adverts end by themselves.
class NetworksTest : public AdvertsTest {
protected:
    // A chance of 1 and no loading time take luck and waiting out of the tests; those that need a
    // slow or failing network change the fields afterwards.
    NetworksTest() {
        Begin();
        for (partners::SimulatedNetwork* network : std::initializer_list<partners::SimulatedNetwork*>{
                 &mediation, &leadbolt, &mdotM, &partners::SimulatedAdBuddiz::Get()}) {
            network->chance = 1;
            network->loadSeconds = 0;
            network->outcome = Seen;
        }
    }
    // Makes a record by hand instead of reading it from a list. The class name goes in without its
    // first three characters, so "PM.IronSourceProvider" becomes "IronSourceProvider". The adapter
    // must have started within the 0.1 seconds, because the result of Find is dereferenced without
    // a check.
    template <class T>
    Handle<T> Start(const std::string& tag, const std::string& key) {
        PMProvider record;
        record.tag = record.providerName = tag;
        record.className = std::string(ClassOf<T>().Name()).substr(3); // without "PM."
        record.keys = {key};
        Platform().providerStart->InitProvider(tag, record);
        RunSeconds(0.1);
        return As<T>(*Platform().providers->Started().Find(tag));
    }
    static void AskFor(const std::string& tag) {
        // Without this the pause between adverts could hold back a request that follows closely on
        // another.
        PluginManager::ResetAdsDelay();
        PluginManager::ShowAdWithVariant(tag);
    }
    // How its videos have ended since the last call.
    void Follow(IVideoAds& videos) {
        // Each handler appends a word, so a video that ends twice reads as "paid paid " and fails
        // the comparison. The subscriptions are stored so that they last as long as the fixture.
        kept.push_back(videos.VideoWatchedWithSuccessEvent.Add([this](int) { ended += "paid "; }));
        kept.push_back(videos.VideoWatchingCancelledEvent.Add([this] { ended += "left "; }));
        kept.push_back(videos.FailWhileWatchingVideoEvent.Add([this] { ended += "failed "; }));
    }
    // Runs long enough for the slowest reward in these tests, 1.3 seconds, and empties the text,
    // so that each call reports only what is new.
    std::string Ended() {
        RunSeconds(2.5);
        return std::exchange(ended, "");
    }
    // Compares the whole text of a call, so one with further arguments is not counted.
    static int Count(const partners::SimulatedPartner& partner, const std::string& call) {
        return static_cast<int>(std::ranges::count(partner.calls, call));
    }

    partners::SimulatedMediation& mediation = partners::SimulatedMediation::Get();
    partners::SimulatedLeadbolt& leadbolt = partners::SimulatedLeadbolt::Get();
    partners::SimulatedMdotM& mdotM = partners::SimulatedMdotM::Get();
    std::string ended;
    std::vector<Subscription> kept;
};

TEST_F(NetworksTest, TheMediationKnowsTheConsentBeforeItStarts) {
    auto provider = Start<IronSourceProvider>("SS", "IS_AppKey");
    std::string told = Join(mediation.calls, "\n");
    // If the start is missing, find gives npos and the part before it is the whole text; the
    // comparison of sizes then fails.
    std::string before = told.substr(0, told.find("Start drive-mediation"));
    EXPECT_LT(before.size(), told.size());
    for (const char* call : {"2dot129dot1", "SetConsent false", "SetMetaData do_not_sell true"})
        EXPECT_TRUE(Contains(before, call)) << call;
    // The flag is the opposite of the consent: without consent do_not_sell is true, with it false.
    provider->ChangeConsent(true);
    EXPECT_EQ(mediation.calls.back(), "SetMetaData do_not_sell false");
}

TEST_F(NetworksTest, ARewardMayComeASecondAfterItsVideo) {
    auto provider = Start<IronSourceProvider>("SS", "IS_AppKey");
    Follow(*provider);
    // The adapter waits for a late reward for a time between 0.8 and 1.3 seconds: at 0.8 the video
    // is still paid, at 1.3 it counts as left. A reward that comes after that must add no second
    // word.
    struct {
        partners::SimulatedNetwork::Outcome outcome;
        double rewardSeconds;
        const char* ended;
    } cases[] = {{Seen, -1, "paid "},
                 {Seen, 0.8, "paid "},
                 {Seen, 1.3, "left "},
                 {Left, 0, "left "},
                 {Failed, 0, "failed "}};
    for (const auto& [outcome, rewardSeconds, expected] : cases) {
        mediation.outcome = outcome;
        mediation.rewardSeconds = rewardSeconds;
        provider->ShowVideoForCoin("default");
        EXPECT_EQ(Ended(), expected) << rewardSeconds;
    }
    mediation.cappedPlacements = {"garage"};
    provider->ShowVideoForCoin("default", "garage");
    // Read directly and not through Ended, which would let time run and so hide an event raised
    // during the call.
    EXPECT_EQ(ended, "") << "never inside the call";
    EXPECT_EQ(Ended(), "failed ");
}

TEST_F(NetworksTest, AnInterstitialIsPromisedOnlyWhenItShows) {
    auto provider = Start<IronSourceProvider>("SS", "IS_AppKey");
    mediation.cappedPlacements = {"garage"};
    // The first request finds nothing and begins a load; the second finds that load under way and
    // must not begin another, so the count stays at 1.
    EXPECT_FALSE(provider->ShowAd("A"));
    EXPECT_FALSE(provider->ShowAdWithLocation("town")) << "it is being loaded";
    EXPECT_EQ(Count(mediation, "LoadInterstitial"), 1);
    RunSeconds(0.1);
    provider->CacheInterstitial("A");
    EXPECT_EQ(Count(mediation, "LoadInterstitial"), 1) << "there is one";
    // A capped placement refuses, but does not use up the loaded advert, which the next line shows
    // elsewhere.
    EXPECT_FALSE(provider->ShowAdWithLocation("garage"));
    EXPECT_TRUE(provider->ShowAdWithLocation("town")) << "although another one is being loaded";
    EXPECT_TRUE(provider->IsAdShowed());
    RunSeconds(0.5);
    EXPECT_FALSE(provider->IsAdShowed());
}

TEST_F(NetworksTest, AVideoThatIsNotThereFailsOnce) {
    auto provider = Start<AndroidLeadboltProvider>("LB", "LB_ApiKey");
    Follow(*provider);
    provider->ShowVideoForCoin("default");
    EXPECT_EQ(Ended(), "failed ");
    // Asking for a video that was not cached must not load one either; that is left to CacheVideo,
    // which the loop below calls before each video.
    EXPECT_EQ(Count(leadbolt, "LoadModule video"), 0);
    // This adapter reports a video that was left as failed, where the mediation says "left ".
    for (auto [outcome, expected] : {std::pair(Seen, "paid "), std::pair(Left, "failed ")}) {
        leadbolt.outcome = outcome;
        provider->CacheVideo("default");
        RunSeconds(0.1);
        provider->ShowVideoForCoin("default");
        EXPECT_EQ(Ended(), expected);
    }
}

TEST_F(NetworksTest, AnAdvertWhoseEndNobodyTellsGivesTheGameBack) {
    Start<AndroidMdotMProvider>("MM", "MM_AppKey");
    Configure({{"AD_VARIANT_MINE", "MM"}, {"PM_BACKGROUND_AD_DELAY", "5"}, {"AD_SEQUENCE", "MM"}});
    // The second round shows that the first advert has really let go of the game.
    for (int i = 0; i < 2; ++i) {
        AskFor("MINE");
        RunSeconds(1);
        EXPECT_EQ(Told(), "will end");
        EXPECT_FALSE(PluginManager::IsAdVisible());
    }
    PluginManager::ResetAdsDelay();
    // Eight seconds away exceed the PM_BACKGROUND_AD_DELAY of 5, so an advert is due on the
    // return.
    Minimise(8);
    RunSeconds(2);
    EXPECT_EQ(Told(), "will end") << "he was away himself, and is greeted";
}

TEST_F(NetworksTest, AdvertsOfASilentNetworkEndAfterAWhile) {
    auto provider = Start<AndroidAdbuddizProvider>("AB", "appId");
    int ends = 0;
    Subscription end = provider->EndOfAdEvent.Add([&] { ++ends; });
    EXPECT_TRUE(provider->ShowAd("default")) << "or the next one would follow at once";
    RunSeconds(3);
    EXPECT_TRUE(provider->ShowMoreGames("default"));
    // This is 7.5 seconds after the first advert and 4.5 after the second. The wait must therefore
    // begin anew with the second; it runs out before 5.5 seconds, and both adverts share one end.
    RunSeconds(4.5);
    EXPECT_EQ(ends, 0) << "the second one is still there";
    RunSeconds(1);
    EXPECT_EQ(ends, 1);
    EXPECT_FALSE(provider->IsAdShowed());
}

TEST_F(NetworksTest, OneThatNeverAnswersHoldsUpNoOtherStripAndMayBeAskedAgain) {
    // Far longer than the test runs, so neither the strip nor the interstitial is ever answered.
    mediation.loadSeconds = 1000;
    Configure({{"BANNER_SEQUENCE", "SS;TWO"}});
    Handle<TestProvider> other = AddPartner("TWO");
    auto provider = Start<IronSourceProvider>("SS", "IS_AppKey");
    PluginManager::ShowBanner(BannerPosition::BottomCenter);
    RunSeconds(23);
    EXPECT_TRUE(other->IsBannerShowed());
    for (bool isAskedAgain : {false, true}) {
        std::ptrdiff_t asked = Count(mediation, "LoadInterstitial");
        provider->CacheInterstitial("default");
        EXPECT_EQ(Count(mediation, "LoadInterstitial") - asked, 1) << isAskedAgain;
        // Longer than the adapter waits for an answer. If it still held the first load to be under
        // way, the second round would count 0 new loads instead of 1.
        RunSeconds(21);
    }
}

TEST_F(NetworksTest, TheNextStripMayBeginAsTheLastOneEnds) {
    auto provider = Start<AndroidMdotMProvider>("MM", "MM_AppKey");
    provider->ShowBanner(BannerPosition::TopLeft);
    Subscription next = provider->BannerHideEvent.Add([&] {
        // The handler ends its own subscription first, so it runs once only. The new strip is then
        // asked for while HideBanner is still at work, and nothing that HideBanner does afterwards
        // may come after its CreateStrip.
        next.End();
        provider->ShowBanner(BannerPosition::BottomCenter);
    });
    provider->HideBanner();
    EXPECT_TRUE(mdotM.calls.back().starts_with("CreateStrip")) << mdotM.calls.back();
}

} // namespace
} // namespace PM
