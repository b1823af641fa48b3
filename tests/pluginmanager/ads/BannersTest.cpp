/*
 * Drives the banner strip through PluginManager with two scripted partners, ONE and TWO, which
 * stand in BANNER_SEQUENCE in that order. Each test asks for a strip, changes the game state, an
 * exclusion or an outcome, lets time run and reads from the partners which of them shows. How a
 * partner answers is set through its fields.
 */
#include "pluginmanager/ads/PMBannersMechanism.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "tests/pluginmanager/support/AdvertsTest.h"

namespace PM {
namespace {

using namespace engine;

using Outcome = TestProvider::Outcome;

class BannersTest : public AdvertsTest {
protected:
    BannersTest() {
        Begin();
        one = AddPartner("ONE");
        two = AddPartner("TWO");
        Configure({{"BANNER_SEQUENCE", "ONE;TWO"}});
    }
    // Which strip is on the screen: "one", "two", "both" or "none".
    std::string Shown() {
        if (one->IsBannerShowed() && two->IsBannerShowed()) return "both";
        return one->IsBannerShowed() ? "one" : two->IsBannerShowed() ? "two" : "none";
    }
    static void Show() { PluginManager::ShowBanner(BannerPosition::BottomCenter); }

    Handle<TestProvider> one, two;
};

TEST_F(BannersTest, ItChangesInTheMenuAndComesBackAfterWhatCoversIt) {
    Configure({{"PM_BANNER_SEQUENCE_DELAY", "5"}});
    Show();
    EXPECT_EQ(Shown(), "one");
    // Just over one delay of 5 seconds, so a single change is due; the next would come at 10.
    RunSeconds(5.5);
    EXPECT_EQ(Shown(), "two");
    PluginManager::SetGameState(PM::GameState::Gameplay);
    RunSeconds(10);
    EXPECT_EQ(Shown(), "two");
    PluginManager::SetGameState(PM::GameState::MainMenu);
    // The strip has outlived its 5 seconds during the drive, so the change follows soon after the
    // return, and the sequence wraps from TWO to ONE.
    RunSeconds(0.5);
    EXPECT_EQ(Shown(), "one");

    PluginManager::ShowAdIfPossible();
    RunFrames(2);
    EXPECT_EQ(Shown(), "none");
    one->End();
    two->End();
    RunSeconds(1);
    EXPECT_NE(Shown(), "none");
    PluginManager::HideBanner();
    RunSeconds(10);
    EXPECT_EQ(Shown(), "none");
}

// The network tells of the end late, as one does that still loads the strip.
TEST_F(BannersTest, OneWantedWhileTheLastIsOnItsWayOutComes) {
    // With TWO out of the way, the strip at the end can only be the second one from ONE.
    two->outcome = Outcome::Refuses;
    Show();
    one->isHidingSlowly = true;
    PluginManager::HideBanner();
    Show();
    RunSeconds(3);
    EXPECT_EQ(Shown(), "none");
    one->BannerHideEvent.Raise();
    RunSeconds(1);
    EXPECT_EQ(Shown(), "one");
}

TEST_F(BannersTest, TheNextNetworkTakesThePlaceOfOneThatIsExcluded) {
    Show();
    EXPECT_EQ(Shown(), "one");
    Platform().providers->ExcludeProvider("ONE");
    RunSeconds(1);
    EXPECT_EQ(Shown(), "two");
    Platform().providers->ExcludeBannerProvider("TWO");
    RunSeconds(1);
    EXPECT_EQ(Shown(), "none");
}

TEST_F(BannersTest, TheNextNetworkTakesThePlaceOfOneThatFails) {
    one->outcome = Outcome::FailsLater;
    Show();
    RunSeconds(1);
    EXPECT_EQ(Shown(), "two");
    PluginManager::HideBanner();
    RunFrames(2);
    two->outcome = one->outcome = Outcome::Refuses;
    Show();
    EXPECT_EQ(Shown(), "none");
    // Show is not called again: the request that both have refused must still stand and be retried
    // within the second.
    two->outcome = Outcome::Accepts;
    RunSeconds(1);
    EXPECT_EQ(Shown(), "two");
}

} // namespace
} // namespace PM
