/*
 * Checks what is reported about players, purchases and adverts to the attribution and statistics
 * partners and to a subscription server. The partners are simulated and keep their calls as text,
 * which the tests count by its beginning or compare. Order matters: the parameter file is changed
 * before Begin(), and what is tracked before StartAttribution() is held back until then, unless
 * the parameters rule it out.
 */
#include "engine/base/Base64.h"
#include "engine/base/Cipher.h"
#include "engine/device/Preferences.h"
#include "pluginmanager/partners/SimulatedAttribution.h"
#include "pluginmanager/partners/SimulatedGameStatistics.h"
#include "pluginmanager/services/AppsFlyerProvider.h"
#include "pluginmanager/services/ExponeaProvider.h"
#include "pluginmanager/services/GameAnalyticsProvider.h"
#include "pluginmanager/services/SubscriptionReporter.h"
#include "tests/pluginmanager/support/AdvertsTest.h"
#include "tests/support/TestServer.h"

namespace PM {
namespace {

using namespace engine;
using partners::SimulatedAttribution;

class AttributionTest : public AdvertsTest {
protected:
    // The entry must stand in the text in just this spelling, without a space between the tags.
    // The value lands in front of whatever the string already holds.
    static void SetLocal(std::string& parameters, const std::string& key, const std::string& value) {
        const std::string place = "<key>" + key + "</key><string>";
        parameters.insert(parameters.find(place) + place.size(), value);
    }
    void ReportSubscriptions() {
        const std::string file = "PluginManager/AndroidParams/androidLocalParameters.xml";
        std::string parameters = *ReadText(*folders.FindContent(file));
        SetLocal(parameters, "PM_SUBSCRIPTION_URL", server.Address(""));
        SetLocal(parameters, "PM_SUBSCRIPTION_KEY", key);
        AddContent(file, parameters);
    }
    void StartAttribution() { Create("AF")->Add<AppsFlyerProvider>()->Initialize(nullptr, {"", "key"}); }
    // Counts by prefix: "SendEvent" alone matches every event, and a name also matches longer
    // names that start with it.
    static std::ptrdiff_t Sent(const std::string& call) {
        return std::ranges::count_if(SimulatedAttribution::Get().calls,
                                     [&](const std::string& each) { return each.starts_with(call); });
    }

    // Sixteen characters, used as the bytes of an AES-128 key and not read as a hexadecimal
    // number.
    const std::string key = "0x0123456789abcd";
    TestServer server;
};

TEST_F(AttributionTest, WhatWasBoughtBeforeItsStartIsReported) {
    ReportSubscriptions();
    server.On("/subscription_tracking/android/initialize_event", TestReply("ok"));
    Begin();
    // Nine characters fit one padded block of 16 bytes, which is 24 characters in Base64.
    EXPECT_EQ(SubscriptionReporter::EncryptAES(R"({"a":"b"})", "abcdefghijklmnop"),
              "J6yEuyDIo4YDHAAVLLAOBA==");
    AppsFlyerProvider::LogEvent("early", "1");
    AppsFlyerProvider::TrackSubscriptionEvent("token", "monthly", "4.99", "USD", false);
    AppsFlyerProvider::TrackVerifiedPurchaseEvent("public", "data", "signature", "4.99", "USD", false);
    StartAttribution();
    // The partner gets the signature before the data, the other way round from
    // TrackVerifiedPurchaseEvent().
    EXPECT_EQ(Sent("ValidateAndSendPurchase public signature data 4.99 USD"), 1);
    EXPECT_EQ(Sent("SendEvent early {af_value: 1}"), 1);
    EXPECT_EQ(Sent("SetCustomerUserId"), 0) << "he has not agreed";
    // The report arrives in its own time. It is undone in reverse: Base64 first, then AES with the
    // shared key and the salt sent beside the data.
    WaitUntil([&] { return !server.Requests().empty(); });
    JsonValue body = JsonValue::Read(server.Requests()[0].body);
    Bytes data = *FromBase64(body["data"].Text());
    std::string salt = body["salt"].Text();
    JsonValue report = JsonValue::Read(AsText(*DecryptAes(data, AsBytes(key), AsBytes(salt))));
    EXPECT_EQ(report["transaction_id"].Text(), "token");
    EXPECT_EQ(report["appsflyer_id"].Text() + report["idfa"].Text() + report["idfv"].Text(), "");
}

TEST_F(AttributionTest, AReturnCountsOnceForItsPeriod) {
    struct Case {
        double days;
        const char* period;
    };
    Begin();
    StartAttribution();
    EXPECT_EQ(Sent("SendEvent PM_AF_user_return"), 0) << "the first start";
    DateTime first = Clock::UtcNow();
    // Half a day after the first start already belongs to 2_3, while 1000 days lie in no period.
    // Two launches must give one event, and days < 1000 turns into the expected count, 1 or 0.
    for (auto [days, period] : {Case{0.5, "2_3"}, {5.2, "4_7"}, {20, "15_30"}, {1000, "-"}}) {
        Clock::SetUtcNow(first + TimeSpan::FromDays(days));
        // Events of earlier periods share this beginning, so the difference is compared.
        std::ptrdiff_t earlier = Sent("SendEvent PM_AF_user_return");
        for (int start = 0; start < 2; ++start) AppsFlyerProvider::StartTrackLaunch();
        EXPECT_EQ(Sent(std::string("SendEvent PM_AF_user_return_day_") + period), days < 1000) << days;
        EXPECT_EQ(Sent("SendEvent PM_AF_user_return") - earlier, days < 1000) << days;
    }
}

TEST_F(AttributionTest, AdvertsAndPaymentsReachTheirMilestones) {
    Begin();
    StartAttribution();
    // Ten banners give ten events and one milestone.
    for (int i = 0; i < 10; ++i) AppsFlyerProvider::TrackWatchedAds(PMAdType::Banner);
    EXPECT_EQ(Sent("SendEvent af_number_of_banners"), 10);
    EXPECT_EQ(Sent("SendEvent PM_AF_af_number_of_banner_ads10 {af_banner_ads: 10}"), 1);
    for (int i = 0; i < 2; ++i) AppsFlyerProvider::TrackPurchaseEvent("gold", "4.99", 1, "USD");
    EXPECT_EQ(Sent("SendEvent af_purchase"), 2);
    EXPECT_EQ(Sent("SendEvent PM_AF_paying_user"), 1);
    EXPECT_EQ(Sent("SendEvent PM_AF_user_fast_payment_2"), 1);
}

// The switch also silences the event logged before the start and the plain purchase event; the
// verified purchase still goes through.
TEST_F(AttributionTest, WherePurchasesAloneCountNothingElseIsSent) {
    Begin();
    Configure({{"PM_ONLY_PURCHASE_EVENTS", "true"}});
    AppsFlyerProvider::LogEvent("early", "1");
    StartAttribution();
    AppsFlyerProvider::TrackWatchedAds(PMAdType::Video);
    AppsFlyerProvider::TrackPurchaseEvent("gold", "4.99", 1, "USD");
    AppsFlyerProvider::TrackVerifiedPurchaseEvent("public", "data", "signature", "4.99", "USD", false);
    EXPECT_EQ(Sent("SendEvent"), 0);
    EXPECT_EQ(Sent("ValidateAndSendPurchase"), 1);
}

TEST_F(AttributionTest, StatisticsNameTheirEventsAndGroups) {
    Begin();
    GameAnalyticsProvider::LogEvent({"too", "early"});
    Create("GA")->Add<GameAnalyticsProvider>()->Initialize(nullptr, {"game", "secret"});
    std::vector<std::string>& calls = partners::SimulatedGameStatistics::Get().calls;
    EXPECT_EQ(std::ranges::count(calls, "SetAvailableCurrencies [Gold, Diamonds, SocialPoints]"), 1);
    // The currencies are set before the start, which is the last call; the event logged too early
    // does not follow it.
    EXPECT_EQ(calls.back(), "Start game secret");
    calls.clear();
    // An empty part at the front disappears, one in the middle leaves its colon: "", b, "", c
    // become b::c.
    GameAnalyticsProvider::LogEvent({"", "b", "", "c"});
    GameAnalyticsProvider::SetDimension1(GADimensionDef1::AB_level_test_100818);
    EXPECT_EQ(calls,
              (std::vector<std::string>{"AddDesignEvent b::c", "SetDimension 1 AB_level_test_100818"}));
}

// Made by its registered name and given no parameters, the adapter still counts as enabled.
TEST_F(AttributionTest, AnAdapterMayStandForNobody) {
    auto provider = As<IProvider>(Create()->Add(*Registry::Find("PM.ExponeaProvider")));
    ASSERT_TRUE(provider);
    provider->Initialize(nullptr, {});
    EXPECT_TRUE(provider->isProviderEnable);
}

} // namespace
} // namespace PM
