/*
 * Keeps the waiting reminders sorted by time, shows them when they fall due and stores them as
 * JSON. Whatever alters the list calls Changed, which sorts it, works out the next due time and
 * posts one Save. ShowDue runs each frame and relies on that order and that time.
 */
#include "engine/device/Reminders.h"

#include "engine/base/Clock.h"
#include "engine/base/Files.h"
#include "engine/base/JsonValue.h"
#include "engine/base/Log.h"
#include "engine/device/Program.h"
#include "engine/scene/Application.h"
#include "engine/scene/Frame.h"

namespace engine {

namespace {

Path StoredReminders() {
    return folders.data / "reminders.json";
}

void ShowReminder(const Reminder& reminder) {
    if (!application.isHeadless && application.HasFocus()) return; // the player is here already
    std::string title = reminder.title.value_or(application.name);
    // The "--" ends the options, so a title such as "-5 lives" is not read as one. Headless, or if
    // the program can't be started, the reminder goes to the log.
    bool isShown = !application.isHeadless && StartProgram({"notify-send", "--", title, reminder.text});
    if (!isShown) LogInfo("Reminder: " + title + ": " + reminder.text);
}

JsonValue ToJson(const Reminder& reminder) {
    JsonValue values = JsonValue::Object();
    for (const auto& [name, value] : reminder.values) values.Set(name, value);
    return JsonValue::Object({{"number", reminder.number},
                              {"channel", reminder.channel},
                              {"title", reminder.title ? JsonValue(*reminder.title) : JsonValue()},
                              {"text", reminder.text},
                              {"time", ToText(reminder.time, "s")},
                              {"values", values}});
}

Reminder FromJson(const JsonValue& json) {
    Reminder reminder;
    reminder.number = static_cast<int>(json["number"].Integer());
    reminder.channel = json["channel"].Text();
    if (!json["title"].IsNone()) reminder.title = json["title"].Text();
    reminder.text = json["text"].Text();
    reminder.time = ParseDateTime(json["time"].Text()).value_or(DateTime());
    for (const auto& [name, value] : json["values"].Members())
        reminder.values.emplace_back(name, value.Text());
    return reminder;
}

} // namespace

Reminders& Reminders::StandIn() {
    // Never destroyed, so the frame hook that holds its address stays valid.
    static Reminders& reminders = *new DesktopReminders;
    return reminders;
}

DesktopReminders::DesktopReminders() {
    Load();
    Frame::Add(
        Frame::Input, 0, [this] { ShowDue(); }, true);
}

void DesktopReminders::Load() {
    std::optional<std::string> text = ReadText(StoredReminders());
    if (!text) return;
    try {
        for (const JsonValue& json : JsonValue::Read(*text).Items()) {
            Reminder reminder = FromJson(json);
            // Counts the overdue ones too: with 3 waiting and 5 overdue, the next number is 6, and
            // an old 5 can't cancel a new reminder.
            lastNumber = std::max(lastNumber, reminder.number);
            if (reminder.time > Clock::LocalNow()) waiting.push_back(std::move(reminder));
        }
    } catch (const JsonError& error) {
        LogWarning(std::string("The stored reminders cannot be read: ") + error.what());
    }
    Changed();
}

void DesktopReminders::AddChannel(ReminderChannel channel) {
    // A channel with a known id replaces the old one.
    std::erase_if(channels, [&](const ReminderChannel& old) { return old.id == channel.id; });
    channels.push_back(std::move(channel));
}

int DesktopReminders::Schedule(Reminder reminder) {
    // Overwrites whatever number the caller has put in.
    reminder.number = ++lastNumber;
    waiting.push_back(std::move(reminder));
    Changed();
    return lastNumber;
}

void DesktopReminders::Cancel(int number) {
    std::erase_if(waiting, [&](const Reminder& reminder) { return reminder.number == number; });
    Changed();
}

void DesktopReminders::CancelChannel(std::string_view channel) {
    std::erase_if(waiting, [&](const Reminder& reminder) { return reminder.channel == channel; });
    Changed();
}

void DesktopReminders::CancelAll() {
    waiting.clear();
    Changed();
}

void DesktopReminders::Changed() {
    // Stable, so reminders for the same time keep the order in which they were scheduled.
    std::ranges::stable_sort(waiting, {}, &Reminder::time);
    // With nothing waiting, the maximum makes ShowDue return at its first comparison.
    next = waiting.empty() ? DateTime::Max() : waiting.front().time.ToUtc();
    // CancelAll followed by five Schedule calls makes six changes but one write.
    if (std::exchange(isSaving, true)) return; // many change together when the game is left
    Post([this] { Save(); });
}

void DesktopReminders::Save() {
    // Cleared first, so that a later change posts a new Save even if this one fails.
    isSaving = false;
    std::vector<JsonValue> all;
    for (const Reminder& reminder : waiting) all.push_back(ToJson(reminder));
    FileResult result = WriteText(StoredReminders(), JsonValue::List(std::move(all)).Write());
    if (!result) LogError("The reminders could not be stored: " + result.Why());
}

void DesktopReminders::ShowDue() {
    DateTime now = Clock::UtcNow();
    if (now < next) return;
    std::vector<Reminder> due;
    // The list is sorted, so the first one not yet due ends the search.
    while (!waiting.empty() && waiting.front().time.ToUtc() <= now) {
        due.push_back(std::move(waiting.front()));
        waiting.erase(waiting.begin());
    }
    // Needed even though the order still holds: next must move on and the file must lose what is
    // shown now.
    Changed();
    for (const Reminder& reminder : due) ShowReminder(reminder);
}

} // namespace engine
