/*
 * Drives for ten minutes of unscaled time while the partners misbehave, to check that they do not
 * leave the game blocked, mute or paused. Each parameterised fixture gives one bad habit to its
 * simulated partners, and its test then repeats the same round: ask them for something, then let
 * ExpectToDriveWithSound() check that the car still moves. The habits cover refusal, failure, late
 * answers and none at all.
 */
#include "engine/device/OutsideScreen.h"
#include "framework/core/services/IActivityService.h"
#include "framework/core/services/IAdvertsService.h"
#include "framework/plugins/adverts/IVideos.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/partners/SimulatedAdBuddiz.h"
#include "pluginmanager/partners/SimulatedLeadbolt.h"
#include "pluginmanager/partners/SimulatedMdotM.h"
#include "pluginmanager/partners/SimulatedMediation.h"
#include "pluginmanager/partners/SimulatedPlatform.h"
#include "pluginmanager/partners/SimulatedSocialNetwork.h"
#include "tests/app/offer/OfferTest.h"
#include "tests/support/player/ProfileWindow.h"

namespace Lotmark {

using namespace engine;
using Outcome = partners::SimulatedNetwork::Outcome;
using Result = Nembrio::Advertisements::VideoPlaybackResult;

namespace {

class UnreliableTest : public OfferTest {
protected:
    UnreliableTest() { PM::Surroundings::Permit(); }

    // Clears away a promotion if one is open, then demands that the activity is not entered, the
    // application not paused and the car able to move more than 0.3 in two seconds. Its waits and
    // the drive take at least 4 s, which callers can count on.
    void ExpectToDriveWithSound() {
        player.Wait(1);
        if (OutsideScreen::IsAnyOpen()) player.Press("Close"); // one of our own promotion steps in
        player.WaitUntil("the game", [] { return !OutsideScreen::IsAnyOpen(); });
        player.Wait(1);
        EXPECT_FALSE(Core::Activity()->IsEntered()) << "the game is blocked and mute";
        EXPECT_FALSE(application.IsPaused());
        const Vector3 before = Car()->Transform().Position();
        // std::exchange returns the old value and stores its opposite: the first call finds false
        // and drives forwards, the second finds true and holds the brake, which takes the car back
        // again.
        player.Hold(std::exchange(goesBack, !goesBack) ? "Brake" : "Throttle", 2);
        EXPECT_GT(Distance(Car()->Transform().Position(), before), 0.3);
    }

    bool goesBack = false; // every other time, so that nothing is in his way
};

struct Habit {
    const char* name;
    double chance;      // of having an advert
    double loadSeconds; // until they say so
    Outcome outcome;
};

// Plays while all networks have the same bad habit.
class LongUnreliablePartners : public UnreliableTest, public testing::WithParamInterface<Habit> {
protected:
    LongUnreliablePartners() {
        using namespace partners;
        for (SimulatedNetwork* network : {static_cast<SimulatedNetwork*>(&SimulatedMediation::Get()),
                                          static_cast<SimulatedNetwork*>(&SimulatedLeadbolt::Get()),
                                          static_cast<SimulatedNetwork*>(&SimulatedMdotM::Get()),
                                          static_cast<SimulatedNetwork*>(&SimulatedAdBuddiz::Get())}) {
            network->chance = GetParam().chance;
            network->loadSeconds = GetParam().loadSeconds;
            network->outcome = GetParam().outcome;
        }
    }
};

// 1e6 s are more than eleven days, so that network stays silent for the whole test; 45 s is well
// past the 8 s after which the test wants its answer. The names become part of the test names, so
// they must be unique and made of letters and digits.
INSTANTIATE_TEST_SUITE_P(, LongUnreliablePartners,
                         testing::Values(Habit{"Refuses", 0, 0.5, Outcome::Ask},
                                         Habit{"FailsOnScreen", 1, 0.5, Outcome::Failed},
                                         Habit{"AnswersLate", 1, 45, Outcome::Seen},
                                         Habit{"NeverAnswers", 1, 1e6, Outcome::Ask}),
                         [](const auto& info) { return info.param.name; });

struct Manner {
    const char* name;
    partners::SimulatedPlatform::Outcome gameServices;
    partners::SimulatedSocialNetwork::Outcome network;
    double answerSeconds;
};

// Plays while the game services and the social network have the same bad habit.
class LongUnreliableAccounts : public UnreliableTest, public testing::WithParamInterface<Manner> {
protected:
    LongUnreliableAccounts() {
        auto& gameServices = partners::SimulatedPlatform::Get();
        auto& network = partners::SimulatedSocialNetwork::Get();
        gameServices.outcome = GetParam().gameServices;
        network.outcome = GetParam().network;
        gameServices.answerSeconds = network.answerSeconds = GetParam().answerSeconds;
    }
};

using GameServices = partners::SimulatedPlatform::Outcome;
using Network = partners::SimulatedSocialNetwork::Outcome;

INSTANTIATE_TEST_SUITE_P(, LongUnreliableAccounts,
                         testing::Values(Manner{"Refuse", GameServices::Declined, Network::Declined, 0},
                                         Manner{"Fail", GameServices::Declined, Network::Offline, 0.5},
                                         Manner{"AnswerLate", GameServices::Accepted, Network::Accepted, 12},
                                         Manner{"NeverAnswer", GameServices::Accepted, Network::Accepted,
                                                1e6}),
                         [](const auto& info) { return info.param.name; });

} // namespace

TEST_P(LongUnreliablePartners, HoldNobodyUpForTenMinutes) {
    DriveOffAt("kerbside");
    for (double end = Clock::UnscaledTime() + 600; Clock::UnscaledTime() < end;) {
        LeaveAMission();
        ExpectToDriveWithSound();
        PM::PluginManager::ResetAdsDelay();
        PM::PluginManager::ShowAdWithVariant("AFTER_MISSION");
        ExpectToDriveWithSound();
        int answers = 0;
        Core::Adverts()->Videos().Show("videoForCrate", "", [&](const std::string&, Result) { ++answers; });
        player.Wait(8);
        // Exactly one answer within 8 s, whatever the networks do: none would keep the asker
        // waiting, two could pay him twice. For late and silent networks the game has to answer in
        // their place.
        EXPECT_EQ(answers, 1);
        ExpectToDriveWithSound();
    }
}

TEST_P(LongUnreliableAccounts, HoldNobodyUpForTenMinutes) {
    DriveOffAt("kerbside");
    for (double end = Clock::UnscaledTime() + 600; Clock::UnscaledTime() < end;) {
        OpenProfile(player);
        player.Press(player.Sees("name.signIn") ? "SignIn" : "SignOut"); // also after he got no answer
        for (const char* panel : {"Leaderboards", "Achievements"}) {
            player.Press(panel);
            player.Wait(1);
            // Depending on the manner the panel may never come, so closing it is optional.
            if (OutsideScreen::IsAnyOpen()) player.Press("Buttons/Back");
            player.WaitUntil("the profile", [] { return !OutsideScreen::IsAnyOpen(); });
        }
        player.Back();
        // Four rounds of 5 s and at least 4 s of driving make 36 s or more, so an answer that
        // takes 12 s arrives while he is on the road, where it may no longer open anything.
        for (int i = 0; i < 4; ++i) {
            player.Wait(5);
            // Checked before ExpectToDriveWithSound(), which would close such a screen and so hide
            // it.
            EXPECT_FALSE(OutsideScreen::IsAnyOpen()) << "what he asked for long ago comes while he drives";
            ExpectToDriveWithSound();
        }
    }
}

} // namespace Lotmark
