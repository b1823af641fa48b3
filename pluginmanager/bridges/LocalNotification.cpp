/*
 * Hands reminders to the plug-in manager and passes its launch event on to the listeners of this
 * part. Nothing is kept here but the subscription made in Initialize, which the base drops in
 * Deinitialize.
 */
#include "pluginmanager/bridges/LocalNotification.h"

#include "pluginmanager/api/PluginManager.h"

namespace PM::CoreModule {

using namespace engine;

void LocalNotification::Initialize() {
    Relay(PluginManager::LaunchAfterLocalNotificationEvent, LaunchAfterLocalNotification);
}

void LocalNotification::RequestNotificationsPermission() {
    PluginManager::RegisterPush();
}

void LocalNotification::ScheduleNotification(const std::string& message, DateTime date) {
    PluginManager::ScheduleGameNotification(message, date);
}

void LocalNotification::ScheduleNotification(const std::string& message, DateTime date,
                                             const Nembrio::Plugins::TextMap& parameters) {
    ValueMap values;
    // The manager takes values of the engine's own type, so each text is wrapped. An empty map
    // still goes by the overload with values.
    for (const auto& [key, value] : parameters) values[key] = Value::Of(value);
    PluginManager::ScheduleGameNotification(message, date, values);
}

void LocalNotification::ClearNotifications() {
    PluginManager::ClearGameNotifications();
}

} // namespace PM::CoreModule
