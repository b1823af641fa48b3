/*
 * Gives the framework the pushes that the plug-in manager holds and relays push events to the
 * listeners of this part. Registration and the token come from PushNotificationsIOS, the rest from
 * the manager.
 */
#include "pluginmanager/bridges/PushNotification.h"

#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/services/PushNotificationsIOS.h"

namespace PM::CoreModule {

void PushNotification::Initialize() {
    Relay(PluginManager::ReceivePushWithParamsEvent, NotificationReceived);
    Relay(PushNotificationsIOS::OnRegisteredForPushNotificationsEvent, RegisterForPushNotifications);
    Relay(PluginManager::LaunchAfterRemoteNotificationWithParamsEvent, LaunchAfterNotificationWithParams);
}

// Builds a new list on each call. The last field tells the origin as text: "STUDIOPUSH" where
// isStudioPush is set, otherwise "PM".
std::vector<Nembrio::Plugins::Push> PushNotification::Notifications() const {
    std::vector<Nembrio::Plugins::Push> notifications;
    for (const PMPush& push : PluginManager::PMPushes())
        notifications.push_back(
            {push.text, push.additionalData, push.when, push.isStudioPush ? "STUDIOPUSH" : "PM"});
    return notifications;
}

std::string PushNotification::PushToken() const {
    return PushNotificationsIOS::PushToken();
}

void PushNotification::SetNotificationAlert(bool enable) {
    PluginManager::SetPushNotificationAlert(enable);
}

} // namespace PM::CoreModule
