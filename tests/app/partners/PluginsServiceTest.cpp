/*
 * Runs the whole game on top of the plug-in manager and checks the service that joins the two. The
 * tests work from both ends: they raise the manager's events and look at what the game's services
 * report, or call the services and wait for the outcome. The core is taken down at each change of
 * profile while the manager's static events live on, so anything an earlier core left subscribed
 * could still react. Files and server replies that a test replaces must be in place before the
 * game starts.
 */
#include "engine/base/Text.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/plugins/adverts/IVideos.h"
#include "framework/plugins/interfaces/IAds.h"
#include "framework/plugins/interfaces/ISocial.h"
#include "pluginmanager/ads/PMFreePointsEarning.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/IProvider.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/ProviderStart.h"
#include "tests/support/CoreTest.h"
#include "tests/support/TestServer.h"

namespace PM {
namespace {

using namespace engine;
using Nembrio::Advertisements::VideoPlaybackResult;
using Nembrio::Plugins::IVideo;

// The whole game, whose plug-ins are those of the plug-in manager.
class PluginsServiceTest : public Nembrio::CoreTest {
protected:
    // Only the permission is given here; the start is left to each test, as some must first lay
    // down files.
    PluginsServiceTest() { Surroundings::Permit(); }

    // For tests in which the plug-ins come up. Where they are expected to fail or to be late,
    // StartGame is called directly, since this wait would not end in time.
    void Begin() {
        StartGame();
        RunUntil([] { return Core::Plugins()->IsInitialized(); });
    }
    void ChangeProfile() {
        StopCore();
        Begin();
    }
    static IVideo& Videos() { return Core::Plugins()->Ads().Video(); }
};

TEST_F(PluginsServiceTest, AfterEachChangeOfProfileEverythingIsToldOnce) {
    Begin();
    // Three changes mean that four cores have been listening in turn. The counters are subscribed
    // to the last one, and a handler left over from an earlier core could push them above 1.
    for (int i = 0; i < 3; ++i) ChangeProfile();
    int returns = 0, watched = 0;
    Subscription returning = Core::Plugins()->System().BackFromBackground.Add([&] { ++returns; });
    Subscription watching = Videos().ShowingSuccess.Add([&](const std::string&) { ++watched; });
    PluginManager::TriggerBackFromBackground();
    // The video is begun first, so that the success raised next has a showing to which it belongs.
    Videos().Show("crate");
    PluginManager::VideoWatchedWithSuccessEvent.Raise(1);
    EXPECT_EQ(returns, 1);
    EXPECT_EQ(watched, 1);
}

TEST_F(PluginsServiceTest, TouchesThatAnEarlierProfileLostAreNotGivenBackToThisOne) {
    Begin();
    PluginManager::DisableAllTouchesEvent.Raise();
    EXPECT_TRUE(Core::Activity()->IsEntered());
    // The Disable belongs to the old profile and its Enable arrives in the new one, where nothing
    // was entered.
    ChangeProfile();
    PluginManager::EnableAllTouchesEvent.Raise();
    EXPECT_FALSE(Core::Activity()->IsEntered());
    // A complete pair after the stray Enable shows that the balance still works and that nothing
    // stays entered.
    PluginManager::DisableAllTouchesEvent.Raise();
    PluginManager::EnableAllTouchesEvent.Raise();
    RunSeconds(1);
    EXPECT_FALSE(Core::Activity()->IsEntered());
}

// Has a video, and plays it until the test tells its end.
class PatientNetwork : public IProvider, public IVideoAds {
    DESCRIBED(PatientNetwork)

public:
    void Initialize(Handle<SceneObject>, const Texts&) override {}
    // Together with IsVideoAvailable this makes the network ready whenever it is asked, so a Show
    // is not refused for want of a video.
    PMVideoAvailability Availability() const override { return PMVideoAvailability::Instant; }
    bool IsVideoAvailable() override { return true; }
    void CacheVideo(const std::string&) override {}
    // Does nothing on purpose: the showing stays open until the test raises the network's success
    // event itself.
    void ShowVideoForCoin(const std::string&) override {}
};

DESCRIBE(PatientNetwork) {
    c.Base<IProvider>();
}

TEST_F(PluginsServiceTest, AVideoMayStartWhileTheEndOfAnotherIsTold) {
    Begin();
    PlatformPluginManager& platform = *PlatformPluginManager::Instance();
    auto network = platform.Object().CreateChild("Patient")->Add<PatientNetwork>();
    // The network is made known to three parts of the platform under one id, and the sequence
    // below names the same id, so that videos go to it.
    platform.providerStart->Join(network, "PN");
    platform.providers->Add("PN", network);
    platform.freePoints->AddNewProvider("PN", network);
    ValueMap sequence;
    sequence.Set("VIDEO_VARIANT_default", Value::Of(std::string("PN")));
    platform.mainParameters->UpdateConfiguration(sequence);

    std::string told;
    // Starts the second video from inside the notice that the first has ended. At that moment
    // LastShown must still be the first, which is why its variant is written down before Show is
    // called.
    Subscription watching = Videos().ShowingSuccess.Add([&](const std::string& variant) {
        told += variant + " " + Videos().LastShown()->Variant() + ", ";
        if (variant == "first") Videos().Show("second");
    });
    Videos().Show("first");
    network->VideoWatchedWithSuccessEvent.Raise(1);
    // Whatever the service does for the first video once its listeners have returned must not wipe
    // out the second, which is already running.
    EXPECT_TRUE(Videos().IsShowing());
    EXPECT_EQ(Videos().ShownVariant(), "second");
    PluginManager::VideoDisplayedEvent.Raise("PN");
    network->VideoWatchedWithSuccessEvent.Raise(1);
    // The first success adds "first first, " and starts the second video; the next success adds
    // "second second, ". A repeated or mixed-up notice would change this text.
    EXPECT_EQ(told, "first first, second second, ");
    EXPECT_EQ(Videos().LastShown()->ProviderId(), "PN");
    EXPECT_FALSE(Videos().IsShowing());
}

TEST_F(PluginsServiceTest, WithADamagedLocalFileWhatIsAskedForFailsSoon) {
    const std::string file = "PluginManager/AndroidParams/androidLocalParameters.xml";
    std::string whole = *ReadText(*folders.FindContent(file));
    AddContent(file, whole.substr(0, whole.size() / 2));
    Expect("androidLocalParameters.xml");
    // Not Begin, because the plug-ins do not become initialized with this file.
    StartGame();
    RunSeconds(1);
    EXPECT_FALSE(Core::Plugins()->IsInitialized());

    std::vector<VideoPlaybackResult> results;
    Core::Adverts()->Videos().Show("videoForCrate", "", [&](const std::string&, VideoPlaybackResult result) {
        results.push_back(result);
    });
    int failedLogins = 0;
    auto& network = Core::Plugins()->Social().Facebook();
    Subscription failing = network.LoginFail.Add([&] { ++failedLogins; });
    network.Login();
    // Asked before any time is run: the caller gets its result later, even when failure is certain
    // from the outset.
    EXPECT_TRUE(results.empty()) << "never inside the call";
    RunSeconds(1);
    // Comparing the whole list also rules out a second result for the same request.
    EXPECT_EQ(results, std::vector{VideoPlaybackResult::Failed});
    EXPECT_EQ(failedLogins, 1);
    // A failed request must not leave the activity entered.
    EXPECT_FALSE(Core::Activity()->IsEntered());
}

TEST_F(PluginsServiceTest, ANewPlayersMoneyComesFromTheServerAlsoWhenItIsLate) {
    TestServer server;
    const std::string file = "PluginManager/AndroidParams/androidLocalParameters.xml";
    std::string parameters = *ReadText(*folders.FindContent(file));
    // Only the address of the main document is exchanged; the other parameters stay as they are in
    // the file.
    AddContent(file, Replace(parameters, "content:Partners/Server/main.xml", server.Address("/main.xml")));
    TestReply late("<config><CURRENCY_INITIAL_AMOUNT_GOLD>777</CURRENCY_INITIAL_AMOUNT_GOLD></config>");
    // Holds the reply back, so that the game is up before the amount is known.
    late.delay = 2;
    server.On("/main.xml", late);

    StartGame();
    EXPECT_FALSE(Core::Plugins()->IsInitialized()) << "nobody waits for it";
    int ready = 0;
    // Subscribed while the service is known to be uninitialized, so the event cannot have passed
    // already.
    Subscription counting = Core::Plugins()->Initialized.Add([&] { ++ready; });
    WaitUntil([&] { return ready > 0; });
    EXPECT_EQ(Core::Store()->GetCurrencyCount("Gold"), 777);
    // Spending makes the two cases differ: 777 less 7 is 770, while an amount granted again after
    // the change of profile would show as something else.
    Core::Store()->TryReduceCurrency("Gold", 7);
    ChangeProfile();
    EXPECT_EQ(Core::Store()->GetCurrencyCount("Gold"), 770);
    EXPECT_EQ(ready, 1);
}

} // namespace
} // namespace PM
