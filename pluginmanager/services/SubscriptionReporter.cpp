/*
 * Reports a subscription to a server as an encrypted JSON text inside a plain JSON envelope.
 * TrackSubscription waits for the device's ids, builds the report and gives it to Upload, which
 * encrypts it with a fresh salt, keeps a copy of the envelope in the preferences and sends it. The
 * outcome is logged and nothing is tried again.
 */
#include "pluginmanager/services/SubscriptionReporter.h"

#include "engine/base/Base64.h"
#include "engine/base/Cipher.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Random.h"
#include "engine/device/Preferences.h"
#include "engine/net/Web.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/services/KnownIds.h"

namespace PM {

using namespace engine;

namespace {

constexpr const char* serverKey = "PM_SUBSCRIPTION_URL";
constexpr const char* lastReportKey = "jsonData"; // in the preferences

void LogOutcome(const HttpAnswer& answer) {
    // Any status but 200 is logged as an error, even another success such as 204.
    if (answer.Ok() && answer.status == 200)
        LogInfo("subscription reported: " + answer.Text());
    else
        LogError("subscription report error " + engine::ToText(answer.status));
}

} // namespace

DESCRIBE(SubscriptionReporter) {
    c.Base<Component>();
}

void SubscriptionReporter::TrackSubscription(const std::string& transactionId, const std::string& price,
                                             const std::string& name, const std::string& currency) {
    if (PluginManager::GetLocalParameter(serverKey).empty()) return;
    // The texts are captured by copy because the ids may arrive after the caller's strings are
    // gone. Upload is static, so the handler doesn't need this component either.
    KnownIds::Ask().Then([=](const Answer<KnownIds>& ids) {
        Upload(JsonValue::Object({{"appsflyer_id", KnownIds::OfAttribution()},
                                  {"idfa", ids.Value().advertising},
                                  {"idfv", ids.Value().device},
                                  {"transaction_id", transactionId},
                                  {"value", price},
                                  {"name", name},
                                  {"currency", currency},
                                  {"server_version", "1.0"}})
                   .Write());
    });
}

std::string SubscriptionReporter::GenerateSalt() {
    // The first value merely sets the length; the loop replaces each letter. Sixteen bytes make
    // one AES block.
    std::string salt(16, 'a');
    for (char& letter : salt) letter = static_cast<char>(Random::Shared().RangeInclusive('a', 'z'));
    return salt;
}

std::string SubscriptionReporter::EncryptAES(const std::string& plainText, const std::string& salt) {
    std::string key = PluginManager::GetLocalParameter("PM_SUBSCRIPTION_KEY");
    // The cipher gives raw bytes, and Base64 makes them fit into a JSON string.
    return ToBase64(EncryptAes(AsBytes(plainText), AsBytes(key), AsBytes(salt)));
}

void SubscriptionReporter::Upload(const std::string& report) {
    // The same salt must go into the encryption and into the envelope, as the receiver can't
    // decrypt the data without it.
    std::string salt = GenerateSalt();
    std::string data;
    try {
        data = EncryptAES(report, salt);
    } catch (const std::exception& error) {
        // A report that can't be encrypted is dropped here, before anything is stored or sent.
        return LogError(std::string("error while encrypting: ") + error.what());
    }
    HttpRequest request = Web::Request(PluginManager::GetLocalParameter(serverKey) +
                                       "/subscription_tracking/android/initialize_event");
    request.Header("Accept", "application/json");
    request.Header("Content-Type", "application/json");
    request.body =
        JsonValue::Object(
            {{"app_id", PluginManager::GetLocalParameter("appId")}, {"data", data}, {"salt", salt}})
            .Write();
    // This has to stay before the sending, which moves the request and its body away. The copy
    // replaces the previous one and is kept whatever the server answers.
    preferences.SetText(lastReportKey, request.body);
    Web::Send(std::move(request)).Then([](const Answer<HttpAnswer>& answer) { LogOutcome(answer.Value()); });
}

} // namespace PM
