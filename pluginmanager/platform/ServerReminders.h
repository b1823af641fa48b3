#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// Reminders that the configuration names or the game asks for, planned whenever the player leaves, and
// notifications from a server. Dates are local.
class ServerReminders : public engine::Component {
    DESCRIBED(ServerReminders)

public:
    void LoadNotificationsFromServer();
    void LoadDefaultNotification(); // those of an earlier configuration
    void ClearLocalNotifications();

    // The daily one: a later call replaces it.
    void ScheduleNotificationForDailyBonus(const std::string& message, engine::DateTime fireDate,
                                           PMCalendarUnit repeatInterval);
    void ClearNotificationForDailyBonus() { dailyBonus.message.clear(); }
    // Kept until the player leaves, or planned at once where the configuration wants that.
    void ScheduleGameNotification(const std::string& message, engine::DateTime fireDate,
                                  const ValueMap& parameters);
    void ClearGameNotifications(); // those that are kept

    static bool ArePlannedAtOnce();
    void ScheduleLocalNotif(const std::string& message, double seconds, const ValueMap& parameters);

    const std::vector<PMPush>& Pushes() const { return pushes; }

    // The system reports these by their names.
    void OnLaunchAfterLocalNotification(const ValueMap& userInfo);
    void OnLaunchAfterRemoteNotification();
    void OnLaunchAfterRemoteNotificationWithParameters(const ValueMap& parameters);
    void OnReceivePush(const std::string& json, const std::string& when);
    void OnReceivePushWithParams(const std::string& text, const std::string& additionalData,
                                 const std::string& type);

private:
    struct DailyBonus {
        std::string message; // empty: none
        engine::DateTime fireDate;
        PMCalendarUnit repeatInterval = PMCalendarUnit::None;
    };

    DailyBonus dailyBonus;
    std::vector<PMGameNotif> gameNotifications;
    std::vector<PMPush> pushes;
};

} // namespace PM
