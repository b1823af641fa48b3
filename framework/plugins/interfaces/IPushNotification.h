#pragma once

#include "framework/core/services/IPluginsService.h"

namespace Nembrio::Plugins {

// A notification that a server has sent.
struct Push {
    std::string text;
    std::string additionalData;
    std::string when;
    std::string type;
};

// Notifications from a server: `Core::Plugins()->PushNotification()`.
class IPushNotification : public IPlugin {
public:
    // The text, the additional data and the type.
    engine::Event<const std::string&, const std::string&, const std::string&> NotificationReceived;
    engine::Event<const std::string&> RegisterForPushNotifications; // with the token
    engine::Event<const ValueMap&> LaunchAfterNotificationWithParams;

    virtual std::vector<Push> Notifications() const = 0;
    virtual std::string PushToken() const = 0; // empty until the machine is registered
    virtual void SetNotificationAlert(bool enable) = 0;
};

} // namespace Nembrio::Plugins
