/*
 * Puts the stop and restart of the services in the middle of a partner's screen, once for each of
 * four ways to open one, and checks that the game is left neither entered nor paused. An advert
 * and a video must be ready before a screen is opened, so the waiting comes first, both before the
 * stop and again after the restart. Leaving the screens then shows whether the game is free, a
 * trip to the settings shows that it takes input, and at last all four screens are opened once
 * more in the new run.
 */
#include "engine/device/OutsideScreen.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/plugins/adverts/IInterstitials.h"
#include "framework/plugins/adverts/IVideos.h"
#include "framework/plugins/interfaces/ISocial.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/partners/SimulatedLeadbolt.h"
#include "pluginmanager/partners/SimulatedMediation.h"
#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;

namespace {

struct Cover {
    const char* name;
    void (*open)();
};

// The services stop and start while a partner's screen lies over the game.
class ChangeOfProfile : public PlayerTest, public testing::WithParamInterface<Cover> {
protected:
    ChangeOfProfile() {
        PM::Surroundings::Permit();
        // The sequence, the advert after a mission and the video all name SS, so waiting for that
        // one network is enough. The delay of 0 lets one advert follow another within a test.
        AddContent(
            "Partners/Server/adverts.xml",
            "<config><AD_SEQUENCE>SS</AD_SEQUENCE><AD_VARIANT_AFTER_MISSION>SS</AD_VARIANT_AFTER_MISSION>"
            "<VIDEO_VARIANT_default>SS</VIDEO_VARIANT_default><MORE_GAMES_SEQUENCE>MG</MORE_GAMES_SEQUENCE>"
            "<DELAY_BETWEEN_ADS>0</DELAY_BETWEEN_ADS><PM_CP_START_ON>FALSE</PM_CP_START_ON></config>");
        partners::SimulatedMediation::Get().chance = 1;
    }
    void WaitForAdverts() {
        player.WaitFor("UIStartScreen");
        // The condition acts as well as looks: while nothing is cached it asks for an advert again
        // at each check. The cast to IVideoAds has no test for null and is reached only when the
        // network is there and an advert is cached.
        player.WaitUntil("an advert and a video", [] {
            Handle<PM::IProvider> network = (*PM::PMProvidersManager::Instance())["SS"];
            auto adverts = As<PM::ICachedInterstitial>(network);
            if (adverts && !adverts->IsInterstitialCached()) adverts->CacheInterstitial("AFTER_MISSION");
            return adverts && adverts->IsInterstitialCached() &&
                   As<PM::IVideoAds>(network)->IsVideoAvailable();
        });
    }
    void LeaveScreen() {
        // Each check that finds a screen goes back once, so screens that lie on each other are
        // left one by one. If the restart has already taken the screen away, nothing is pressed.
        player.WaitUntil("the game", [&] {
            if (OutsideScreen::IsAnyOpen()) player.Back(), player.Wait(0.5);
            return !OutsideScreen::IsAnyOpen();
        });
        // Two seconds give a late answer time to block or pause the game before both are checked.
        player.Wait(2);
        EXPECT_FALSE(Core::Activity()->IsEntered());
        EXPECT_FALSE(application.IsPaused());
    }
};

// The names end up in the names of the tests, so they must differ and hold only letters, digits or
// underscores. The lambdas capture nothing, as a plain function pointer requires.
const Cover covers[] = {
    {"Interstitial", [] { PM::PluginManager::ShowAdWithVariant("AFTER_MISSION"); }},
    {"Video", [] { Core::Adverts()->Videos().Show("videoForCrate"); }},
    {"MoreGames", [] { PM::PluginManager::ShowMoreGames(); }},
    {"SignIn", [] { Core::Plugins()->Social().Facebook().Login(); }},
};
INSTANTIATE_TEST_SUITE_P(, ChangeOfProfile, testing::ValuesIn(covers),
                         [](const auto& info) { return info.param.name; });

} // namespace

TEST_P(ChangeOfProfile, LeavesNothingBlocked) {
    Begin();
    WaitForAdverts();
    GetParam().open();
    player.WaitUntil("the screen", [] { return OutsideScreen::IsAnyOpen(); });
    player.Wait(0.5);
    if (application.IsPaused()) player.Back(); // no service stops before
    StopCore();
    RunSeconds(1); // the answer comes meanwhile
    Begin();
    LeaveScreen();
    WaitForAdverts();
    player.Press("Settings");
    player.WaitFor("UIGameplaySettings");
    player.Back();
    player.WaitFor("UIStartScreen");
    // Each of the four runs opens all four screens here, not just its own, which makes 16 openings
    // after a restart.
    for (const Cover& cover : covers) {
        SCOPED_TRACE(cover.name);
        cover.open();
        player.WaitUntil("the screen", [] { return OutsideScreen::IsAnyOpen(); });
        player.Wait(0.5);
        LeaveScreen();
    }
}

} // namespace Lotmark
