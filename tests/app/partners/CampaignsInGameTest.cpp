/*
 * Checks the adverts for other games that the game shows itself: the greeting at the start, the
 * strip, and the one that steps in after a mission. The simulated networks can be left without
 * adverts, and the simulated apps tell which games are installed and which store pages were
 * opened. Those states, the stored number of starts and the contents are set before Begin or
 * DriveOffAt. Most of the tests end by checking that the advert has let go of the game.
 */
#include "engine/device/Apps.h"
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "framework/core/services/IActivityService.h"
#include "game/vehicles/PlayersCar.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/crosspromo/PMCrossPromoMechanism.h"
#include "pluginmanager/partners/PromotedGame.h"
#include "pluginmanager/partners/SimulatedApps.h"
#include "pluginmanager/partners/SimulatedLeadbolt.h"
#include "pluginmanager/partners/SimulatedMdotM.h"
#include "pluginmanager/partners/SimulatedMediation.h"
#include "tests/app/offer/OfferTest.h"

namespace Lotmark {

using namespace engine;

namespace {

// With no chance of an advert from a network, what appears after a mission must come from the
// campaigns.
void LeaveNetworksWithoutAdverts() {
    partners::SimulatedMediation::Get().chance = 0;
    partners::SimulatedLeadbolt::Get().chance = 0;
    partners::SimulatedMdotM::Get().chance = 0;
}

// Sets the state of every promoted game, so a second call also undoes the first: the game left out
// before becomes installed.
void InstallAllBut(std::string_view id) {
    for (const partners::PromotedGame& game : partners::PromotedGame::All())
        partners::SimulatedApps::Get().SetInstalled(game.id, game.id != id);
}

bool IsAdvertOpen() {
    return bool(scenes.FindObject("CrossPromo"));
}

// The start screen of a player who has started the game so often before.
class StartWithPartners : public DeviceTest {
protected:
    void BeginAfter(int starts) {
        // The partners must be permitted and the number stored before the game begins, because the
        // start that follows counts as one more: BeginAfter(2) plays the third.
        PM::Surroundings::Permit();
        preferences.SetInt("PM_NUMBER_OF_STARTS", starts);
        Begin();
    }
    void ExpectNothingOpen() {
        // Waits a second first, so that a screen which opens late, or a pause that returns, is
        // caught as well.
        player.Wait(1);
        EXPECT_FALSE(OutsideScreen::IsAnyOpen() || Core::Activity()->IsEntered() || application.IsPaused());
    }
};

INSTANTIATE_TEST_SUITE_P(, StartWithPartners, EveryDevice(), DeviceName);

class CampaignsInGame : public OfferTest {
protected:
    CampaignsInGame() {
        // Stops short of Begin, so that each test can add its own contents or career before the
        // game starts.
        PM::Surroundings::Permit();
        LeaveNetworksWithoutAdverts();
    }
};

} // namespace

TEST_P(StartWithPartners, AnotherGameGreetsFromTheThirdStartOnAndLeadsToItsPage) {
    BeginAfter(2);
    player.WaitUntil("the advert", IsAdvertOpen);
    player.Press("CrossPromo/Picture");
    // The open store shows itself by the game being paused; pressing Back before that would be
    // meant for the advert.
    player.WaitUntil("the store", [] { return application.IsPaused(); });
    player.Press("Buttons/Back");
    ExpectNothingOpen();
    // One press on the picture may open the store once, not twice.
    EXPECT_EQ(partners::SimulatedApps::Get().opened.size(), 1u);
    // The menu has to take input again after the return from the store.
    player.Press("Settings");
    player.WaitFor("UIGameplaySettings");
}

TEST_P(StartWithPartners, TheGreetingIsLeftAndTheGameBegins) {
    BeginAfter(2);
    player.WaitUntil("the advert", IsAdvertOpen);
    player.Wait(1.1);
    player.Back();
    ExpectNothingOpen();
    // The Back that closed the advert must be used up by it and not reach the start screen as
    // well.
    EXPECT_EQ(Core::UI()->GetCurrentFocusedWindow()->Key(), "UIStartScreen") << "it asks whether to quit";
    player.WaitUntil("the strip", [] { return bool(scenes.FindObject("AdvertStrip")); });
    player.Press("Play");
    player.WaitUntil("the garage", [] { return Core::UI()->GetCurrentFocusedWindow() != nullptr; });
}

TEST_F(PlayerTest, NoGameGreetsAtTheSecondStart) {
    PM::Surroundings::Permit();
    // One start is stored, so this is the second. The five seconds give a greeting ample time to
    // appear.
    preferences.SetInt("PM_NUMBER_OF_STARTS", 1);
    Begin();
    player.WaitFor("UIStartScreen");
    player.Wait(5);
    EXPECT_FALSE(OutsideScreen::IsAnyOpen());
}

TEST_F(CampaignsInGame, TheStripChangesWithAClickUnlessItIsTheLast) {
    partners::SimulatedApps& apps = partners::SimulatedApps::Get();
    // A single game is left to advertise, so the strip has nothing to change to in the first
    // round.
    InstallAllBut("town.fiddlefox");
    AddContent(
        "Partners/Server/adverts.xml", // without the changes that come by themselves
        "<config><BANNER_SEQUENCE>CP</BANNER_SEQUENCE><PM_CP_START_ON>FALSE</PM_CP_START_ON></config>");
    Begin();
    // Both are looked up at each call, so the checks follow the strip that is on the screen and
    // not one found earlier.
    auto strip = [] { return scenes.FindObject("AdvertStrip"); };
    auto shown = [&] { return strip()->Get<Image>()->GetSprite(); };
    player.WaitUntil("the strip", [&] { return bool(strip()); });
    player.Picture("campaignStrip");
    Ref<Sprite> before = shown();
    for (bool isLast : {true, false}) {
        // Now another game is to be had and the one on the strip counts as installed. The strip
        // still shows the old one until it is clicked, which is why both rounds expect the same
        // store page.
        if (!isLast) InstallAllBut("town.grumbleback");
        player.Press("AdvertStrip");
        player.WaitUntil("the store", [] { return application.IsPaused(); });
        player.Back();
        EXPECT_EQ(apps.opened.back(), "market://details?id=town.fiddlefox");
        // A change can be waited for, but its absence cannot: the first round lets five seconds
        // pass, the second ends as soon as the picture differs.
        if (isLast)
            player.Wait(5);
        else
            player.WaitUntil("another game", [&] { return shown() != before; });
        // The picture must have stayed in the first round and changed in the second.
        EXPECT_EQ(shown() == before, isLast);
    }
}

TEST_F(CampaignsInGame, AnAdvertOnTheScreenStaysUntilItIsTakenAway) {
    // Turns off the greeting, so that the strip found below comes from ShowScreenAd.
    AddContent("Partners/Server/adverts.xml", "<config><PM_CP_START_ON>FALSE</PM_CP_START_ON></config>");
    AddContent("Partners/Server/campaigns.json",
               R"({"domain": "content:Partners/Games/town.fiddlefox/", "campaigns": [{"name": "DEFAULT",
                   "applications": [["town.fiddlefox", [[100, [[0, 300, 108, "16x9"]], 4, 0, 0, 50, 2]], 0, 0, "", 1]]}]})");
    Begin();
    player.WaitFor("UIStartScreen");
    PM::PluginManager::ShowScreenAd(); // waits until the campaigns are known
    player.WaitUntil("the advert", [] { return bool(scenes.FindObject("AdvertStrip")); });
    player.Wait(0.3);
    player.Picture("partners/screenAd");
    PM::PluginManager::HideScreenAd();
    player.Wait(0.3);
    EXPECT_FALSE(scenes.FindObject("AdvertStrip"));
}

TEST_F(CampaignsInGame, AfterAMissionTheyStepInUnlessAllAreInstalled) {
    DriveOffAt("kerbside");
    player.WaitUntil("the partners", [] { return PM::PluginManager::IsPluginManagerReady(); });
    // Three waiting times are set to 0, so an advert may follow the very first mission. They are
    // handed over by raising the event once the partners are ready.
    PM::ValueMap atOnce;
    for (const char* key :
         {"DELAY_BEFORE_FIRST_AD_IN_FIRST_SESSION", "DELAY_BETWEEN_ADS", "AFTERMISSION_INTERVAL"})
        atOnce.Set(key, Value::Of(std::string("0")));
    PM::PMCrossPromoMechanism::ConfigUpdateEvent.Raise(atOnce);
    // The first round expects no advert after the mission; the second leaves one game uninstalled,
    // and its advert must come.
    for (std::string left : {"", "town.grumbleback"}) {
        InstallAllBut(left);
        LeaveAMission();
        // The comma waits two seconds before each look, and up to three further missions are left
        // while no advert is open.
        if (!left.empty()) {
            // On a busy machine the picture may come too late for the first.
            for (int more = 0; more < 3 && (player.Wait(2), !IsAdvertOpen()); ++more) LeaveAMission();
            player.Press("Close");
        }
        player.Wait(0.5);
        EXPECT_FALSE(OutsideScreen::IsAnyOpen());
        EXPECT_FALSE(Core::Activity()->IsEntered());
        // Checked after both rounds: with an advert closed or none shown, the car must move again.
        Vector3 before = PlayersCar::Vehicle()->Transform().Position();
        player.Hold("Throttle", 1);
        EXPECT_GT(Distance(PlayersCar::Vehicle()->Transform().Position(), before), 0.1);
    }
}

} // namespace Lotmark
