/*
 * Adds up the revenue of adverts over all starts and sends a record of each impression to a
 * server. Records wait in a list that is mirrored in the preferences, so they outlive the end of
 * the game. One routine sends them from the front and removes a record only when the server has
 * replied with a JSON object. New impressions and the start of the game set that routine going if
 * it is not running.
 */
#include "pluginmanager/services/AdImpressionTracker.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/device/Preferences.h"
#include "engine/net/Web.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/services/ConversionReporter.h"
#include "pluginmanager/services/KnownIds.h"

namespace PM {

using namespace engine;

namespace {

const std::string serverVersion = "v1";
constexpr const char* revenueKey = "HC_LIFETIME_REVENUE";
constexpr const char* listKey = "MP_IMP_LIST";

std::string UnixTime() {
    return engine::ToText(Clock::UtcNow().ToUnixMilliseconds() / 1000);
}

// What the server said, or none when it did not take the record in.
std::optional<JsonValue> ReplyIn(const HttpAnswer& answer) {
    if (!answer.Ok() || answer.status != 200) return std::nullopt;
    try {
        JsonValue reply = JsonValue::Read(answer.Text());
        // Valid JSON that is no object counts as no reply, so the record is sent again.
        if (reply.Kind() == JsonKind::Object) return reply;
    } catch (const JsonError&) {
    }
    return std::nullopt;
}

} // namespace

DESCRIBE(AdImpressionTracker) {
    c.Base<Component>();
}

void AdImpressionTracker::Initialize() {
    lifetimeRevenue = ParseDouble(preferences.GetText(revenueKey)).value_or(0);
    // Has to come before StartSending, whose routine ends at once on an empty list.
    RestoreList();
    StartSending();
}

void AdImpressionTracker::RestoreList() {
    std::string stored = preferences.GetText(listKey);
    if (stored.empty()) return;
    try {
        for (const JsonValue& record : JsonValue::Read(stored).Items()) impressionList.push_back(record);
    } catch (const JsonError&) {
        LogError("AdImpressionTracker :: DeserializeImpressions :: Can't Deserialize impression list");
    }
}

void AdImpressionTracker::StoreList() {
    if (impressionList.empty()) return preferences.Delete(listKey);
    preferences.SetText(listKey, JsonValue::List({impressionList.begin(), impressionList.end()}).Write());
}

void AdImpressionTracker::TrackImpression(JsonValue record, const std::string& mediation,
                                          std::optional<double> revenue) {
    if (record.IsNone()) return;
    // Revenue counts even if no server is configured and the record itself is dropped below.
    lifetimeRevenue += revenue.value_or(0);
    if (ConversionReporter* reporter = ConversionReporter::Instance())
        reporter->UpdateConversionValue(static_cast<float>(lifetimeRevenue));
    preferences.SetText(revenueKey, engine::ToText(lifetimeRevenue));

    // Set before AddressFor, which chooses the path by it.
    record.Set("ad_mediation", mediation);
    if (!AddressFor(record).empty()) {
        record.Set("app_id", PluginManager::GetLocalParameter("appId"));
        record.Set("server_version", serverVersion);
        record.Set("event_timestamp", UnixTime());
        impressionList.push_back(std::move(record));
        StoreList();
        StartSending();
    }
    preferences.Flush();
}

std::string AdImpressionTracker::AddressFor(const JsonValue& record) {
    std::string whole = PluginManager::GetParameter("PMSDK_IMPRESSION_DATA_API");
    if (!whole.empty()) return whole;
    std::string host = PluginManager::GetParameter("PM_IMPRESSION_SERVER");
    if (host.empty()) return "";
    // With "MoPub" the path is /send-data/v1, with any other mediation /send-data/ironsource/v1.
    bool isMoPub = record["ad_mediation"].Text() == "MoPub";
    return host + (isMoPub ? "/send-data/" : "/send-data/ironsource/") + serverVersion;
}

void AdImpressionTracker::StartSending() {
    // Two routines at a time would send the same front record twice and then remove two.
    if (!sending.IsRunning()) sending = Start(SendAll());
}

// One after the other. The first stays in front until the server has answered. Who the player is stands only
// in what is sent, as he may take back his consent while a record waits.
Routine AdImpressionTracker::SendAll() {
    while (!impressionList.empty()) {
        JsonValue& record = impressionList.front();
        HttpRequest request = Web::Request(AddressFor(record));
        // Without an address the routine ends and the records stay, until a later StartSending
        // tries again.
        if (request.address.empty()) co_return;
        record.Set("appsflyer_id", KnownIds::OfAttribution());
        // Renewed at each try, while event_timestamp keeps the time of the impression.
        record.Set("request_timestamp", UnixTime());
        request.Header("Content-Type", "application/json");
        request.body = record.Write();
        Answer<HttpAnswer> answer = Web::Send(std::move(request));
        co_await answer;
        std::optional<JsonValue> reply = ReplyIn(answer.Value());
        if (!reply) {
            co_await Seconds(TimeForNextRetry());
            continue;
        }
        failCount = 0;
        // A reply with another status is logged, but the record still goes, so a refused one does
        // not block those behind it.
        if ((*reply)["status"].Text() != "ok")
            LogError("AdImpressionTracker :: SendingImpressionData :: Server Error :: " +
                     (*reply)["message"].Text());
        impressionList.pop_front();
        StoreList();
    }
}

double AdImpressionTracker::TimeForNextRetry() {
    ++failCount;
    // The wait grows with the cube of the failures in a row: 1, 8, 27, then 64 seconds. A reply
    // sets the count back to zero.
    return static_cast<double>(failCount) * failCount * failCount;
}

} // namespace PM
