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
#include "tests/app/offer/OfferTest.h"

namespace Lotmark {

using namespace engine;
using Outcome = partners::SimulatedNetwork::Outcome;
using Result = Nembrio::Advertisements::VideoPlaybackResult;

namespace {

struct Habit {
    const char* name;
    double chance;      // of having an advert
    double loadSeconds; // until they say so
    Outcome outcome;
};

// Plays while all networks have the same bad habit.
class LongUnreliablePartners : public OfferTest, public testing::WithParamInterface<Habit> {
protected:
    LongUnreliablePartners() {
        PM::Surroundings::Permit();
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

    void ExpectToDriveWithSound() {
        player.Wait(1);
        if (OutsideScreen::IsAnyOpen()) player.Press("Close"); // one of our own promotion steps in
        player.WaitUntil("the game", [] { return !OutsideScreen::IsAnyOpen(); });
        player.Wait(1);
        EXPECT_FALSE(Core::Activity()->IsEntered()) << "the game is blocked and mute";
        EXPECT_FALSE(application.IsPaused());
        const Vector3 before = Car()->Transform().Position();
        player.Hold(std::exchange(goesBack, !goesBack) ? "Brake" : "Throttle", 2);
        EXPECT_GT(Distance(Car()->Transform().Position(), before), 0.3);
    }

    bool goesBack = false; // every other time, so that nothing is in his way
};

INSTANTIATE_TEST_SUITE_P(, LongUnreliablePartners,
                         testing::Values(Habit{"Refuses", 0, 0.5, Outcome::Ask},
                                         Habit{"FailsOnScreen", 1, 0.5, Outcome::Failed},
                                         Habit{"AnswersLate", 1, 45, Outcome::Seen},
                                         Habit{"NeverAnswers", 1, 1e6, Outcome::Ask}),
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
        EXPECT_EQ(answers, 1);
        ExpectToDriveWithSound();
    }
}

} // namespace Lotmark
