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

    void ScheduleNotificationForDailyBonus(const std::string& message, engine::DateTime fireDate,
                                           PMCalendarUnit repeatInterval);
    void ClearNotificationForDailyBonus();
    void ScheduleGameNotification(const std::string& message, engine::DateTime fireDate,
                                  const ValueMap& parameters);
    void ClearGameNotifications();

    const std::vector<PMPush>& Pushes() const { return pushes; }

private:
    std::vector<PMPush> pushes;
};

} // namespace PM
