#pragma once

#include "engine/base/DateTime.h"
#include "framework/core/services/CoreService.h"

#include <map>

namespace Lotmark::Notifications {

class NotificationsController;

// Knows of moments that are worth a reminder. One of each described kind is asked.
class INotificationTracker : public engine::Described {
    DESCRIBED(INotificationTracker)

public:
    virtual void GatherNotifications(NotificationsController& controller) const = 0;
};

// Whenever the player leaves, it plans the reminders that call him back: none by night, and none hard upon
// another.
class NotificationsController final : public Nembrio::CoreService {
    DESCRIBED(NotificationsController)

public:
    static constexpr const char* channel = "channel_news";

    // At a local time. Of two for one moment the first stays.
    void RegisterNotification(std::string_view localeKey, engine::DateTime time,
                              const std::string& parameter = "");
    static engine::DateTime CalculateDateTime(int days, int hours, int minutes); // from now

protected:
    void Initialize() override;
    void Deinitialize() override { subscriptions.clear(); }

private:
    void LoadRemoteConfiguration();
    void GatherNotifications();
    void ScheduleNotifications() const;
    engine::DateTime OutOfTheNight(engine::DateTime time) const;

    int minTimeBetweenNotifications = 60; // minutes
    int morningHour = 7, nightHour = 22;
    std::map<engine::DateTime, std::string> registeredNotifications;
    std::vector<engine::Subscription> subscriptions;
};

} // namespace Lotmark::Notifications
