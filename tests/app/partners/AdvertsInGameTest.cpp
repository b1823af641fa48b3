/*
 * Puts a network under the test's control into the running game and checks that play goes on after
 * an advert, however it ends. The fixture lays down the configuration, drives off, waits for the
 * partners and then registers the network under the name the advert sequence contains. Requests
 * come either directly through ShowOne or from missions that are left. Afterwards the tests look
 * for an activity that was never finished, a game still paused, or a car that no longer answers.
 */
#include "engine/device/OutsideScreen.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/plugins/adverts/IInterstitials.h"
#include "game/common/Moment.h"
#include "game/vehicles/PlayersCar.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/crosspromo/PMMGAppList.h"
#include "pluginmanager/partners/AdvertScreen.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/platform/ProviderStart.h"
#include "tests/app/offer/OfferTest.h"

namespace PM {

using namespace engine;

// A network that has an advert, as long as a test wants no other outcome.
class RichNetwork : public IProvider, public IAdsProvider, public ICachedInterstitial {
    DESCRIBED(RichNetwork)

public:
    // Shows and Fails both open a screen and report when it closes, the one as an end, the other
    // as a failure. Refuses answers false and raises nothing. EndsInside reports the end before
    // ShowAd has returned.
    enum class Outcome { Shows, Refuses, Fails, EndsInside } outcome = Outcome::Shows;

    void Initialize(Handle<SceneObject>, const Texts&) override {}
    bool IsAdShowed() const override { return false; }
    bool ShowMoreGames(const std::string&) override { return false; }
    // There is nothing to fetch, since the network claims at any time to have an advert ready.
    void CacheInterstitial(const std::string&) override {}
    bool IsInterstitialCached() override { return true; }
    bool ShowAd(const std::string&) override {
        if (outcome == Outcome::Refuses) return false;
        if (outcome == Outcome::EndsInside) {
            EndOfAdEvent.Raise();
            return true;
        }
        FalseBackFromBackgroundEvent.Raise();
        partners::Advert advert;
        advert.network = "Rich";
        // The outcome is read when the advert closes, not when it opens, so a test may change it
        // only after closing. The lambda holds the network itself, which must therefore outlive
        // the screen.
        advert.closed = [this](bool) { (outcome == Outcome::Fails ? AdFailEvent : EndOfAdEvent).Raise(); };
        OutsideScreen::Show(std::make_shared<partners::AdvertScreen>(advert));
        return true;
    }
};

DESCRIBE(RichNetwork) {
    c.Base<IProvider>();
}

} // namespace PM

namespace Lotmark {

using namespace engine;

namespace {

class AdvertsInGame : public OfferTest {
protected:
    AdvertsInGame() {
        // The contents must be in place before DriveOffAt begins the game. RICH is the sole entry
        // in the sequence, no delay lies between adverts, and the campaigns' greeting at the start
        // is turned off.
        PM::Surroundings::Permit();
        AddContent("Partners/Server/adverts.xml",
                   "<config><AD_SEQUENCE>RICH</AD_SEQUENCE><DELAY_BETWEEN_ADS>0</DELAY_BETWEEN_ADS>"
                   "<PM_CP_START_ON>FALSE</PM_CP_START_ON></config>");
        AddContent("Partners/Server/campaigns.json", "{}"); // nobody steps in for the network
        DriveOffAt("kerbside");
        // The platform object and its lists are used right below, so the partners have to be ready
        // first.
        player.WaitUntil("the partners", [] { return PM::PluginManager::IsPluginManagerReady(); });
        PM::PlatformPluginManager& platform = *PM::PlatformPluginManager::Instance();
        network = platform.Object().CreateChild("Rich")->Add<PM::RichNetwork>();
        // Both places get the name that AD_SEQUENCE uses; under another one the sequence would not
        // lead to this network.
        platform.providerStart->Join(network, "RICH");
        platform.providers->Add("RICH", network);
    }

    // Answers whether it was shown. The game waits for it, and goes on.
    bool ShowOne() {
        // Collects every answer instead of the last, so that a second one for the same request is
        // noticed.
        std::vector<bool> answers;
        Core::Adverts()->Interstitials().Show("afterMission",
                                              [&](bool wasShown) { answers.push_back(wasShown); });
        player.Wait(0.5);
        // Refuses and EndsInside leave no screen behind, so there is something to close in the
        // other two cases only.
        if (OutsideScreen::IsAnyOpen()) player.Press("Close");
        player.Wait(1);
        EXPECT_EQ(answers.size(), 1u);
        // The activity that holds the game during an advert must have been left again, whether or
        // not one was shown.
        EXPECT_FALSE(Core::Activity()->IsEntered());
        return !answers.empty() && answers.front();
    }
    void ExpectToDriveWithSound() {
        player.Wait(0.5);
        EXPECT_FALSE(Core::Activity()->IsEntered());
        EXPECT_FALSE(application.IsPaused());
        Vector3 before = PlayersCar::Vehicle()->Transform().Position();
        player.Hold("Throttle", 1.5);
        EXPECT_GT(Distance(PlayersCar::Vehicle()->Transform().Position(), before), 0.3);
    }

    Handle<PM::RichNetwork> network;
};

} // namespace

TEST_F(AdvertsInGame, WhateverBecomesOfOneTheGameGoesOnAndTheNextOneShows) {
    using Outcome = PM::RichNetwork::Outcome;
    // An interval of 0 lets an advert follow each request. The other test leaves this value alone
    // and gets one after every second mission.
    PM::ValueMap always;
    always.Set("AFTERMISSION_INTERVAL", Value::Of(std::string("0")));
    PM::PlatformPluginManager::Instance()->mainParameters->UpdateConfiguration(always);
    // Pairs each outcome with the answer the game should get. An advert that ends within the call
    // counts as shown although no screen appeared, while a failed one does not, although its
    // screen was open.
    for (auto [outcome, isShown] :
         {std::pair(Outcome::Refuses, false), {Outcome::Fails, false}, {Outcome::EndsInside, true}}) {
        network->outcome = outcome;
        EXPECT_EQ(ShowOne(), isShown) << int(outcome);
        PM::PMMGAppList::ClearMGAppList();
        // A request with an empty list has nothing to open and so nothing to close; it must not
        // leave the game waiting.
        PM::PluginManager::ShowMoreGames(); // has nothing to list
        player.Wait(0.5);
        EXPECT_FALSE(Core::Activity()->IsEntered());
        // A proper advert follows each odd outcome, to show that no state left over from it blocks
        // the next request.
        network->outcome = Outcome::Shows;
        EXPECT_TRUE(ShowOne()) << "after " << int(outcome);
    }
    ExpectToDriveWithSound();
}

// The count runs on across the devices: missions 1 and 3 pass without an advert, 2 and 4 bring
// one.
TEST_F(AdvertsInGame, OneFollowsEverySecondMissionAndTheGameGoesOn) {
    int shown = 0;
    for (InputDevice device : {InputDevice::Keyboard, InputDevice::Gamepad}) {
        player.Use(device);
        LeaveAMission();
        // Leaves a second in which an advert could still appear before its absence is checked.
        player.Wait(1);
        EXPECT_FALSE(OutsideScreen::IsAnyOpen());
        ExpectToDriveWithSound();
        LeaveAMission();
        player.WaitUntil(
            "the advert", [] { return OutsideScreen::IsAnyOpen(); }, 3);
        player.Picture("advertAfterMission" + std::to_string(++shown));
        player.Press("Close");
        ExpectToDriveWithSound();
    }
}

} // namespace Lotmark
