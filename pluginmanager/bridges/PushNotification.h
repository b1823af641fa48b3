#pragma once

#include "framework/plugins/interfaces/IPushNotification.h"
#include "pluginmanager/bridges/Relaying.h"

namespace PM::CoreModule {

// The notifications that the plug-in manager has received from a server.
class PushNotification : public Relaying<Nembrio::Plugins::IPushNotification> {
public:
    void Initialize() override;

    std::vector<Nembrio::Plugins::Push> Notifications() const override;
    std::string PushToken() const override;
    void SetNotificationAlert(bool enable) override;
};

} // namespace PM::CoreModule
