/*
 * Checks how adverts that cover the game are picked, shown and ended, with two test partners whose
 * behaviour each test chooses. Requests enter through PluginManager, walk over a configured
 * sequence of partners, and come back to the game as words: "will" when one is announced, then
 * "end" or "fail". Told returns these words and starts afresh. The later tests turn to loading
 * ahead, the rest between adverts, and the gate that decides which kinds may be shown at all.
 */
#include "engine/device/Device.h"
#include "engine/device/OutsideScreen.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/platform/AdvertGate.h"
#include "pluginmanager/platform/InterstitialAdverts.h"
#include "pluginmanager/platform/InterstitialCache.h"
#include "tests/pluginmanager/support/AdvertsTest.h"

namespace PM {
namespace {

using namespace engine;

using Outcome = TestProvider::Outcome;

class InterstitialsTest : public AdvertsTest {
protected:
    InterstitialsTest() {
        // The partners are added to the running manager, so Begin has to come first.
        Begin();
        one = AddPartner("ONE");
        two = AddPartner("TWO");
    }
    // The game has its sound back, and the next advert comes.
    void ExpectTheNextToShow() {
        // Overwrites the outcome of both partners. Whoever calls this in a loop must set the
        // outcome again for the next round.
        one->outcome = two->outcome = Outcome::EndsLater;
        PluginManager::ShowAdIfPossible();
        RunFrames(2);
        EXPECT_EQ(Told(), "will end");
    }

    Handle<TestProvider> one, two;
};

TEST_F(InterstitialsTest, HoweverOneEndsTheGameHearsItOnce) {
    struct {
        const char* name;
        Outcome outcome;
        const char* told;
    } cases[] = {{"all refuse", Outcome::Refuses, "will fail"},
                 {"it ends inside the call", Outcome::EndsInside, "will end"},
                 {"it fails inside the call", Outcome::FailsInside, "will fail"},
                 {"it ends", Outcome::EndsLater, "will end"},
                 {"it fails on screen", Outcome::FailsLater, "will fail"}};
    // Each of the five endings is tried in two game states and through two calls, twenty rounds in
    // all. Each round also shows that the one before left nothing behind that blocks the next
    // advert.
    for (const auto& [name, outcome, told] : cases) {
        SCOPED_TRACE(name);
        for (PM::GameState state : {PM::GameState::MainMenu, PM::GameState::Gameplay}) {
            PluginManager::SetGameState(state);
            // The plus turns each lambda into a plain function pointer. Two lambdas have different
            // types and could not stand in one list.
            for (auto show : {+[] { PluginManager::ShowAdIfPossible(); },
                              +[] { PluginManager::ShowCachedAdWithVariant("AFTER_MISSION"); }}) {
                one->outcome = two->outcome = outcome;
                show();
                RunFrames(3);
                EXPECT_EQ(Told(), told);
                EXPECT_FALSE(PluginManager::IsAdVisible());
                ExpectTheNextToShow();
            }
        }
    }
}

TEST_F(InterstitialsTest, EachEntryGetsItsTurnBeforeARequestFails) {
    one->outcome = two->outcome = Outcome::Refuses;
    PluginManager::ShowAdIfPossible();
    EXPECT_EQ(one->calls.size() + two->calls.size(), 4u) << "two entries and two second turns";
    Told();
    // ONE still refuses, so the walk passes it and stops at TWO.
    two->outcome = Outcome::Accepts;
    PluginManager::ShowAdIfPossible();
    EXPECT_EQ(InterstitialAdverts::LastAd()->Name(), "TWO");
    PluginManager::ShowAdIfPossible();
    // The first "will" belongs to TWO, which stays on screen. The second request gets its own
    // "will fail" and does not end the advert that is showing, whose "end" follows later.
    EXPECT_EQ(Told(), "will will fail") << "one at a time";
    two->End();
    EXPECT_EQ(Told(), "end");
}

TEST_F(InterstitialsTest, APageOfMoreGamesEndsAsAnAdvertDoes) {
    // NOBODY is no partner, so that page fails straight away. The last row fails only after both
    // partners have refused.
    for (auto [sequence, outcome, told] : {std::tuple("NOBODY", Outcome::EndsLater, "will fail"),
                                           {"ONE", Outcome::EndsLater, "will end"},
                                           {"ONE", Outcome::FailsLater, "will fail"},
                                           {"ONE;TWO", Outcome::Refuses, "will fail"}}) {
        Configure({{"MORE_GAMES_SEQUENCE", sequence}});
        one->outcome = two->outcome = outcome;
        PluginManager::ShowMoreGames();
        RunFrames(3);
        EXPECT_EQ(Told(), told) << sequence;
        ExpectTheNextToShow();
    }
}

// One that fails on screen makes room for another: which, the configuration says.
TEST_F(InterstitialsTest, AnotherMayTakeThePlaceOfOneThatFails) {
    // ONE is the only entry for ordinary adverts and TWO the only one for replacements, so it is
    // clear who was asked for what.
    Configure({{"PM_SAVE_CP", "FALSE"}, {"SAVE_ADS_SEQUENCE", "TWO"}, {"AD_SEQUENCE", "ONE"}});
    one->outcome = Outcome::FailsLater;
    PluginManager::ShowAdIfPossible();
    RunFrames(2);
    // The failure of ONE is not told while TWO takes over. The game hears one "will" for both and
    // a single ending, that of the replacement.
    EXPECT_EQ(Told(), "will");
    EXPECT_EQ(two->calls.back(), "ShowAd save");
    two->Fail();
    EXPECT_EQ(Told(), "fail") << "only one walk over that sequence";

    Configure({{"SAVE_ADS_SEQUENCE", ""}});
    // Now the replacement is CB, which neither sequence names, so it has to be there before ONE
    // fails.
    Handle<TestProvider> fixed = AddPartner("CB");
    PluginManager::ShowAdIfPossible();
    RunFrames(2);
    EXPECT_TRUE(fixed->IsAdShowed());
    fixed->Fail();
    EXPECT_EQ(Told(), "will fail") << "there is no partner RM";
}

TEST_F(InterstitialsTest, WhatWasWantedEarlyIsLoadedOnceAPartnerStarts) {
    // LATE is named first but does not exist yet when the variant is to be cached. The wish has to
    // be remembered until PartnerHasStarted, and then leads to exactly one call.
    Configure({{"AD_VARIANT_AFTER_MISSION", "LATE;ONE"}});
    PluginManager::CacheAdWithVariant("AFTER_MISSION");
    Handle<TestProvider> late = AddPartner("LATE");
    late->isCached = false;
    Platform().interstitialCache->PartnerHasStarted();
    EXPECT_EQ(late->calls, Texts{"CacheInterstitial AFTER_MISSION"});
    // LATE has nothing cached, so one partner of the sequence with an advert is enough.
    EXPECT_TRUE(PluginManager::IsAdCached("AFTER_MISSION")) << "ONE has an advert";
}

TEST_F(InterstitialsTest, ThereIsARestBetweenTwo) {
    // The second request comes at once and fails. After 40 seconds away and 4 in the game, 44 have
    // passed, which is still too few. Two more make 46, over the 45 demanded. Time away thus
    // counts, and the refused request at 44 does not start the rest again.
    Configure({{"DELAY_BETWEEN_ADS", "45"}, {"DISABLE_PM_BACKGROUND", "TRUE"}});
    one->outcome = two->outcome = Outcome::EndsInside;
    PluginManager::ShowAdIfPossible();
    PluginManager::ShowAdIfPossible();
    EXPECT_EQ(Told(), "will end will fail");
    Minimise(40); // an alert, as it pauses the game
    RunSeconds(4);
    PluginManager::ShowAdIfPossible();
    EXPECT_EQ(Told(), "will fail");
    RunSeconds(2);
    PluginManager::ShowAdIfPossible();
    EXPECT_EQ(Told(), "will end");
    // Lifts the rest at once, so no time has to pass before the next advert.
    PluginManager::ResetAdsDelay();
    PluginManager::ShowAdIfPossible();
    EXPECT_EQ(Told(), "will end");
}

class Question : public OutsideScreen {};

TEST_F(InterstitialsTest, WhatHoldsAdvertsBack) {
    using Kind = PMFunctionality;
    AdvertGate& gate = *Platform().advertGate;
    // Asks the gate for each kind and writes down those that pass, so that one comparison also
    // shows what is still allowed.
    auto passing = [&] {
        std::string kinds;
        if (gate.IsShowingAdsPossible(Kind::Interstitials)) kinds += "advert ";
        if (gate.IsShowingAdsPossible(Kind::OfferWalls)) kinds += "wall ";
        if (gate.IsShowingAdsPossible(Kind::Videos)) kinds += "video ";
        if (gate.IsShowingAdsPossible(Kind::MoreGames, true)) kinds += "games ";
        if (gate.IsShowingBannerPossible()) kinds += "banner ";
        return kinds;
    };
    const std::string all = "advert wall video games banner ";
    EXPECT_EQ(passing(), all);

    auto question = std::make_shared<Question>();
    OutsideScreen::Show(question);
    // The screen needs frames to open, whereas closing it below takes effect without any.
    RunFrames(2);
    EXPECT_EQ(passing(), "") << "the question of a purchase is open";
    question->Close();
    EXPECT_EQ(passing(), all);

    Surroundings::pretendedOnline = false;
    EXPECT_EQ(passing(), "banner ");
    Surroundings::pretendedOnline = true;

    // Blocking everything still leaves the page of more games. A video passes as well when the
    // last argument is true.
    PluginManager::BlockAllAds();
    EXPECT_EQ(passing(), "games ");
    EXPECT_TRUE(gate.IsShowingAdsPossible(Kind::Videos, false, false, true));
    PluginManager::UnlockAllAds();

    // The wait before the first advert holds back interstitials, offer walls and banners, but
    // neither videos nor more games. The third argument lets an interstitial through all the same.
    Configure({{"PM_DELAY_BEFORE_FIRST_AD", "1000"}});
    EXPECT_EQ(passing(), "video games ");
    EXPECT_TRUE(gate.IsShowingAdsPossible(Kind::Interstitials, false, true));
    Configure({{"PM_DELAY_BEFORE_FIRST_AD", "0"}});

    PluginManager::BlockAdsAfterBuyingInapp();
    EXPECT_EQ(passing(), "video games ");
}

TEST_F(InterstitialsTest, ARefusedVideoFailsInTheNextFrame) {
    PluginManager::BlockAllAds();
    PluginManager::ShowVideoForCoin("crate", "garage");
    // Inside the call nothing is told, so the caller has returned before it hears of the failure.
    EXPECT_EQ(Told(), "");
    RunFrames(1);
    EXPECT_EQ(Told(), "no-video");
}

} // namespace
} // namespace PM
