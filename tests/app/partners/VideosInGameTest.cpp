/*
 * Tests videos watched in return for a crate, with two simulated networks whose chance of having
 * one is set to 1. The tests write the list of networks into the configuration before the game
 * begins, wait until a video is loaded, and then request it through the adverts service or a
 * button. What counts is the result: a video that was seen pays once, also when another network
 * failed first or the game is closed at its end, and no video is offered where none may be shown.
 */
#include "engine/device/OutsideScreen.h"
#include "engine/scene/Scene.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/plugins/adverts/IVideos.h"
#include "framework/plugins/interfaces/IAds.h"
#include "game/progression/crates/LootHandler.h"
#include "game/progression/crates/drops/UISpawnCratesWindow.h"
#include "game/ui/windows/UIPopup.h"
#include "pluginmanager/ads/PMProvidersManager.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Contracts.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/partners/SimulatedLeadbolt.h"
#include "pluginmanager/partners/SimulatedMediation.h"
#include "pluginmanager/platform/InterstitialAdverts.h"
#include "pluginmanager/platform/PlatformPluginManager.h"
#include "tests/app/offer/OfferTest.h"

namespace Lotmark {

using namespace engine;
using partners::SimulatedLeadbolt;
using partners::SimulatedMediation;
using Outcome = partners::SimulatedNetwork::Outcome;

namespace {

// Videos in return for something, from networks that do as told.
class VideosInGame : public OfferTest {
protected:
    VideosInGame() {
        PM::Surroundings::Permit();
        SimulatedMediation::Get().chance = SimulatedLeadbolt::Get().chance = 1;
    }

    // Has to be called before the game begins, so that it starts with this list. Several networks
    // are parted by semicolons; with `SS;LB` the second steps in when the first fails.
    void Offer(const std::string& videos) {
        AddContent("Partners/Server/adverts.xml", "<config><VIDEO_VARIANT_default>" + videos +
                                                      "</VIDEO_VARIANT_default>"
                                                      "<PM_CP_START_ON>FALSE</PM_CP_START_ON></config>");
    }
    void DriveOffWith(const std::string& videos) {
        Offer(videos);
        DriveOffAt("kerbside");
        player.WaitUntil("the partners", [] { return PM::PluginManager::IsPluginManagerReady(); });
    }
    static Handle<PM::IVideoAds> VideosOf(const std::string& tag) {
        return As<PM::IVideoAds>((*PM::PMProvidersManager::Instance())[tag]);
    }
    // A network without a provider yet counts as having no video, so this may be polled from the
    // start. VideosOf() alone can return an empty handle, and callers that use it directly wait
    // for it first.
    static bool HasVideo(const std::string& tag) {
        return VideosOf(tag) && VideosOf(tag)->IsVideoAvailable();
    }
    void OpenShelf() {
        Core::UI()->ShowWindow("LootWindow");
        player.WaitFor("LootWindow");
        player.Wait(1);
    }
    // The player closes the game in place of the video that he has seen.
    void ExpectPayAtTheEnd(const std::string& network) {
        Offer(network);
        Begin();
        player.WaitFor("UIStartScreen");
        player.WaitUntil("the partner", [&] { return bool(VideosOf(network)); });
        VideosOf(network)->CacheVideo("default");
        player.WaitUntil("a video", [&] { return HasVideo(network); });
        std::string outcome;
        // Appended to, not assigned, so a second result would show up as `paidpaid` or `paidlost`
        // and fail the comparison below.
        Core::Adverts()->Videos().Show("videoForCrate", [&](const std::string&, auto result) {
            outcome += result == Nembrio::Advertisements::VideoPlaybackResult::Finished ? "paid" : "lost";
        });
        player.Wait(SimulatedMediation::Get().videoSeconds + 2);
        // The video has run its length, yet no result is in, because the player has not returned
        // to the game. Quitting has to deliver the payment all the same, within a single step.
        EXPECT_EQ(outcome, "");
        application.Quit();
        player.Step();
        EXPECT_EQ(outcome, "paid");
    }
    void OpenDropWindow() {
        player.Tap("Map");
        player.WaitFor("UINavigationMap");
        player.Use(InputDevice::Mouse);
        player.Press("DropCrates");
        player.WaitFor("UISpawnCratesWindow");
        player.Wait(0.5);
    }
};

} // namespace

TEST_F(VideosInGame, WhoAsksForOneAsSoonAsTheTownAppearsSeesIt) {
    Offer("SS");
    Begin([] { OpenCareerUpTo("kerbside"); });
    player.WaitFor("UIStartScreen");
    player.WaitUntil("the partner", [] { return bool(VideosOf("SS")); });
    VideosOf("SS")->CacheVideo("default");
    player.WaitUntil("a video", [] { return HasVideo("SS"); });
    PressDrive();
    player.WaitFor("UIGameplayButtonsHUD");
    // Without this block the test would prove nothing: the video requested next has to open within
    // 3 s although adverts are held back at this moment.
    ASSERT_TRUE(PM::PlatformPluginManager::Instance()->interstitials->AreAllAdsBlocked());
    Core::Adverts()->Videos().Show("videoForCrate", [](const std::string&, auto) {});
    player.WaitUntil("the video", OutsideScreen::IsAnyOpen, 3);
}

TEST_F(VideosInGame, AfterOneThatFailsTheNextNetworksPaysForTheCrateOnce) {
    Offer("SS;LB");
    Begin([] { OpenCareerUpTo("kerbside"); });
    player.WaitFor("UIStartScreen");
    auto loadBoth = [&] {
        player.WaitUntil("the partners", [] { return VideosOf("SS") && VideosOf("LB"); });
        VideosOf("LB")->CacheVideo("default");
        player.WaitUntil("both videos", [] { return HasVideo("SS") && HasVideo("LB"); });
    };
    loadBoth();
    PressDrive();
    WaitForLevel();
    // `failures` counts only what reaches the game: it stays 0 while the second network steps in
    // for the first, and becomes 1 once both have failed.
    int opened = 0, failures = 0;
    Subscription opening = LootHandler::CrateOpened.Add([&] { ++opened; });
    Subscription failing =
        Core::Plugins()->Ads().Video().ShowingFail.Add([&](const std::string&) { ++failures; });

    SimulatedMediation::Get().outcome = Outcome::Failed;
    OpenShelf();
    player.Press("FreeCargo");
    player.WaitUntil("the next network", [&] { return player.Sees("Leadbolt"); });
    player.Wait(SimulatedLeadbolt::Get().videoSeconds + 1);
    player.Picture("partners/crateVideo");
    player.Press("Close");
    player.WaitFor("UILootOpenWindow");
    player.Wait(2.2);
    player.Press("Collect");
    player.Wait(2);
    EXPECT_EQ(opened, 1);
    EXPECT_EQ(failures, 0);

    loadBoth();
    // The first network is still set to fail from the first half, so now nobody is left to step in
    // and the popup has to appear.
    SimulatedLeadbolt::Get().outcome = Outcome::Failed;
    player.Press("FreeSocial");
    player.WaitUntil("the failure", [] { return UIPopup::Displayed() == "VideoAdFailed"; });
    player.Wait(1);
    EXPECT_FALSE(Core::Activity()->IsEntered());
    EXPECT_EQ(failures, 1);
    EXPECT_EQ(opened, 1);
    player.Back(); // it opens all the same
    player.WaitFor("UILootOpenWindow");
}

TEST_F(VideosInGame, OneThatWasSeenPaysAlsoWhenTheGameIsClosedThen) {
    ExpectPayAtTheEnd("SS");
}

TEST_F(VideosInGame, OneThatPaysWithItsEndDoesSoToo) {
    ExpectPayAtTheEnd("LB");
}

TEST_F(VideosInGame, WhereNobodyHasOneNoneIsOffered) {
    DriveOffWith("NOBODY;UNKNOWN");
    OpenDropWindow();
    // Neither name in the list belongs to a network, so the panel with the video button has to be
    // hidden, not merely without effect.
    EXPECT_FALSE(Core::UI()->GetWindow<UISpawnCratesWindow>()->videoButtonPanel->IsActive());
    player.Picture("partners/noVideo");
}

TEST_F(VideosInGame, OneThatWasTheLastOfTheDayIsNotOfferedAgain) {
    DriveOffWith("SS*1");
    SimulatedMediation::Get().outcome = Outcome::Seen;
    player.WaitUntil("a video", [] { return HasVideo("SS"); });
    OpenDropWindow();
    player.Press("ForVideo");
    player.WaitUntil("the crate",
                     [] { return !Core::Activity()->IsEntered() && !OutsideScreen::IsAnyOpen(); });
    player.Wait(2);
    // The network does have another video, so it is the `*1` in the list that makes the service
    // say no: its one video has been used up.
    EXPECT_TRUE(HasVideo("SS"));
    EXPECT_FALSE(Core::Adverts()->Videos().IsAvailable("videoForCrate"));
}

} // namespace Lotmark
