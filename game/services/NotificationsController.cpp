/*
 * Plans the device's reminders when the game is paused or quits. The trackers fill a map sorted by
 * time; ScheduleNotifications then walks it, moves night times to the morning, drops what follows
 * too closely and hands the rest to the device. A new round first cancels the channel's old
 * reminders, so that plans replace each other. The spacing and the night hours come from the
 * remote configuration, which is read at the start and again after a download.
 */
#include "game/services/NotificationsController.h"

#include "engine/base/Clock.h"
#include "engine/base/Number.h"
#include "engine/device/Device.h"
#include "engine/device/Reminders.h"
#include "engine/reflect/Registry.h"
#include "framework/core/Core.h"
#include "framework/core/logging/Log.h"
#include "framework/core/services/ILocalizationService.h"
#include "framework/core/services/ITarselHostService.h"
#include "framework/plugins/interfaces/ILocalNotification.h"
#include "game/common/Moment.h"
#include "game/common/config/AppServicesConfig.h"
#include "game/progression/tutorials/TutorialsHandler.h"

namespace Lotmark::Notifications {

using namespace engine;
using Nembrio::Log;

DESCRIBE(INotificationTracker) {
    c.Base<Described>();
}
DESCRIBE(NotificationsController) {
    c.Base<Nembrio::CoreService>().With(
        Nembrio::RequiredServices{ClassOf<Nembrio::Orvane::ITarselHostService>(),
                                  ClassOf<Nembrio::Plugins::IPluginsService>(), ClassOf<TutorialsHandler>()});
}

void NotificationsController::RegisterNotification(std::string_view localeKey, engine::DateTime time,
                                                   const std::string& parameter) {
    // The text is translated now, so a planned reminder keeps the language of the moment it was
    // registered.
    registeredNotifications.try_emplace(time, Core::Localization()->GetStringFormat(localeKey, {parameter}));
}

engine::DateTime NotificationsController::CalculateDateTime(int days, int hours, int minutes) {
    // The 24.0 makes the sum floating-point, which keeps large day counts from overflowing an int.
    // 1 day, 2 hours and 5 minutes give 26 * 60 + 5 = 1565 minutes.
    return Clock::LocalNow() + TimeSpan::FromMinutes((days * 24.0 + hours) * 60 + minutes);
}

void NotificationsController::Initialize() {
    // Reminders left from the last session are pointless once the player is back.
    Device::Get<Reminders>().CancelChannel(channel);
    ReminderChannel news;
    news.id = channel;
    news.name = "VestrelChannel";
    news.description = "Vestrel notifications";
    Device::Get<Reminders>().AddChannel(news);

    LoadRemoteConfiguration();
    subscriptions.push_back(Core::Plugins()->Config().NewConfigDownloaded.Add(
        {this, &NotificationsController::LoadRemoteConfiguration}));

    auto askPermission = [] { Core::Plugins()->LocalNotification().RequestNotificationsPermission(); };
    subscriptions.push_back(TutorialsHandler::LobbyTutorialFinished.Add(askPermission));
    // A new player is asked for permission only when the lobby tutorial ends; others are asked
    // right away.
    if (!Moment::isNewPlayer) askPermission();

    auto onPause = [this](bool isPaused) {
        // The event also comes on return, with false, and then nothing is planned.
        if (isPaused) GatherNotifications();
    };
    subscriptions.push_back(Core::TarselHost()->ApplicationPause.Add(onPause));
    subscriptions.push_back(
        Core::TarselHost()->ApplicationQuit.Add({this, &NotificationsController::GatherNotifications}));
}

void NotificationsController::LoadRemoteConfiguration() {
    auto read = [](const char* key, const char* otherwise) {
        // The default stands in for a parameter that is not set. A value that is set but is not a
        // number becomes 0, not the default.
        return ParseInt(Core::Plugins()->Config().GetParameter(key, otherwise)).value_or(0);
    };
    minTimeBetweenNotifications = read("NOTIFICATIONS_MIN_RATE", "60");
    morningHour = read("NOTIFICATIONS_MORNING_HOUR", "7");
    nightHour = read("NOTIFICATIONS_NIGHT_HOUR", "22");
    Log::InfoFormat("NotificationsController NOTIFICATIONS_MIN_RATE : {0}", minTimeBetweenNotifications);
    Log::InfoFormat("NotificationsController NOTIFICATIONS_MORNING_HOUR : {0}", morningHour);
    Log::InfoFormat("NotificationsController NOTIFICATIONS_NIGHT_HOUR : {0}", nightHour);
}

void NotificationsController::GatherNotifications() {
    if (!Core::IsInitialized()) return; // the trackers ask other services
    Device::Get<Reminders>().CancelChannel(channel);
    // Without this, entries of the previous round would remain and win over new ones for the same
    // moment.
    registeredNotifications.clear();
    for (const Class* kind : Registry::CreatableFrom(ClassOf<INotificationTracker>()))
        As<INotificationTracker>(kind->Create())->GatherNotifications(*this);
    ScheduleNotifications();
}

void NotificationsController::ScheduleNotifications() const {
    Reminder reminder;
    reminder.channel = channel;
    reminder.title = AppServicesConfig::Get()->reminderTitle;
    // This one object also remembers the time of the last reminder scheduled. Starting from now
    // makes the first reminder keep its distance from the player's leaving, too.
    reminder.time = Clock::LocalNow();
    Log::InfoFormat("NotificationsController DateTime.Now : {0}", reminder.time);
    for (const auto& [wanted, text] : registeredNotifications) {
        Log::InfoFormat("NotificationsController RegisteredNotifications time: {0} text: {1}", wanted, text);
        engine::DateTime time = OutOfTheNight(wanted);
        // Moving times can reverse their order, and the negative gap is dropped as well. With the
        // default values 23:50 becomes 07:50 and 06:10 becomes 07:10; the second lies 40 minutes
        // before the first and is left out.
        if ((time - reminder.time).TotalMinutes() <= minTimeBetweenNotifications) continue;
        reminder.time = time;
        reminder.text = text;
        Log::InfoFormat("NotificationsController ScheduledNotification: {0:s}, {1}", time, text);
        Device::Get<Reminders>().Schedule(reminder);
    }
}

// Minutes are kept, so night reminders land within the morning hour. With 7 and 22, 22:15 gains 24
// - 22 + 7 = 9 hours and becomes 07:15 the next day, and 05:40 gains 2 and becomes 07:40. 22:00 is
// already night, 07:00 is not.
engine::DateTime NotificationsController::OutOfTheNight(engine::DateTime time) const {
    int hour = time.Hour();
    return time + TimeSpan::FromHours(hour < morningHour  ? morningHour - hour
                                      : hour >= nightHour ? 24 - hour + morningHour
                                                          : 0);
}

} // namespace Lotmark::Notifications
