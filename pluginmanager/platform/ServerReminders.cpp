/*
 * Reminders go from the remote configuration into the preferences and from there into
 * configNotifications, so those of an earlier start still count when the server names none. The
 * game adds a daily bonus and reminders of its own. When the player leaves, SetLocalNotifications
 * plans all three kinds on one channel, and ClearLocalNotifications cancels that channel on his
 * return. If the configuration wants direct planning, the game's reminders go to the device at
 * once and both of these calls do nothing. Pushes are handed on as events, and those with
 * parameters are also kept in a list.
 */
#include "pluginmanager/platform/ServerReminders.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Number.h"
#include "engine/base/Text.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "engine/device/Reminders.h"
#include "engine/net/Web.h"
#include "pluginmanager/api/PluginManager.h"
#include "pluginmanager/common/Numbers.h"
#include "pluginmanager/common/PMLogger.h"

namespace PM {

using namespace engine;

DESCRIBE(ServerReminders) {
    c.Base<Component>();
    c.METHOD(OnLaunchAfterLocalNotification).METHOD(OnLaunchAfterRemoteNotification);
    c.METHOD(OnLaunchAfterRemoteNotificationWithParameters);
    c.METHOD(OnReceivePush).METHOD(OnReceivePushWithParams);
}

namespace {

constexpr std::string_view channel = "channel_id";
constexpr int mostReminders = 64;              // of one kind, whatever the configuration says
constexpr std::uint64_t textsLimit = 64 << 10; // bytes

const std::string prefix = "PM_LOCAL_NOTIFICATION_";
const std::string countKey = "PM_LOCAL_NOTIFICATIONS_COUNT";
const std::string hasTextsKey = prefix + "DIFFERENT_TEXTS";
const std::string textsKey = prefix + "TEXTS";

std::string Remote(const std::string& key) {
    return PluginManager::GetRemoteParameter(key);
}

bool IsTrue(const std::string& text) {
    return EqualsIgnoringCase(text, "TRUE");
}

// "GERMAN"
std::string LanguageOfDevice() {
    std::string name = Culture::Device().EnglishName();
    // Cuts the name at the bracket: "German (Germany)" becomes "GERMAN". Without a bracket, find
    // gives npos and the whole name stays.
    return Culture::Invariant().Upper(name.substr(0, name.find(" (")));
}

double WholeSeconds(TimeSpan span) {
    // Cuts towards zero: 59.9 becomes 59, and -0.5 becomes 0, so a bonus that is late by less than
    // a second is still planned.
    return std::trunc(span.TotalSeconds());
}

// Fixed lengths, not calendar steps: a monthly bonus that starts on 1 January comes next on 1
// February and then, in a common year, on 4 March.
TimeSpan LengthOf(PMCalendarUnit unit) {
    switch (unit) {
    case PMCalendarUnit::Year: return TimeSpan::FromDays(365);
    case PMCalendarUnit::Month: return TimeSpan::FromDays(31);
    case PMCalendarUnit::Week: return TimeSpan::FromDays(7);
    case PMCalendarUnit::Day: return TimeSpan::FromDays(1);
    case PMCalendarUnit::Hour: return TimeSpan::FromHours(1);
    case PMCalendarUnit::Minute: return TimeSpan::FromMinutes(1);
    case PMCalendarUnit::Second: return TimeSpan::FromSeconds(1);
    default: return {};
    }
}

} // namespace

void ServerReminders::OnCreated() {
    // ScheduleLocalNotif puts this channel's id on each reminder and ClearLocalNotifications
    // cancels by it, so the id has to be the same in all three places.
    ReminderChannel own;
    own.id = channel;
    own.name = "Default Channel";
    own.description = "Generic notifications";
    Device::Get<Reminders>().AddChannel(own);
}

// Values that the server leaves empty don't touch what is stored. A count that is there but is no
// number ends the work before the last step, so configNotifications stays as it was.
void ServerReminders::LoadNotificationsFromServer() {
    const std::string bodyKey = prefix + "BODY";
    if (std::string body = PluginManager::GetParameter(bodyKey); !body.empty())
        preferences.SetText(bodyKey, body);
    LoadTexts();
    if (std::string count = Remote(countKey); !count.empty()) {
        std::optional<int> number = ParseInt(count);
        if (!number) return;
        // The limit holds for the stored count and for the loop: "100" is stored as 64 and copies
        // numbers 1 to 64. Zero or less copies none.
        preferences.SetInt(countKey, std::min(*number, mostReminders));
        for (int i = 1; i <= std::min(*number, mostReminders); ++i) CopyFromServer(i);
    }
    // Runs without a remote count too, and then takes up what an earlier start has stored.
    LoadDefaultNotification();
}

// A list of texts to choose from: a file of the game, and a newer one from a server.
void ServerReminders::LoadTexts() {
    // Off until a download succeeds, so that nobody relies on a list that has not arrived in this
    // run.
    preferences.SetText(hasTextsKey, "FALSE");
    std::string isOn = Remote(hasTextsKey);
    bool isOff = EqualsIgnoringCase(isOn, "FALSE");
    // A remote TRUE or FALSE decides alone. With anything else, such as an empty text, the local
    // setting decides: remote "" with local "TRUE" goes on, remote "false" stops in spite of it.
    if (!IsTrue(isOn) && (isOff || !IsTrue(PluginManager::GetLocalParameter(hasTextsKey)))) return;
    if (std::string file = PluginManager::GetLocalParameter(textsKey); !file.empty())
        DownloadTexts("content:" + file);
    if (std::string address = Remote(textsKey); !address.empty()) DownloadTexts(address);
}

void ServerReminders::DownloadTexts(const std::string& address) {
    // Logs the address only up to the question mark, which keeps the query out of the log.
    PMLogger::Info([&] { return "ACHTUNG " + address.substr(0, address.find('?')); });
    HttpRequest request = Web::Request(address);
    request.sizeLimit = textsLimit;
    Web::Send(std::move(request)).Then(this, [this](const Answer<HttpAnswer>& answer) {
        if (!answer.Succeeded() || !answer.Value().Ok())
            return LogWarning("WARNING problem with connections to get quotes file");
        // The text is stored before the flag, so a flag of TRUE means that there is a text to go
        // with it.
        preferences.SetText(textsKey, answer.Value().Text());
        preferences.SetText(hasTextsKey, "TRUE");
    });
}

void ServerReminders::CopyFromServer(int number) {
    const std::string index = ToText(number);
    PMLogger::Info([&] { return "LoadNotificationsFromServer " + index; });
    std::optional<float> hours = NumberIn(Remote(prefix + "FIREDATE_" + index));
    // Hours and body are both required. Nothing is stored before both are known, so a reminder
    // never gets a new time with an old text.
    if (!hours) return;
    const std::string bodyKey = prefix + "BODY_" + index;
    // For reminder 3 on a German device this asks for PM_LOCAL_NOTIFICATION_BODY_3_GERMAN and then
    // for PM_LOCAL_NOTIFICATION_BODY_3. Either is stored under the second key, so
    // LoadDefaultNotification need not know the language.
    std::string body = Remote(bodyKey + "_" + LanguageOfDevice());
    if (body.empty()) body = Remote(bodyKey);
    if (body.empty()) return;
    preferences.SetText(bodyKey, body);
    preferences.SetFloat(prefix + "FIREDATE_" + index, *hours);
    for (const std::string& key : {prefix + "DAYS_" + index, prefix + "TIME_" + index}) {
        if (std::string text = Remote(key); !text.empty()) preferences.SetText(key, text);
    }
    const std::string periodKey = prefix + "PERIOD_" + index;
    if (std::optional<int> period = ParseInt(Remote(periodKey))) preferences.SetInt(periodKey, *period);
    PMLogger::Info(
        [&] { return "LoadNotificationsFromServer " + index + " with firedate=" + ToText(*hours); });
}

void ServerReminders::LoadDefaultNotification() {
    // Emptied first, as a repeated call would otherwise double each reminder.
    configNotifications.clear();
    int count = std::min(preferences.GetInt(countKey), mostReminders);
    for (int i = 1; i <= count; ++i) {
        const std::string bodyKey = prefix + "BODY_" + ToText(i);
        const std::string hoursKey = prefix + "FIREDATE_" + ToText(i);
        // Gaps are passed over: with a count of 3 and no body for 2, reminders 1 and 3 are used.
        // Hours may be broken, 2.5 being 2 hours and 30 minutes after the player leaves.
        if (preferences.Has(bodyKey) && preferences.Has(hoursKey))
            configNotifications.push_back(
                {preferences.GetText(bodyKey), TimeSpan::FromHours(preferences.GetFloat(hoursKey))});
    }
}

bool ServerReminders::ArePlannedAtOnce() {
    return IsTrue(PluginManager::GetParameter("PM_DIRECT_NOTIFICATIONS"));
}

void ServerReminders::ClearLocalNotifications() {
    // Reminders planned at once are kept nowhere in this class, so cancelling them on the player's
    // return would lose them for good.
    if (!ArePlannedAtOnce()) Device::Get<Reminders>().CancelChannel(channel);
}

void ServerReminders::SetLocalNotifications() {
    if (ArePlannedAtOnce()) return;
    ClearLocalNotifications(); // the game may be left twice without a return
    ScheduleDailyBonus();
    DateTime now = Clock::LocalNow();
    for (const PMGameNotif& reminder : gameNotifications) {
        // Dates that have passed are left out of the plan but not taken from the list. The others
        // stay too, so the next time he leaves plans them again.
        if (reminder.fireDate >= now)
            ScheduleLocalNotif(reminder.message, WholeSeconds(reminder.fireDate - now), reminder.parameters);
    }
    for (const ConfigNotification& reminder : configNotifications)
        ScheduleLocalNotif(reminder.message, WholeSeconds(reminder.delay));
}

void ServerReminders::ScheduleDailyBonus() {
    if (!dailyBonus) return;
    // A count that is missing or no number gives ten repeats, and more than 64 gives 64.
    int count = std::min(ParseInt(Remote("PM_DB_REPEAT_COUNT")).value_or(10), mostReminders);
    double delay = WholeSeconds(dailyBonus->first - Clock::LocalNow());
    // With a daily bonus due in an hour the delays are 3600, 90000 and 176400 seconds, and so on.
    for (int i = 0; i < count; ++i, delay += LengthOf(dailyBonus->repeat).TotalSeconds()) {
        // The upper bound of 2147483647 seconds is about 68 years. Delays don't shrink from one
        // repeat to the next, so the first that passes it ends the row.
        if (delay < 0 || delay > std::numeric_limits<int>::max())
            return PMLogger::Info("TOO BIG INT, NOT POSSIBLE TO SCHEDULE NOTIF");
        ScheduleLocalNotif(dailyBonus->message, delay);
    }
}

void ServerReminders::ScheduleLocalNotif(const std::string& message, double seconds,
                                         const ValueMap& parameters) {
    Reminder reminder;
    reminder.channel = channel;
    // Of the parameters only a title that is a text gets into the reminder. A title of another
    // type is ignored.
    if (const Value* title = parameters.Find("title")) {
        if (const std::string* text = title->TryGet<std::string>()) reminder.title = *text;
    }
    reminder.text = message;
    reminder.time = Clock::LocalNow() + TimeSpan::FromSeconds(seconds);
    PMLogger::Info("==== firing new notification");
    Device::Get<Reminders>().Schedule(reminder);
}

void ServerReminders::ScheduleNotificationForDailyBonus(const std::string& message, DateTime fireDate,
                                                        PMCalendarUnit repeatInterval) {
    // There is one bonus at a time: a new one replaces the last, and reaches the device when the
    // player next leaves.
    dailyBonus = DailyBonus{message, fireDate, repeatInterval};
}

void ServerReminders::ScheduleGameNotification(const std::string& message, DateTime fireDate,
                                               const ValueMap& parameters) {
    if (ArePlannedAtOnce())
        ScheduleLocalNotif(message, (fireDate - Clock::LocalNow()).TotalSeconds(), parameters);
    else
        gameNotifications.push_back({message, fireDate, parameters});
}

void ServerReminders::ClearGameNotifications() {
    if (!ArePlannedAtOnce()) gameNotifications.clear();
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

// The type is "STUDIOPUSH_" and when, for those of the studio itself.
void ServerReminders::OnReceivePushWithParams(const std::string& text, const std::string& additionalData,
                                              const std::string& type) {
    // The event comes before the entry in the list, so a handler that reads Pushes() does not find
    // this push there yet.
    PluginManager::ReceivePushWithParamsEvent.Raise(text, additionalData, type);
    Texts parts = Split(type, "_");
    // "STUDIOPUSH_LATER" is kept as "LATER" and marked as the studio's, "OTHER_LATER" as "LATER"
    // without the mark. "A_B_C" has three parts and becomes "NORMAL".
    bool isNamed = parts.size() == 2;
    pushes.push_back(
        {text, additionalData, isNamed ? parts[1] : "NORMAL", isNamed && parts[0] == "STUDIOPUSH"});
}

} // namespace PM
