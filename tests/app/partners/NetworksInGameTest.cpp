/*
 * Shows ten adverts in a row with the delivered settings and counts how many networks they came
 * from. The fixture first drives off on a mission, waits for the partners and lifts the delay for
 * new players, without which the first adverts would be held back. Each round asks for an advert,
 * closes it and waits until the game is free again.
 */
#include "engine/device/OutsideScreen.h"
#include "engine/device/Preferences.h"
#include "framework/core/services/IActivityService.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/platform/MainParameters.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "pluginmanager/services/PMAdTracker.h"
#include "tests/app/offer/OfferTest.h"

#include <set>

namespace Lotmark {

using namespace engine;

namespace {

// The delivered partners, without the rest that a new player has from adverts.
class NetworksInGame : public OfferTest {
protected:
    NetworksInGame() {
        PM::Surroundings::Permit();
        DriveOffAt("kerbside");
        player.WaitUntil("the partners", [] { return PM::PluginManager::IsPluginManagerReady(); });
        PM::ValueMap atOnce;
        // Only this one delay is changed, and only once the partners are ready; everything else
        // stays as delivered.
        atOnce.Set("DELAY_BEFORE_FIRST_AD_IN_FIRST_SESSION", Value::Of(std::string("0")));
        PM::PlatformPluginManager::Instance()->mainParameters->UpdateConfiguration(atOnce);
    }
};

} // namespace

// As delivered, and with nothing told to anybody.
TEST_F(NetworksInGame, TheAdvertsAfterTenMissionsComeFromSeveralNetworks) {
    // A set, so a network that shows several of the ten adverts counts once.
    std::set<std::string> shown;
    Subscription count = PM::PMAdTracker::DisplayWasTrackedEvent.Add(
        [&](const std::string& network, PM::PMAdType) { shown.insert(network); });
    for (int mission = 0; mission < 10; ++mission) {
        // Clears the delay between adverts, so that each round may show one at once.
        PM::PluginManager::ResetAdsDelay();
        PM::PluginManager::ShowAdWithVariant("AFTER_MISSION");
        auto isOver = [] { return !Core::Activity()->IsEntered(); };
        // The wait also ends when the activity is over with no screen open, so a round without one
        // does not hang. For the same reason Close is pressed only if a screen is there.
        player.WaitUntil("the advert", [&] { return OutsideScreen::IsAnyOpen() || isOver(); });
        player.Wait(0.5);
        if (OutsideScreen::IsAnyOpen()) player.Press("Close");
        player.WaitUntil("the game", isOver);
        EXPECT_FALSE(application.IsPaused());
    }
    EXPECT_GE(shown.size(), 2u);
    // Ten adverts may not have written either of these keys to the preferences.
    EXPECT_FALSE(preferences.Has("PM_AT_FIRST_START") || preferences.Has("MP_IMP_LIST"));
}

} // namespace Lotmark
