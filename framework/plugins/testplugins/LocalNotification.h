/*
 * Turns requests for local notifications into log lines. It reads no configuration and holds no
 * state, so it answers alike before and after the service has started.
 */
#pragma once

#include "framework/core/logging/Log.h"
#include "framework/plugins/interfaces/ILocalNotification.h"

namespace Nembrio::TestPlugins {

// Writes each notification into the log; none ever shows.
class LocalNotification : public Plugins::ILocalNotification {
public:
    void RequestNotificationsPermission() override {
        Log::Info("Requesting permission for local notifications");
    }
    void ScheduleNotification(const std::string& message, engine::DateTime date) override {
        Log::InfoFormat("Schedule local notification '{0}' at date {1}", message, date);
    }
    // Only the number of parameters is logged, not their names or values.
    void ScheduleNotification(const std::string& message, engine::DateTime date,
                              const Plugins::TextMap& parameters) override {
        Log::InfoFormat("Schedule local notification '{0}' at date {1} with {2} parameters", message, date,
                        parameters.Size());
    }
    // Scheduling stores nothing, so there is nothing to remove here.
    void ClearNotifications() override { Log::Info("Clear local notifications"); }
};

} // namespace Nembrio::TestPlugins
