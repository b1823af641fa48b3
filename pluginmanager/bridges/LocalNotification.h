/*
 * Declares a part that keeps no state of its own: calls go out to the plug-in manager, and what it
 * relays back begins with Initialize and ends with the base's Deinitialize.
 */
#pragma once

#include "framework/plugins/interfaces/ILocalNotification.h"
#include "pluginmanager/bridges/Relaying.h"

namespace PM::CoreModule {

// The plug-in manager's reminders.
class LocalNotification : public Relaying<Nembrio::Plugins::ILocalNotification> {
public:
    void Initialize() override;

    void RequestNotificationsPermission() override;
    void ScheduleNotification(const std::string& message, engine::DateTime date) override;
    void ScheduleNotification(const std::string& message, engine::DateTime date,
                              const Nembrio::Plugins::TextMap& parameters) override;
    void ClearNotifications() override;
};

} // namespace PM::CoreModule
