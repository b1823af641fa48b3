/*
 * Tests when partners from the shipped list start, in which order, and how exclusions act on them.
 * Ship writes the list and must come before the plugin manager starts; Started then gives the tags
 * of the running ones as one text, so order and number are compared together. ContainsKey is more
 * than a question here: for an on_demand partner that has not started it also asks for the start.
 */
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "tests/pluginmanager/support/AdvertsTest.h"

namespace PM {
namespace {

using namespace engine;

class ProvidersTest : public AdvertsTest {
protected:
    // Tag, network, priority and the consents to statistics and to the privacy policy.
    void Ship(const std::vector<std::array<std::string, 5>>& records) {
        std::string text = "PROVIDERS 1\n";
        // For example, A with priority on_start and consent to statistics needed becomes
        // "A,A,TestProvider,on_start,ad,0,0,0,0,1,0,0,0".
        for (const auto& [tag, network, priority, analytics, privacy] : records)
            text += tag + "," + network + ",TestProvider," + priority + ",ad,0,0,0,0," + analytics + "," +
                    privacy + ",0,0\n";
        AddContent("PluginManager/common/pm_android_providers_data.csv", text);
    }
    // Those of the file, in the order in which they have started.
    std::string Started() {
        std::string tags;
        for (const auto& [tag, provider] : Platform().providers->Started()) {
            // Leaves out partners that code adds, which are not in the list and would disturb the
            // comparison. Each tag is followed by a space, as in "A B ".
            if (Platform().providers->ProvidersData().Contains(tag)) tags += tag + " ";
        }
        return tags;
    }
    PMProvidersManager& Providers() { return *Platform().providers; }
};

TEST_F(ProvidersTest, OneAFrameStartsInTheMenuAndNoneWhileThePlayerDrives) {
    Ship({{"A", "A", "on_start", "0", "0"},
          {"B", "B", "on_idle", "0", "0"},
          {"C", "C", "on_demand", "0", "0"},
          {"D", "D", "on_demand", "0", "0"},
          {"N", "N", "never", "0", "0"}});
    AddContent("Partners/Server/main.xml", "<config><AD_SEQUENCE>C;D;N</AD_SEQUENCE>"
                                           "<PM_PROVIDER_INIT_FPS>0</PM_PROVIDER_INIT_FPS></config>");
    Surroundings::Permit();
    PluginManager::StartPluginManager();
    // The state must be set before the manager is ready, or partners could start in the menu
    // first; that is why Begin is not used here.
    PluginManager::SetGameState(PM::GameState::Gameplay);
    RunUntil(PluginManager::IsPluginManagerReady);
    RunSeconds(20);
    EXPECT_EQ(Started(), "");
    PluginManager::SetGameState(PM::GameState::MainMenu);
    RunUntil([this] { return !Started().empty(); });
    // The run stops as soon as anything has started, so a B in the same frame would be seen here.
    EXPECT_EQ(Started(), "A ") << "also at a rate that is always the same";
    RunFrames(5);
    // C and D stand in AD_SEQUENCE, but being on_demand they do not start until somebody asks.
    EXPECT_EQ(Started(), "A B ");
    for (const char* tag : {"D", "C", "N", "unknown"}) EXPECT_FALSE(Providers().ContainsKey(tag));
    // The unknown X and the empty entry are passed over. C starts before D although D was asked
    // for first, so the configured queue decides.
    Configure({{"PM_PROVIDER_QUEUE", "X;;C;D"}});
    RunFrames(5);
    EXPECT_EQ(Started(), "A B C D ");
}

TEST_F(ProvidersTest, WhatNobodyUsesIsDroppedAndCanBeAskedForAgain) {
    Ship({{"UNUSED", "A", "on_demand", "0", "0"}});
    Begin();
    PluginManager::SetGameState(PM::GameState::Gameplay);
    Providers().ContainsKey("UNUSED");
    // UNUSED is still waiting, as nothing starts during a drive. A change of any setting drops it
    // from the queue, because no sequence names it.
    Configure({{"any", "change"}});
    PluginManager::SetGameState(PM::GameState::MainMenu);
    RunFrames(5);
    EXPECT_EQ(Started(), "");
    Providers().ContainsKey("UNUSED");
    RunFrames(5);
    EXPECT_EQ(Started(), "UNUSED ");
}

TEST_F(ProvidersTest, OneThatWaitsForConsentHoldsNobodyUp) {
    // A is first in line but needs a consent that is not given; B and C must start past it.
    Ship({{"A", "A", "on_start", "1", "0"},
          {"B", "B", "on_start", "0", "0"},
          {"C", "C", "on_start", "0", "0"}});
    Begin();
    RunSeconds(1);
    EXPECT_EQ(Started(), "B C ");
}

TEST_F(ProvidersTest, AWrongHeaderIsNamedAndLeavesThePartnersThatCodeMakes) {
    // The row below the wrong header is ignored as well, so STUDIO and Empty can only come from
    // code.
    AddContent("PluginManager/common/pm_android_providers_data.csv",
               "PROVIDERS 7\nA,A,TestProvider,on_start,ad\n");
    Expect("A list of partners does not begin with PROVIDERS 1");
    Expect("No partner is known from PluginManager/common/pm_android_providers_data.csv");
    Begin();
    EXPECT_TRUE(Providers().ContainsKey("STUDIO"));
    EXPECT_TRUE(Providers().ContainsKey("Empty"));
}

TEST_F(ProvidersTest, AnExclusionReachesThoseThatHaveStartedAndThoseThatWill) {
    Ship({{"LATER", "A", "on_demand", "0", "0"}});
    Begin();
    Handle<TestProvider> one = AddPartner("ONE");
    // One that runs, one that has yet to start and one that does not exist: the last must simply
    // have no effect.
    for (const char* tag : {"ONE", "LATER", "unknown"}) {
        Providers().ExcludeVideoProvider(tag);
        Providers().ExcludeBannerProvider(tag);
    }
    EXPECT_FALSE(one->isVideoEnable || one->isBannerEnable);
    // Starts LATER only now, so the exclusions must have been remembered and applied at its start.
    Providers().ContainsKey("LATER");
    RunFrames(5);
    auto later = As<TestProvider>(Providers()["LATER"]);
    ASSERT_TRUE(later);
    EXPECT_FALSE(later->isVideoEnable || later->isBannerEnable);
    // Losing videos and banners does not switch off the partner as a whole; ExcludeProvider does,
    // and ContainsKey then denies it.
    EXPECT_TRUE(later->isProviderEnable);
    Providers().ExcludeProvider("LATER");
    EXPECT_FALSE(Providers().ContainsKey("LATER"));
}

} // namespace
} // namespace PM
