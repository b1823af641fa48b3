/*
 * Passes push and local notifications from the system on to the game as static events. Each
 * registered method adds the moment of arrival and hands over to Receive or ReceiveLocal. Receive
 * cuts the known parts out of the payload text, while ReceiveLocal has the user info read as JSON.
 * The push token is static, so it can be read without an instance.
 */
#include "pluginmanager/services/PushNotificationsIOS.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "pluginmanager/common/JsonValues.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

DESCRIBE(PushNotificationsIOS) {
    c.Base<Component>();
    // The system finds these methods by the names registered here, so a renamed or added one has
    // to agree with the name it calls.
    c.METHOD(onRegisteredForPushNotifications).METHOD(onFailedToRegisteredForPushNotifications);
    c.METHOD(onPushNotificationsReceived).METHOD(onStartPushNotificationsReceived);
    c.METHOD(onPausePushNotificationsReceived).METHOD(onLocalNotificationsReceived);
    c.METHOD(onStartLocalNotificationsReceived).METHOD(onPauseLocalNotificationsReceived);
}

namespace {

// What stands between the first `begin` and the next `end`; empty when one of them is missing. Senders differ
// in all else, so a payload is searched and not read as JSON.
std::string Between(std::string_view text, std::string_view begin, char end) {
    // For {"alert":"Hi","u":{"id":7}} the alert is Hi and the additional data is "id":7, without
    // its braces. The beginning must match to the letter, so a space after a colon already finds
    // nothing.
    std::size_t found = text.find(begin);
    if (found == std::string_view::npos) return "";
    std::string_view rest = text.substr(found + begin.size());
    std::size_t length = rest.find(end);
    return length == std::string_view::npos ? "" : std::string(rest.substr(0, length));
}

} // namespace

void PushNotificationsIOS::onRegisteredForPushNotifications(const std::string& token) {
    LogInfo("onRegisteredforPush"); // the token is nobody else's business
    // Stored before the event, so that a handler which asks PushToken gets the new one.
    pushToken = token;
    OnRegisteredForPushNotificationsEvent.Raise(token);
}

void PushNotificationsIOS::onFailedToRegisteredForPushNotifications(const std::string& error) {
    LogInfo(error);
}

void PushNotificationsIOS::Receive(const std::string& payload, const std::string& when) {
    ReceivePushEvent.Raise(payload, when);
    std::string additionalData = Between(payload, "\"u\":{", '}');
    std::string type = Contains(payload, "\"t\":\"studiopush\"") ? "STUDIOPUSH" : "PW";
    std::string alert = Between(payload, "\"alert\":\"", '"');
    // A payload without an alert text has by now reached the handlers of ReceivePushEvent, but
    // gives no event with parameters.
    if (alert.empty()) return;
    LogInfo("onPushNotificationsReceived " + alert + " additionalData=" + additionalData + " type=" + type);
    // The type and the moment share one argument: a studio push that started the game gives
    // "STUDIOPUSH_START".
    ReceivePushWithParamsEvent.Raise(alert, additionalData, type + "_" + when);
}

void PushNotificationsIOS::ReceiveLocal(const std::string& userInfo, const std::string& when,
                                        const char* called) {
    PMLogger::Info([&] { return std::string("PushNotificationIOS :: ") + called; });
    if (ReceivedLocalNotifEvent.HasHandlers()) ReceivedLocalNotifEvent.Raise(when, ParseUserInfo(userInfo));
}

std::optional<ValueMap> PushNotificationsIOS::ParseUserInfo(const std::string& userInfo) {
    if (userInfo.empty()) return ValueMap();
    try {
        JsonValue json = JsonValue::Read(userInfo);
        // The empty braces make an optional without a value, unlike the ValueMap() elsewhere here,
        // which is a map without entries. So "[1]" gives none and a broken "{" gives an empty map.
        if (json.Kind() != JsonKind::Object) return {};
        return ToValues(json);
    } catch (const JsonError&) {
        LogWarning("PushNotificationIOS :: ParseUserInfo Can't decode json =" + userInfo);
    }
    return ValueMap();
}

} // namespace PM
