#include "pluginmanager/platform/ServerReminders.h"

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Reminders.h"
#include "pluginmanager/api/PluginManager.h"

namespace PM {

using namespace engine;

DESCRIBE(ServerReminders) {
    c.Base<Component>();
    c.METHOD(OnLaunchAfterLocalNotification).METHOD(OnLaunchAfterRemoteNotification);
    c.METHOD(OnLaunchAfterRemoteNotificationWithParameters);
    c.METHOD(OnReceivePush).METHOD(OnReceivePushWithParams);
}

void ServerReminders::LoadNotificationsFromServer() {}

void ServerReminders::LoadDefaultNotification() {}

void ServerReminders::ClearLocalNotifications() {}

void ServerReminders::ScheduleNotificationForDailyBonus(const std::string& message, DateTime fireDate,
                                                        PMCalendarUnit repeatInterval) {
    dailyBonus = {message, fireDate, repeatInterval};
}

void ServerReminders::ScheduleGameNotification(const std::string& message, DateTime fireDate,
                                               const ValueMap& parameters) {
    if (ArePlannedAtOnce())
        ScheduleLocalNotif(message, (fireDate - Clock::LocalNow()).TotalSeconds(), parameters);
    else
        gameNotifications.emplace_back(message, fireDate, parameters);
}

void ServerReminders::ClearGameNotifications() {
    if (!ArePlannedAtOnce()) gameNotifications.clear();
}

bool ServerReminders::ArePlannedAtOnce() {
    return EqualsIgnoringCase(PluginManager::GetParameter("PM_DIRECT_NOTIFICATIONS"), "TRUE");
}

void ServerReminders::ScheduleLocalNotif(const std::string& message, double seconds,
                                         const ValueMap& parameters) {
    Reminder reminder;
    reminder.channel = "channel_id";
    if (const Value* title = parameters.Find("title")) reminder.title = title->ToText();
    reminder.text = message;
    reminder.time = Clock::LocalNow() + TimeSpan::FromSeconds(seconds);
    Device::Get<Reminders>().Schedule(reminder);
}

void ServerReminders::OnLaunchAfterLocalNotification(const ValueMap& userInfo) {
    PluginManager::LaunchAfterLocalNotificationEvent.Raise(userInfo);
}

void ServerReminders::OnLaunchAfterRemoteNotification() {
    PluginManager::LaunchAfterRemoteNotificationEvent.Raise();
}

void ServerReminders::OnLaunchAfterRemoteNotificationWithParameters(const ValueMap& parameters) {
    PluginManager::LaunchAfterRemoteNotificationWithParamsEvent.Raise(parameters);
}

void ServerReminders::OnReceivePush(const std::string& json, const std::string& when) {
    PluginManager::ReceivePushEvent.Raise(json, when);
}

void ServerReminders::OnReceivePushWithParams(const std::string& text, const std::string& additionalData,
                                              const std::string& type) {
    PluginManager::ReceivePushWithParamsEvent.Raise(text, additionalData, type);
    Texts parts = Split(type, "_");
    bool hasTime = parts.size() == 2;
    pushes.push_back(
        {text, additionalData, hasTime ? parts[1] : "NORMAL", hasTime && parts[0] == "STUDIOPUSH"});
}

} // namespace PM
