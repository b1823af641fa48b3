/*
 * Follows the player's consent through agreement, refusal, renewed agreement and renewed refusal,
 * and compares what three simulated partners record in each phase. GoOn causes the same kinds of
 * report every time, under a mark that names the phase. A report that is held back and sent too
 * late can thus be recognised by its mark.
 */
#include "engine/base/Text.h"
#include "framework/core/services/IPluginsService.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/partners/SimulatedAttribution.h"
#include "pluginmanager/partners/SimulatedGameStatistics.h"
#include "pluginmanager/partners/SimulatedSocialNetwork.h"
#include "pluginmanager/services/AppsFlyerProvider.h"
#include "pluginmanager/services/GameAnalyticsProvider.h"
#include "tests/support/player/PlayerTest.h"

namespace Lotmark {

using namespace engine;

namespace {

class RefusedStatistics : public PlayerTest {
protected:
    // Begins and ends on the start screen, so calls can follow each other. The last second leaves
    // time for the change to reach the partners before their calls are read.
    void Answer(std::string_view button) { // in the settings
        player.Press("Settings");
        player.WaitFor("UIGameplaySettings");
        player.Press("Consent");
        player.Press(button);
        player.WaitFor("UIGameplaySettings");
        player.Back();
        player.WaitFor("UIStartScreen");
        player.Wait(1);
    }
    // What the partners that count were told since the last call, each in one line.
    static std::string Told() {
        // The partners are read in a fixed order and their records emptied on the way. The refusal
        // text below relies on both: on the order for its lines, and on the emptying to hold this
        // phase alone.
        std::string told;
        for (partners::SimulatedPartner* partner : std::initializer_list<partners::SimulatedPartner*>{
                 &partners::SimulatedAttribution::Get(), &partners::SimulatedGameStatistics::Get(),
                 &partners::SimulatedSocialNetwork::Get()}) {
            for (const std::string& call : std::exchange(partner->calls, {})) told += call + "\n";
        }
        return told;
    }
    // Strips come and go, and bring money; the game reports what is done.
    void GoOn(const std::string& mark) {
        // Long enough for adverts to bring in revenue without help; the four reports after it each
        // take a different way to the partners.
        player.Wait(90);
        Core::Plugins()->Tracking().LogEvent(mark);
        Core::Plugins()->Tracking().LogGAEvent({mark});
        PM::AppsFlyerProvider::LogEvent(mark, "1");
        PM::AppsFlyerProvider::TrackVerifiedPurchaseEvent("key", mark, "signature", "1", "EUR", false);
    }
};

} // namespace

TEST_F(RefusedStatistics, NobodyEverHearsOfThatTime) {
    PM::Surroundings::Permit();
    // Reports something as soon as the core is initialized, before the start screen is reached.
    // The report must not be lost, as it is looked for after the first phase.
    Subscription beforeHisAnswer =
        Core::InitializationSucceeded.Add([] { PM::AppsFlyerProvider::LogEvent("early", "1"); });
    Begin();
    player.WaitFor("UIStartScreen");
    player.WaitUntil("the partners", [] {
        return PM::AppsFlyerProvider::IsInitialized() && PM::GameAnalyticsProvider::IsInitialized();
    });
    GoOn("first");
    std::string told = Told();
    // The proof that each way does work while consent holds; without it, the silence after a
    // refusal would mean nothing.
    for (const char* mark : {"SendEvent early", "SendEvent first", "AddDesignEvent first", "LogEvent first",
                             "SendAdRevenue", "ValidateAndSendPurchase key signature first"})
        EXPECT_TRUE(Contains(told, mark)) << mark;

    const std::string refusal = "AnonymizeUser true\nSetEventSubmission false\nSetAdvertiserTracking false\n"
                                "SetDataProcessingOptions [LDU] 0 0\n";
    Answer("no");
    GoOn("refused");
    // Compares the whole text, so one single report during the ninety seconds would fail here.
    // Only the changes of setting themselves may be heard.
    EXPECT_EQ(Told(), refusal);
    Answer("yes");
    GoOn("agreed");
    told = Told();
    EXPECT_TRUE(Contains(told, "AnonymizeUser false\n") && Contains(told, "SetEventSubmission true\n") &&
                Contains(told, "SetDataProcessingOptions [] 0 0\n"))
        << told;
    // What was done during the refusal must not be sent on later, when consent is given again.
    EXPECT_TRUE(Contains(told, "SendEvent agreed") && !Contains(told, "refused")) << told;
    // The second refusal follows an agreement given in the settings and must silence the partners
    // just as completely.
    Answer("no");
    GoOn("refused");
    EXPECT_EQ(Told(), refusal);
}

} // namespace Lotmark
