/*
 * Counts the interstitials that are about to show, in the open world, in a mission, after one and
 * during the request for a rating. The fixture shortens the first wait to ten seconds, drives off
 * and listens to WillShow; each test then sets a key or a flag, loads a level and lets time pass
 * in coarse frames. The count is never set back, so expected numbers are totals since the test
 * began.
 */
#include "framework/core/services/IAdvertsService.h"
#include "framework/plugins/adverts/IInterstitials.h"
#include "game/common/util/MultiplayerUtils.h"
#include "game/flow/states/InterstitialAfterMission.h"
#include "game/flow/states/InterstitialTimer.h"
#include "game/flow/states/InterstitialTimerDisplay.h"
#include "game/services/RateMe.h"
#include "tests/app/flow/FlowTest.h"

namespace Lotmark::Gameplay {

namespace {

using namespace engine;
using Multiplayer::MultiplayerUtils;

class InterstitialsTest : public FlowTest {
protected:
    InterstitialsTest() {
        // Laid over before DriveOff starts the game, so that the timer finds the short wait; the
        // level comes after it because it needs the town.
        LayOverPlugins(R"({"config": {"parameters": {"VESTREL_LOBBY_INTERSTITIAL_TIMER": "10"}}})");
        DriveOff();
        AddLevel("first", "Home.bay1");
        subscriptions.push_back(Core::Adverts()->Interstitials().WillShow.Add([this](const std::string&) {
            ++shown;
            // Read inside the event, because the text changes only for as long as the interstitial
            // is there.
            said = MultiplayerUtils::ReconnectingDisplayText();
        }));
    }
    // Four frames of a quarter second make a second, so ten minutes take 2400 frames.
    void Pass(int seconds) { RunFrames(seconds * 4, 0.25); }

    int shown = 0;
    std::string said; // to who loses the room meanwhile
};

TEST_F(InterstitialsTest, NoneShowsAsDelivered) {
    GameplayCommands::LockPhysicsInMyCar(GameplayState::Instance());
    Pass(600);
    EXPECT_EQ(shown, 0);
    EXPECT_FALSE(InterstitialTimer::Instance().IsActive());
}

TEST_F(InterstitialsTest, WithAKeyTheyAreAnnouncedAndShowOnlyInTheOpenWorld) {
    scenes.Find<InterstitialTimerDisplay>()->interstitialKey = "crosspromo";
    Play("level00");
    // The wait is about 10 s: nothing is said after 3, the countdown is in its last seconds after
    // 7, and after 13 the interstitial has shown.
    Pass(3);
    EXPECT_FALSE(player.Sees("loading.advertSoon"));
    Pass(4);
    EXPECT_TRUE(player.Sees("[00:0"));
    Pass(6);
    EXPECT_EQ(shown, 1);
    EXPECT_EQ(said, "Refuelling");
    EXPECT_EQ(MultiplayerUtils::ReconnectingDisplayText(), "Reconnecting");
    EXPECT_FALSE(player.Sees("loading.advertSoon"));

    Play("first");
    Loader().ReloadVehicle();
    WaitForLevel();
    // Longer than the 180 s between two interstitials, yet none shows in a mission, and back in
    // the open world the whole wait still lies ahead.
    Pass(200);
    EXPECT_EQ(shown, 1);
    Play("level00");
    EXPECT_NEAR(InterstitialTimer::Instance().RemainingTime().TotalSeconds(), 180, 2);
}

TEST_F(InterstitialsTest, OneFollowsAMissionUnlessItIsSkipped) {
    Handle<InterstitialAfterMission> advert = Create()->Add<InterstitialAfterMission>();
    advert->interstitialKey = "crosspromo";
    InterstitialAfterMission::skipAd = true;
    // The first attempt uses up the skip and shows nothing, the second shows one, and the third
    // load, with no attempt before it, adds none.
    for (auto [isArmed, expected] : {std::pair{true, 0}, {true, 1}, {false, 1}}) {
        if (isArmed) advert->TryShowAfterLevelLoaded();
        Play("level00");
        Pass(5);
        EXPECT_EQ(shown, expected);
    }
}

TEST_F(InterstitialsTest, TheConfigurationMayNameTheOneAfterMissions) {
    Handle<InterstitialAfterMission> advert = Create()->Add<InterstitialAfterMission>();
    for (auto [key, expected] : {std::pair{"", 0}, {"crosspromo", 1}}) {
        Core::Config()->Update(*Nembrio::Serialization::Json::GetPropertyTreeFromJson(
            std::string(R"({"lotmark_appServices": {"advertAfterMission": ")") + key + "\"}}"));
        // The component has no key of its own here, so the configuration has to be updated before
        // this call.
        advert->TryShowAfterLevelLoaded();
        Play("level00");
        Pass(5);
        EXPECT_EQ(shown, expected);
    }
}

TEST_F(InterstitialsTest, NoneCoversTheRequestForARating) {
    Handle<InterstitialAfterMission> advert = Create()->Add<InterstitialAfterMission>();
    advert->interstitialKey = "crosspromo";
    // Otherwise set up as in the tests where one shows, so the flag alone accounts for the zero.
    RateMe::RateMeInProgress = true;
    advert->TryShowAfterLevelLoaded();
    Play("level00");
    Pass(5);
    EXPECT_EQ(shown, 0);
}

} // namespace

} // namespace Lotmark::Gameplay
