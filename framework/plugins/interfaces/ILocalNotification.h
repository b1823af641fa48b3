#pragma once

#include "engine/base/DateTime.h"
#include "framework/core/services/IPluginsService.h"

namespace Nembrio::Plugins {

// Notifications that the game leaves for later: `Core::Plugins()->LocalNotification()`. It works without
// having been started.
class ILocalNotification : public IPlugin {
public:
    engine::Event<const ValueMap&> LaunchAfterLocalNotification; // with its parameters

    virtual void RequestNotificationsPermission() = 0;
    virtual void ScheduleNotification(const std::string& message, engine::DateTime date) = 0;
    virtual void ScheduleNotification(const std::string& message, engine::DateTime date,
                                      const TextMap& parameters) = 0;
    virtual void ClearNotifications() = 0;
};

} // namespace Nembrio::Plugins
