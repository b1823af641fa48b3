/*
 * Checks small guards and measures that the rest of the plug-in manager leans on: log levels, the
 * resting of failing networks, activity counts, frame rate, time notes and version numbers. The
 * tests run on the core fixture without starting the manager. Much of what they check is static
 * state, so the order of calls within a test matters, and time passes only as the tests run
 * seconds or frames.
 */
#include "engine/base/Text.h"
#include "pluginmanager/common/FrameRate.h"
#include "pluginmanager/common/PMActivityTracker.h"
#include "pluginmanager/common/PMAdSemafor.h"
#include "pluginmanager/common/PMLogger.h"
#include "pluginmanager/common/Surroundings.h"
#include "pluginmanager/common/Version.h"
#include "pluginmanager/spare/TimeMeasurement.h"
#include "tests/support/CoreTest.h"

namespace PM {
namespace {

using namespace engine;

using GuardsTest = Nembrio::CoreTest;

TEST_F(GuardsTest, ALineThatNobodyReadsIsNeverPutTogether) {
    // One row holds a word of the configuration and what is written at that level.
    struct Case {
        std::string_view word;
        bool low, standard, high, warning;
    };
    Surroundings::isForTesters = true;
    PMLogger::EnableDebug();
    // The words are compared with their case, so "low" is unknown and gives the same level as
    // "NORMAL".
    for (const Case& wanted : {Case{"LOW", true, true, true, true},
                               {"NORMAL", false, true, true, true},
                               {"HIGHEST", false, false, true, true},
                               {"low", false, true, true, true}}) {
        PMLogger::SetLogsToShow(PMLogger::LevelOf(wanted.word));
        EXPECT_EQ(PMLogger::Writes(LogPriority::Low), wanted.low) << wanted.word;
        EXPECT_EQ(PMLogger::Writes(LogPriority::Standard), wanted.standard) << wanted.word;
        EXPECT_EQ(PMLogger::Writes(LogPriority::High), wanted.high) << wanted.word;
        EXPECT_EQ(PMLogger::WritesWarnings(), wanted.warning) << wanted.word;
    }
    LogCollector lines;
    PMLogger::Info("seen");
    // A text given as a function is built only if its line will be written. The loop ended at the
    // standard level, so this low line is dropped, and a call of the function would throw.
    PMLogger::Info([]() -> std::string { throw std::logic_error("put together"); }, LogPriority::Low);
    PMLogger::DisableDebug();
    PMLogger::Warning([]() -> std::string { throw std::logic_error("put together"); });
    Surroundings::isForTesters = false;
    PMLogger::EnableDebug();
    PMLogger::StackTrace("a player never sees this");
    std::vector<LogLine> written = lines.Take();
    // Of the four attempts above only "seen" may arrive.
    ASSERT_EQ(written.size(), 1u);
    EXPECT_EQ(written[0].text, "INFO : seen");
}

TEST_F(GuardsTest, ANetworkThatKeepsFailingRestsForAWhile) {
    PMAdSemafor guard("BANNER");
    EXPECT_FALSE(guard.IsAdBanned("SS"));
    // Asking also changes the state. BanAd is the first failure, the next question still gets no
    // but counts as the second, and the question after that finds the network banned. A question
    // before any failure counts nothing.
    guard.BanAd("SS");
    EXPECT_FALSE(guard.IsAdBanned("SS")) << "which counts as the second failure";
    EXPECT_TRUE(guard.IsAdBanned("SS"));
    // The ban still holds after 14 seconds and is over after 15.1.
    RunSeconds(14);
    EXPECT_TRUE(guard.IsAdBanned("SS"));
    RunSeconds(1.1);
    EXPECT_FALSE(guard.IsAdBanned("SS"));
    EXPECT_FALSE(guard.IsAdBanned("SS")) << "it starts clean";
}

TEST_F(GuardsTest, TestersSeeTheLastTenActivitiesAndHowOftenGamesWereShown) {
    // Eleven activities go in, T0 to T10. Ten are kept, so T0 falls out and T1 becomes the oldest.
    for (int i = 0; i < 11; ++i)
        PMActivityTracker::StartTrackPluginActivityAndGetId(PMActivityType::ShowBanner,
                                                            "T" + std::to_string(i));
    EXPECT_EQ(PMActivityTracker::LastAdDisplayed(), "show_banner T10");
    EXPECT_EQ(PMActivityTracker::Last10AdsDisplayed().size(), 10u);
    EXPECT_EQ(PMActivityTracker::Last10AdsDisplayed().front(), "show_banner T1");

    PMActivityTracker::TrackAppImpression("a.b", PMImpressionType::ScreenAd);
    PMActivityTracker::TrackAppImpression("a.b", PMImpressionType::All);
    // Asking for All adds up the showings of both kinds, here 1 + 1, while ScreenAd counts its own
    // alone. Requests are counted apart from showings.
    EXPECT_EQ(PMActivityTracker::CheckImpressionCount("a.b", PMImpressionType::All), 2);
    EXPECT_EQ(PMActivityTracker::CheckImpressionCount("a.b", PMImpressionType::ScreenAd), 1);
    EXPECT_EQ(PMActivityTracker::CheckRequestCount("a.b", PMImpressionType::All), 0);
}

TEST_F(GuardsTest, TheFrameRateIsMeasuredInRealTime) {
    Handle<FrameRate> rate = Create()->Add<FrameRate>();
    // Game time stands still from here on, so a rate taken from it could not be measured.
    Clock::SetTimeScale(0);
    // 100 frames of 0.02 seconds last 2 seconds at 50 a second, and the 20 frames of 0.1 below
    // last 2 more at 10 a second.
    RunFrames(100, 0.02);
    EXPECT_NEAR(rate->LastMeasured(), 50, 0.5);
    RunFrames(20, 0.1);
    EXPECT_NEAR(rate->LastMeasured(), 10, 0.5);
    EXPECT_NEAR(rate->Lowest(), 10, 0.5);
    EXPECT_NEAR(rate->Highest(), 50, 0.5);
    EXPECT_NEAR(rate->Average(), 30, 3) << "120 frames in 4 seconds";
    rate->ResetLowest(0, 1);
    EXPECT_NEAR(rate->Lowest(), 50, 0.5);
    Clock::SetTimeScale(1);
}

TEST_F(GuardsTest, ANoteTellsHowLongAfterTheLastOneItCame) {
    LogCollector lines;
    TimeMeasurement::Log("first");
    RunSeconds(75);
    TimeMeasurement::Log("second");
    std::vector<LogLine> written = lines.Take();
    // Each note writes two lines, the whole time and then the time since the last note, which is 0
    // for the first.
    ASSERT_EQ(written.size(), 4u);
    EXPECT_EQ(written[1].text, "PERIOD TIME :: 0 | first");
    EXPECT_TRUE(written[2].text.starts_with("TIME :: 0:1:15")) << written[2].text;
    EXPECT_TRUE(written[3].text.starts_with("PERIOD TIME :: 75")) << written[3].text;
}

TEST_F(GuardsTest, VersionsCompareByTheirNumbers) {
    // As texts "1.10" would come before "1.9". In the next line the shorter version is the lower
    // one, so a missing part is less than a zero.
    EXPECT_LT(*Version::Read("1.9"), *Version::Read("1.10"));
    EXPECT_LT(*Version::Read("1.0"), *Version::Read("1.0.0"));
    EXPECT_EQ(Version::Read(sdkVersion)->ToText(), sdkVersion);
    // A version needs two to four parts, each a number without a sign. Anything else gives no
    // version.
    for (std::string_view text : {"", "1", "1.x", "1.-2", "1.2.3.4.5", "1."})
        EXPECT_FALSE(Version::Read(text)) << text;
}

} // namespace
} // namespace PM
