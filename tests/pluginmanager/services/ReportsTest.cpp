/*
 * Checks the reports about adverts and revenue: which requests reach a test server, what they tell
 * about the player with and without his consent, and how revenue becomes a conversion value. Where
 * a server is wanted from the start, ReportTo() names it before Begin(). Requests arrive later
 * than the calls that cause them, so the tests wait for a number of them. What must outlast the
 * game lies in the preferences, where the tests look too.
 */
#include "engine/base/Text.h"
#include "engine/device/AdvertisingId.h"
#include "engine/device/Device.h"
#include "framework/plugins/consent/IConsentService.h"
#include "pluginmanager/services/AdImpressionTracker.h"
#include "pluginmanager/services/PMAdTracker.h"
#include "pluginmanager/spare/MidCoreConversionReporter.h"
#include "tests/pluginmanager/support/AdvertsTest.h"
#include "tests/support/TestServer.h"

namespace PM {
namespace {

using namespace engine;
using namespace Nembrio::Privacy;

class ReportsTest : public AdvertsTest {
protected:
    void ReportTo(const std::string& key, const std::string& address) {
        AddContent("Partners/Server/main.xml", "<config><" + key + ">" + address + "</" + key + "></config>");
    }
    static void Display(const std::string& provider, PMAdType type = PMAdType::Interstitial) {
        PMAdTracker::Instance()->TrackDisplay(provider, type, "", "AFTER_MISSION", "");
    }
    // Brings up the services with the game's own configuration; the tests that ask for
    // IConsentService need this first.
    void StartServices() {
        UseConfig(*ReadText(*folders.FindContent("Core/config/data.json")));
        StartGame();
        RunSeconds(0.5);
    }
    // Counts from the server's beginning, so a caller gives the total and not the number still to
    // come.
    void WaitFor(std::size_t requests) {
        WaitUntil([&] { return server.Requests().size() >= requests; });
    }

    TestServer server;
};

TEST_F(ReportsTest, AReportNamesTheAdvertAndNobodyWhoHasNotAgreed) {
    ReportTo("PM_AD_TRACKER_URL", server.Address("") + ";https://second.example");
    Begin();
    // Waiting after each call fixes the order, so the requests can be checked by index.
    WaitFor(1);
    Display("ss");
    WaitFor(2);
    PMAdTracker::Instance()->TrackClick("SS", PMAdType::Video, "a b&c", "shop", "red");
    WaitFor(3);
    const std::string player =
        "r=f313feef5eb80eb7312ea657d4ac1500&User=0&App=town.drive&Platform=android&Geo=xx";
    std::vector<TestRequest> requests = server.Requests();
    EXPECT_EQ(requests[0].path, "/trackcp/installed");
    EXPECT_EQ(requests[0].query, player);
    EXPECT_EQ(requests[1].path, "/trackcp/displayed");
    // Small letters in ss become SS. The interstitial displayed once has Repetition=1, the video
    // not displayed so far has 0.
    EXPECT_EQ(requests[1].query,
              player + "&Provider=SS&Ads=&Type=in&Placement=AFTER_MISSION&Variant=&Repetition=1");
    EXPECT_EQ(requests[2].path, "/trackcp/clicked");
    EXPECT_EQ(requests[2].query,
              player + "&Provider=SS&Type=vi&From=a%20b%26c&Placement=shop&Variant=red&Repetition=0");
}

TEST_F(ReportsTest, WithoutAServerAdvertsAreCountedAndTheInstallWaits) {
    Begin();
    // Ten of each kind make 20; the banner that follows is not counted.
    for (int i = 0; i < 20; ++i) Display("SS", i % 2 ? PMAdType::Video : PMAdType::Interstitial);
    Display("SS", PMAdType::Banner);
    EXPECT_EQ(preferences.GetInt("pm_displayed_ads_count"), 20);
    EXPECT_FALSE(preferences.Has("PM_AT_FIRST_START"));
    // Although configured twice, the address releases the waiting install once; the half second
    // gives a second request time to show up.
    for (int i = 0; i < 2; ++i) Configure({{"PM_AD_TRACKER_URL", server.Address("")}});
    WaitFor(1);
    RunSeconds(0.5);
    EXPECT_EQ(server.Requests().size(), 1u);
}

// A machine whose system lets adverts know the player.
class OpenMachine : public AdvertisingId {
public:
    Answer<AdvertisingIdInfo> Fetch() override { return Answer<AdvertisingIdInfo>::Given(Current()); }
    AdvertisingIdInfo Current() override {
        AdvertisingIdInfo info;
        info.id = "someone";
        return info;
    }
};

TEST_F(ReportsTest, EachAnswerAboutStatisticsCountsFromTheNextReportOn) {
    OpenMachine machine;
    Device::Use<AdvertisingId>(machine);
    ReportTo("PM_AD_TRACKER_URL", server.Address(""));
    StartServices();
    Begin();
    WaitFor(1);
    auto consents = Core::GetService<IConsentService>();
    for (auto [status, player] : {std::pair(ConsentStatus::Granted, "&User=someone&"),
                                  std::pair(ConsentStatus::Denied, "&User=0&")}) {
        consents->SetConsentStatus(ConsentType::Analytics, status);
        // Raised by hand after the status is set, so a listener that looks the status up finds the
        // new one.
        consents->ConsentStatusChanged.Raise(ConsentType::Analytics, status);
        std::size_t earlier = server.Requests().size();
        Display("SS");
        WaitFor(earlier + 1);
        std::string query = server.Requests().back().query;
        EXPECT_TRUE(Contains(query, player)) << query;
        // With consent the value beginning f313feef is gone from the report; after the refusal it
        // is back and User is 0.
        EXPECT_EQ(Contains(query, "f313feef"), status == ConsentStatus::Denied) << query;
    }
}

TEST_F(ReportsTest, StatisticsLearnWhatTheFirstDayHasBrought) {
    GiveConsent();
    StartServices();
    Begin();
    // A revenue of 0.3 makes a conversion value of 20, which the statistics of the next video
    // carry. rfind() finds the last entry about one.
    ConversionReporter::Instance()->UpdateConversionValue(0.3f);
    Display("SS", PMAdType::Video);
    std::string lines = ReadText(folders.data / "analytics.jsonl").value_or("");
    std::string last = lines.substr(lines.rfind("ad_video"));
    EXPECT_TRUE(Contains(last, R"("skad_conversion_value":"20")")) << lines;
}

class ImpressionsTest : public ReportsTest {
protected:
    // Makes a new tracker each time, as a restart would; it picks up what an earlier one has left
    // waiting.
    Handle<AdImpressionTracker> StartTracker() {
        auto tracker = Create()->Add<AdImpressionTracker>();
        tracker->Initialize();
        return tracker;
    }
    JsonValue Sent(std::size_t index) { return JsonValue::Read(server.Requests()[index].body); }
    static void Track(AdImpressionTracker& tracker, const std::string& unit) {
        tracker.TrackImpression(JsonValue::Object({{"adUnit", unit}}), "IronSource", 0.1);
    }
};

TEST_F(ImpressionsTest, ARecordComesAgainUntilItIsTaken) {
    ReportTo("PM_IMPRESSION_SERVER", server.Address(""));
    // Atomic because the server may answer on another thread than the test's.
    std::atomic<int> tries = 0;
    server.On("/send-data/ironsource/v1", [&](const TestRequest&) {
        int number = ++tries;
        // Neither a page that is not JSON nor a 503 counts as taken, so the record is sent a third
        // time.
        if (number == 1) return TestReply("<html>");
        return number == 2 ? TestReply("", 503) : TestReply(R"({"status":"ok"})");
    });
    Begin();
    Handle<AdImpressionTracker> tracker = StartTracker();
    Track(*tracker, "video");
    std::vector<double> times;
    for (std::size_t count = 1; count <= 3; ++count) {
        WaitUntil([&] { return server.Requests().size() >= count; }, 0.01);
        times.push_back(Clock::GameTime());
        // The time is that of the impression, so it stays the same in each attempt. The pauses
        // between them grow from about 1 second to about 8.
        EXPECT_EQ(Sent(count - 1)["event_timestamp"], Sent(0)["event_timestamp"]);
    }
    EXPECT_NEAR(times[1] - times[0], 1, 0.5);
    EXPECT_NEAR(times[2] - times[1], 8, 0.5);
    EXPECT_EQ(Sent(0)["app_id"].Text(), "town.drive");
    EXPECT_EQ(Sent(0)["appsflyer_id"].Text(), "");
    WaitUntil([] { return !preferences.Has("MP_IMP_LIST"); });
}

TEST_F(ImpressionsTest, WhatWaitsForgetsThePlayerAfterHisNo) {
    ReportTo("PM_IMPRESSION_SERVER", server.Address(""));
    GiveConsent();
    StartServices();
    Begin();
    Handle<AdImpressionTracker> tracker = StartTracker(); // the server knows no such page yet
    Track(*tracker, "video");
    WaitFor(1);
    EXPECT_NE(Sent(0)["appsflyer_id"].Text(), "");
    // The record was made while he agreed, but the answer that holds when it is sent again
    // decides, so the next attempt goes out without the id.
    Core::GetService<IConsentService>()->SetConsentStatus(ConsentType::Analytics, ConsentStatus::Denied);
    WaitFor(2);
    EXPECT_EQ(Sent(1)["appsflyer_id"].Text(), "");
}

TEST_F(ImpressionsTest, WhatIsPendingOutlastsTheGameInItsOrder) {
    ReportTo("PM_IMPRESSION_SERVER", server.Address(""));
    Begin();
    Handle<AdImpressionTracker> tracker = StartTracker(); // the server knows no such page yet
    Track(*tracker, "first");
    Track(*tracker, "second");
    WaitFor(1);
    tracker->DestroyNow();
    server.On("/send-data/ironsource/v1", TestReply(R"({"status":"ok"})"));
    // Failed attempts stay in the server's count. From here on the two old records come before the
    // new one, in a request each.
    std::size_t earlier = server.Requests().size();
    Track(*StartTracker(), "third");
    WaitFor(earlier + 3);
    for (int i = 0; const char* unit : {"first", "second", "third"})
        EXPECT_EQ(Sent(earlier + i++)["adUnit"].Text(), unit);
    // Three times 0.1 need not be exactly 0.3 in binary floating point, so three characters are
    // compared.
    EXPECT_EQ(preferences.GetText("HC_LIFETIME_REVENUE").substr(0, 3), "0.3");
}

// A lack of a server must not let a list of unsent records build up.
TEST_F(ImpressionsTest, WithoutAServerOnlyTheRevenueIsKept) {
    Begin();
    Track(*StartTracker(), "video");
    EXPECT_EQ(preferences.GetText("HC_LIFETIME_REVENUE"), "0.1");
    EXPECT_FALSE(preferences.Has("MP_IMP_LIST"));
}

class ConversionTest : public PluginManagerTest {
protected:
    // The last one since the call before, or -1.
    int Value() { return std::exchange(value, -1); }

    // Conversion values start at 0 here, even for a revenue of -1, so -1 can mean that nothing was
    // told.
    int value = -1;
    Subscription follow = ConversionReporter::ConversionValueUpdate.Add([this](int now) { value = now; });
};

TEST_F(ConversionTest, OnlyTheFirstDayCounts) {
    ConversionReporter reporter;
    EXPECT_EQ(Value(), 0);
    EXPECT_EQ(preferences.GetText("HC_FIRST_START_DATE"), "5249267474427387904");
    // The amount is a total and not an addition. Steps grow coarser: from 0.3 to 0.5 the value
    // rises by 10, from 1.5 to 3 by 5.
    for (auto [revenue, expected] : std::initializer_list<std::pair<float, int>>{
             {-1, 0}, {0.05f, 5}, {0.3f, 20}, {0.5f, 30}, {1.5f, 56}, {3, 61}}) {
        reporter.UpdateConversionValue(revenue);
        EXPECT_EQ(Value(), expected) << revenue;
    }
    reporter.IapPurchased(1);
    EXPECT_EQ(Value(), 62);
    reporter.SubscriptionPurchased(1);
    reporter.UpdateConversionValue(3);
    EXPECT_EQ(Value(), -1) << "the first purchase settles it";

    // With the mark of the purchase gone, the silence that follows can come from the date alone.
    preferences.Delete("HC_HAVE_PURCHASE");
    Clock::SetUtcNow(DateTime(2021, 6, 2));
    ConversionReporter nextDay;
    nextDay.UpdateConversionValue(0.3f);
    nextDay.IapPurchased(1);
    EXPECT_EQ(Value(), -1);
}

TEST_F(ConversionTest, TheQuietOneAnswersByWiderSteps) {
    MidCoreConversionReporter reporter;
    Value();
    ConversionReporter::Instance()->UpdateConversionValue(3);
    EXPECT_EQ(Value(), -1);
    EXPECT_TRUE(reporter.IsFirst24Hours());
    // The value is worked out from the stored revenue. From 0.1 to 1 it climbs by 9, from 10 to
    // 19; after that 1.15 still gives 19 and 1.2 gives 20.
    for (auto [revenue, expected] : std::initializer_list<std::pair<float, int>>{
             {0.1f, 10}, {0.2f, 11}, {1, 19}, {1.15f, 19}, {1.2f, 20}, {87.5f, 30}, {100, 31}}) {
        preferences.SetFloat("HC_CR_LifeTimeRevenue", revenue);
        EXPECT_EQ(MidCoreConversionReporter::GetConversionValue(), expected) << revenue;
    }
    // The mark outweighs the revenue of 100 still stored, which gave 31.
    preferences.SetInt("HC_HAVE_PURCHASE", 1);
    EXPECT_EQ(MidCoreConversionReporter::GetConversionValue(), 63);
}

} // namespace
} // namespace PM
