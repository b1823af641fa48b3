/*
 * Sends video and offer wall requests through PluginManager to two scripted partners and checks
 * what listeners hear. The fixture starts the manager, adds ONE and TWO, and then delivers a
 * configuration that names them in that order. Each test sets the partners' outcomes or a new
 * configuration before it asks. Rewards come back through an event that the fixture counts, and
 * refusals are read with Told().
 */
#include "pluginmanager/ads/PMFreePointsEarning.h"
#include "tests/pluginmanager/support/AdvertsTest.h"

namespace PM {
namespace {

using namespace engine;

using Outcome = TestProvider::Outcome;

class VideosTest : public AdvertsTest {
protected:
    VideosTest() {
        Begin();
        one = AddPartner("ONE");
        two = AddPartner("TWO");
        Configure({{"VIDEO_VARIANT_default", "ONE;TWO"}, {"OFFER_WALL_VARIANT_wall", "ONE;TWO"}});
        watching = PluginManager::VideoWatchedWithSuccessEvent.Add([this](int) { ++rewards; });
    }

    Handle<TestProvider> one, two;
    int rewards = 0;
    Subscription watching;
};

TEST_F(VideosTest, TheNextOneFollowsAFailureOnScreenAndThenTheRequestEndsOnce) {
    struct {
        const char* name;
        Outcome first, second;
        int rewards;
        const char* told;
    } cases[] = {{"the second shows its own", Outcome::FailsLater, Outcome::EndsLater, 1, ""},
                 {"inside the call", Outcome::FailsInside, Outcome::EndsInside, 1, ""},
                 {"both fail", Outcome::FailsLater, Outcome::FailsLater, 0, "no-video"},
                 {"inside the call", Outcome::FailsInside, Outcome::FailsInside, 0, "no-video"}};
    for (const auto& [name, first, second, expected, told] : cases) {
        SCOPED_TRACE(name);
        rewards = 0;
        Configure({{"VIDEO_VARIANT_default", "ONE;TWO"}}); // from the first on
        one->outcome = first;
        two->outcome = second;
        PluginManager::ShowVideoForCoin("crate", "garage");
        // An outcome that comes later needs frames to arrive, and in two cases ONE has to fail
        // before TWO even begins.
        RunFrames(5);
        // The count must match exactly, so a second reward for the same request fails the test
        // too.
        EXPECT_EQ(rewards, expected);
        EXPECT_EQ(Told(), told);
        EXPECT_FALSE(Platform().freePoints->IsDisplayed());
    }
}

TEST_F(VideosTest, OneIsOfferedOnlyWhereANetworkMayShowIt) {
    one->outcome = Outcome::EndsLater;
    // No partner was added under either name, so there is nothing to offer.
    Configure({{"VIDEO_VARIANT_default", "NOBODY;UNKNOWN"}});
    EXPECT_FALSE(PluginManager::IsAnyVideoAdAvailable("crate"));
    // The *1 limits ONE to one showing a day. The first question finds it free, and the showing
    // uses it up.
    Configure({{"VIDEO_VARIANT_default", "ONE*1"}});
    EXPECT_TRUE(PluginManager::IsAnyVideoAdAvailable("crate"));
    PluginManager::ShowVideoForCoin("crate", "garage");
    RunFrames(2);
    EXPECT_EQ(rewards, 1);
    EXPECT_FALSE(PluginManager::IsAnyVideoAdAvailable("crate")) << "it was the only one of the day";
    Configure({{"VIDEO_VARIANT_default", "TWO"}});
    // The sequence names TWO, but the partner's own switch is enough to keep it from being
    // offered.
    two->isVideoEnable = false;
    EXPECT_FALSE(PluginManager::IsAnyVideoAdAvailable("crate"));
}

TEST_F(VideosTest, TheSumOfAllPointsIsToldOnce) {
    std::vector<int> sums;
    int failures = 0, earned = 0;
    Subscription summing =
        PluginManager::GetAllOfferWallPointsEvent.Add([&](int sum) { sums.push_back(sum); });
    Subscription failing = PluginManager::FailToGetOfferWallPointsEvent.Add([&] { ++failures; });
    Subscription earning =
        PluginManager::EarnPointsByOfferWallEvent.Add([&](int points) { earned += points; });
    one->points = 5;
    two->points = 7;
    PluginManager::GetOfferWallPoints("wall");
    // 5 from ONE and 7 from TWO arrive as one event with 12, not as two events.
    EXPECT_EQ(sums, std::vector<int>{12});
    one->outcome = Outcome::Refuses;
    PluginManager::GetOfferWallPoints("wall");
    EXPECT_EQ(sums, (std::vector<int>{12, 7}));
    EXPECT_EQ(failures, 0);
    // With ONE refusing, the 7 of TWO still counted as a success. Only when both refuse does the
    // failure event come.
    two->outcome = Outcome::Refuses;
    PluginManager::GetOfferWallPoints("wall");
    EXPECT_EQ(failures, 1);
    two->EarnOfferWallRewardEvent.Raise(3);
    EXPECT_EQ(earned, 3);
}

} // namespace
} // namespace PM
