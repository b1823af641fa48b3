/*
 * Answers questions about push notifications from the configuration node, with an empty list and
 * an empty token before Initialize.
 */
#pragma once

#include "framework/core/logging/Log.h"
#include "framework/plugins/interfaces/IPushNotification.h"
#include "framework/plugins/testplugins/TestPart.h"

namespace Nembrio::TestPlugins {

// The notifications that the configuration lists; no new one ever comes.
class PushNotification : public TestPart<Plugins::IPushNotification> {
public:
    // Returned by value: a caller may change its list without altering the configuration.
    std::vector<Plugins::Push> Notifications() const override {
        return node ? node->pushNotification.notifications : std::vector<Plugins::Push>();
    }
    std::string PushToken() const override { return node ? node->pushNotification.pushToken : ""; }
    // The switch is only logged, so Notifications returns the same list afterwards.
    void SetNotificationAlert(bool enable) override {
        Log::InfoFormat("Push notification state enabled = {0}", enable);
    }
};

} // namespace Nembrio::TestPlugins
