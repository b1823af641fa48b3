#include "pluginmanager/services/PushNotificationsIOS.h"

namespace PM {

using namespace engine;

DESCRIBE(PushNotificationsIOS) {
    c.Base<Component>().METHOD(onRegisteredForPushNotifications);
}

void PushNotificationsIOS::onRegisteredForPushNotifications(const std::string& token) {
    pushToken = token;
    OnRegisteredForPushNotificationsEvent.Raise(token);
}

} // namespace PM
