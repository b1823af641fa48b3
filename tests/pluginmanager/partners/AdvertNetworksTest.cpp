/*
 * Plays adverts of four simulated networks and writes what they tell, mixed with the pauses of the
 * game, into one string. A test sets the outcome, shows an advert, lets a second pass and compares
 * the string, which checks order and number at once. The networks are shared objects reached
 * through Get, so the fixture gives them known settings before each test and holds its
 * subscriptions as long as it lives.
 */
#include "engine/device/OutsideScreen.h"
#include "engine/scene/Application.h"
#include "pluginmanager/partners/SimulatedAdBuddiz.h"
#include "pluginmanager/partners/SimulatedLeadbolt.h"
#include "pluginmanager/partners/SimulatedMdotM.h"
#include "pluginmanager/partners/SimulatedMediation.h"

#include "tests/support/EngineTest.h"

namespace partners {

using namespace engine;

namespace {

// Notes each "paused" and "resumed" between what the networks tell.
class AdvertNetworks : public EngineTest {
protected:
    AdvertNetworks() {
        // Fixed settings in place of chance and waiting, so that each string can be compared
        // exactly.
        for (SimulatedNetwork* network : networks) {
            network->chance = 1;
            network->loadSeconds = 0;
            network->error = "why";
        }
        mediation.rewardSeconds = 0;
        // "(" is a pause and ")" the return, so "(opened )closed " means that the advert opened
        // while the game was paused and closed after it had resumed.
        kept.push_back(application.paused.Add([this](bool isPaused) { told += isPaused ? "(" : ")"; }));
        Note(mediation.interstitialOpened, "opened ");
        Note(mediation.interstitialClicked, "clicked ");
        Note(mediation.interstitialClosed, "closed ");
        Note(mediation.videoOpened, "opened ");
        Note(mediation.videoClosed, "closed ");
        kept.push_back(mediation.videoRewarded.Add([this](const std::string&) { told += "rewarded "; }));
        kept.push_back(mediation.interstitialShowFailed.Add([this](const std::string& why) { told += why; }));
        kept.push_back(mediation.videoShowFailed.Add([this](const std::string& why) { told += why; }));
        kept.push_back(leadbolt.moduleLoaded.Add([this](const std::string&) { told += "opened "; }));
        kept.push_back(
            leadbolt.mediaFinished.Add([this](bool wasSeen) { told += wasSeen ? "seen " : "left "; }));
        kept.push_back(leadbolt.moduleClosed.Add([this](const std::string&) { told += "closed "; }));
        kept.push_back(leadbolt.moduleFailed.Add(
            [this](const std::string&, const std::string& why, bool) { told += why; }));
        Note(mdotM.willLeaveApplication, "clicked ");
    }

    void Note(Event<>& event, const char* words) {
        // The handler keeps the bare pointer to the words, so callers must pass text that outlives
        // the subscription, such as a literal.
        kept.push_back(event.Add([=, this] { told += words; }));
    }
    // All that was told within a second.
    std::string Told() {
        RunSeconds(1);
        // A screen left open would reach into the next case.
        EXPECT_FALSE(OutsideScreen::IsAnyOpen());
        // Taking the text also empties it, so each call returns only what is new since the last
        // one.
        return std::exchange(told, "");
    }

    SimulatedMediation& mediation = SimulatedMediation::Get();
    SimulatedLeadbolt& leadbolt = SimulatedLeadbolt::Get();
    SimulatedMdotM& mdotM = SimulatedMdotM::Get();
    SimulatedAdBuddiz& adBuddiz = SimulatedAdBuddiz::Get();
    std::array<SimulatedNetwork*, 4> networks = {&mediation, &leadbolt, &mdotM, &adBuddiz};
    std::string told;
    // Declared after the string, and therefore destroyed before it, so the subscriptions go before
    // the text their handlers write to.
    std::vector<Subscription> kept;
};

} // namespace

// What a phone would send to the background pauses the game exactly once, also when there is nothing to see.
// Whoever counts the returns of the player relies on it.
TEST_F(AdvertNetworks, EachAdvertEndsOnceAndPausesAsOnAPhone) {
    using enum SimulatedNetwork::Outcome;
    mediation.Start("key");
    auto interstitial = [&] { mediation.ShowInterstitial(); };
    auto video = [&] { mediation.ShowVideo(); };
    auto module = [&] { leadbolt.LoadModule("inapp"); };
    auto moduleVideo = [&] { leadbolt.LoadModule("video"); };
    struct Case {
        SimulatedNetwork::Outcome outcome;
        std::function<void()> show;
        const char* told;
    };
    // Interstitials of the mediation do not pause the game, while its videos and the modules do. A
    // failing video gives "()why": a pause and a return with nothing between, then the reason.
    // mdotM tells only of a click, and adBuddiz tells nothing and does not pause.
    const Case cases[] = {
        {Seen, interstitial, "opened closed "},
        {Clicked, interstitial, "opened clicked closed "},
        {Failed, interstitial, "why"},
        {Seen, video, "(opened )closed rewarded "},
        {Left, video, "(opened )closed "},
        {Failed, video, "()why"},
        {Seen, module, "(opened )closed "},
        {Failed, module, "()why"},
        {Seen, moduleVideo, "(opened )seen closed "},
        {Left, moduleVideo, "(opened )closed "},
        {Seen, [&] { mdotM.ShowInterstitial(); }, "()"},
        {Clicked, [&] { mdotM.ShowInterstitial(); }, "(clicked )"},
        {Seen, [&] { adBuddiz.ShowAd(); }, ""},
    };
    for (const Case& one : cases) {
        // Showing a module uses up what was cached, so everything is loaded anew for each case.
        // The Told below then throws away whatever the loading said.
        mediation.LoadInterstitial();
        leadbolt.CacheModule("inapp");
        leadbolt.CacheModule("video");
        Told();
        for (SimulatedNetwork* network : networks) network->outcome = one.outcome;
        one.show();
        // Reads the string itself, since Told would run frames first.
        EXPECT_EQ(told, "") << "nothing is told inside the call";
        // The loop variable is a reference into the array, so subtracting the array gives the
        // index of the case.
        EXPECT_EQ(Told(), one.told) << "case " << &one - cases;
    }
    // The last case showed neither module, so the cached video is still there. This call uses it
    // up, and the next one fails although the outcome is still Seen.
    leadbolt.LoadModule("video");
    Told();
    leadbolt.LoadModule("video");
    EXPECT_EQ(Told(), "()why") << "it was not cached";
}

TEST_F(AdvertNetworks, ARewardComesBeforeOrAfterTheClosing) {
    mediation.outcome = SimulatedNetwork::Outcome::Seen;
    mediation.Start("key");
    Told();
    // A negative delay puts the reward before the closing.
    mediation.rewardSeconds = -1;
    mediation.ShowVideo();
    EXPECT_EQ(Told(), "(opened )rewarded closed ");
    // Told covers one second. A reward due after 1.3 seconds is therefore missing from the first
    // call and turns up in the second.
    mediation.rewardSeconds = 1.3;
    mediation.ShowVideo();
    EXPECT_EQ(Told(), "(opened )closed ");
    EXPECT_EQ(Told(), "rewarded ");
}

} // namespace partners
