#include "pluginmanager/platform/ServerReminders.h"

namespace PM {

using namespace engine;

DESCRIBE(ServerReminders) {
    c.Base<Component>();
}

void ServerReminders::LoadNotificationsFromServer() {}

void ServerReminders::LoadDefaultNotification() {}

void ServerReminders::ClearLocalNotifications() {}

void ServerReminders::ScheduleNotificationForDailyBonus(const std::string&, DateTime, PMCalendarUnit) {}

void ServerReminders::ClearNotificationForDailyBonus() {}

void ServerReminders::ScheduleGameNotification(const std::string&, DateTime, const ValueMap&) {}

void ServerReminders::ClearGameNotifications() {}

} // namespace PM
