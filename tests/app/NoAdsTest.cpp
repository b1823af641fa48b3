/*
 * Starts the game in a state with a banner, buys "NoAds" and checks what remains of the adverts.
 * The banner must be gone and an interstitial refused, while a video still plays to its end. The
 * same checks run again after a restart, which shows that the purchase was stored.
 */
#include "engine/device/Dialogs.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/core/services/IStateService.h"
#include "framework/core/services/IStoreService.h"
#include "framework/plugins/adverts/IInterstitials.h"
#include "framework/plugins/adverts/IVideos.h"
#include "framework/plugins/interfaces/IAds.h"
#include "framework/ui/states/State.h"
#include "tests/support/CoreTest.h"

namespace Nembrio::Advertisements {
namespace {

class BannerState : public States::State {
    DESCRIBED(BannerState)
};
DESCRIBE(BannerState) {
    // The configuration below names this class as its type by exactly this text.
    c.Name("Nembrio.Advertisements.BannerState").Base<States::State>();
}

using NoAdsTest = CoreTest;

TEST_F(NoAdsTest, BuyingItEndsBannersAndInterstitialsForGoodButVideosStillPay) {
    auto start = [this] {
        // Comes before the start, so that the core finds the banner's configuration. Its stateKey
        // "yard" is the identifier of the state that the game begins in.
        LayOverPlugins("{}",
                       R"({"banners": {"configs": [{"key": "yard", "contexts": [{"stateKey": "yard"}]}]}})");
        StartCoreWith(R"({"states": {"initialState": "yard", "states": [
            {"identifier": "yard", "type": "Nembrio.Advertisements.BannerState", "scenes": []}]}})");
        // Waits until there is a state and no switch is under way; the two seconds after that are
        // for the banner to appear.
        RunUntil([] { return Core::States()->CurrentState() && !Core::States()->IsSwitchingState(); });
        RunSeconds(2);
    };
    auto expectNoAdverts = [this] {
        RunSeconds(2);
        EXPECT_FALSE(Core::Plugins()->Ads().Banner().IsShown());
        std::string answers;
        // Announces the log line of the refused interstitial, so it has to stand before Show.
        Expect("displaying adverts is blocked");
        Core::Adverts()->Interstitials().Show("crosspromo",
                                              [&](bool shown) { answers += shown ? "shown" : "refused"; });
        Core::Adverts()->Videos().Show("videoForCrate", [&](const std::string&, VideoPlaybackResult result) {
            if (result == VideoPlaybackResult::Finished) answers += ", paid";
        });
        RunSeconds(1);
        // The text records both answers and their order; a callback that came twice or not at all
        // would change it.
        EXPECT_EQ(answers, "refused, paid");
    };

    start();
    ASSERT_TRUE(Core::Plugins()->Ads().Banner().IsShown());
    // The answer is laid ready before the purchase, whose dialog then takes button 0.
    engine::ScriptedDialogs::Get().buttons.push_back(0);
    bool isBought = false;
    engine::Subscription purchases =
        Core::Store()->ItemPurchaseSuccess.Add([&](const std::string&) { isBought = true; });
    Core::Store()->TryItemPurchaseForRealMoney("NoAds");
    // The purchase is over only when its event has come and the activity has ended as well.
    RunUntil([&] { return isBought && !Core::Activity()->IsEntered(); });
    expectNoAdverts();

    StopCore();
    start();
    expectNoAdverts();
}

} // namespace
} // namespace Nembrio::Advertisements
