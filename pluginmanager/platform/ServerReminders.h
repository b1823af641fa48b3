#pragma once

#include "engine/scene/Component.h"
#include "pluginmanager/common/Types.h"

namespace PM {

// Reminders that the configuration names or the game asks for, planned anew whenever the player leaves, and
// notifications from a server. Dates are local.
class ServerReminders : public engine::Component {
    DESCRIBED(ServerReminders)

public:
    void LoadNotificationsFromServer();
    void LoadDefaultNotification(); // those of an earlier configuration

    void SetLocalNotifications(); // the player leaves
    void ClearLocalNotifications();

    void ScheduleNotificationForDailyBonus(const std::string& message, engine::DateTime fireDate,
                                           PMCalendarUnit repeatInterval);
    void ClearNotificationForDailyBonus() { dailyBonus.reset(); }
    // Kept until the player leaves, or planned at once where the configuration wants that.
    void ScheduleGameNotification(const std::string& message, engine::DateTime fireDate,
                                  const ValueMap& parameters);
    void ClearGameNotifications(); // those that are kept

    static bool ArePlannedAtOnce();
    void ScheduleLocalNotif(const std::string& message, double seconds, const ValueMap& parameters = {});

    const std::vector<PMPush>& Pushes() const { return pushes; }

    // The system calls these by name.
    void OnLaunchAfterLocalNotification(const ValueMap& userInfo);
    void OnLaunchAfterRemoteNotification();
    void OnLaunchAfterRemoteNotificationWithParameters(const ValueMap& parameters);
    void OnReceivePush(const std::string& json, const std::string& when);
    void OnReceivePushWithParams(const std::string& text, const std::string& additionalData,
                                 const std::string& type);

    void OnCreated() override;

private:
    struct DailyBonus {
        std::string message;
        engine::DateTime first;
        PMCalendarUnit repeat;
    };
    struct ConfigNotification {
        std::string message;
        engine::TimeSpan delay; // from the moment at which the player leaves
    };

    void LoadTexts();
    void DownloadTexts(const std::string& address);
    void CopyFromServer(int number);
    void ScheduleDailyBonus();

    std::optional<DailyBonus> dailyBonus;
    std::vector<PMGameNotif> gameNotifications;
    std::vector<ConfigNotification> configNotifications;
    std::vector<PMPush> pushes;
};

} // namespace PM
