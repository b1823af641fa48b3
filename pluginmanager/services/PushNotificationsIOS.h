#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// Takes what the system tells of notifications: it calls the methods below by their names, on the object
// "PushNotificationsIOS". The moment of each is "START", "BACKGROUND" or "NORMAL".
class PushNotificationsIOS : public engine::Component {
    DESCRIBED(PushNotificationsIOS)

public:
    using PushNotifications = engine::Event<const std::string&>;
    using PushNotificationsDouble = engine::Event<const std::string&, const std::string&>;
    using PushNotificationsParams = engine::Event<const std::string&, const std::string&, const std::string&>;
    using PushNotificationsUseInfo = engine::Event<const std::string&, const std::optional<ValueMap>&>;

    inline static PushNotifications OnRegisteredForPushNotificationsEvent; // with the token
    inline static PushNotificationsDouble ReceivePushEvent;                // the whole payload, the moment
    inline static PushNotificationsParams ReceivePushWithParamsEvent; // alert, additional data, "PW_NORMAL"
    inline static PushNotificationsUseInfo ReceivedLocalNotifEvent;   // the moment, the game's own data

    static const std::string& PushToken() { return pushToken; } // empty until the machine is registered

    void onRegisteredForPushNotifications(const std::string& token);
    void onFailedToRegisteredForPushNotifications(const std::string& error);
    void onPushNotificationsReceived(const std::string& payload) { Receive(payload, "NORMAL"); }
    void onStartPushNotificationsReceived(const std::string& payload) { Receive(payload, "START"); }
    void onPausePushNotificationsReceived(const std::string& payload) { Receive(payload, "BACKGROUND"); }
    void onLocalNotificationsReceived(const std::string& userInfo) {
        ReceiveLocal(userInfo, "NORMAL", "onLocalNotificationsReceived");
    }
    void onStartLocalNotificationsReceived(const std::string& userInfo) {
        ReceiveLocal(userInfo, "START", "onStartLocalNotificationsReceived");
    }
    void onPauseLocalNotificationsReceived(const std::string& userInfo) {
        ReceiveLocal(userInfo, "BACKGROUND", "onPauseLocalNotificationsReceived");
    }

    // None for JSON that is no object; empty for an empty text or a broken one.
    static std::optional<ValueMap> ParseUserInfo(const std::string& userInfo);

private:
    static void Receive(const std::string& payload, const std::string& when);
    static void ReceiveLocal(const std::string& userInfo, const std::string& when, const char* called);

    inline static std::string pushToken;
};

} // namespace PM
