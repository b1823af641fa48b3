#pragma once

#include "engine/base/Answer.h"
#include "engine/base/DateTime.h"

namespace engine {

// A kind of reminders that the player can switch off as one. The switches are kept as given.
struct ReminderChannel {
    ReminderChannel() = default;

    std::string id;
    std::string name;
    std::string description;
    int importance = 3;
    bool breaksSilence = false;
    bool showsBadge = false;
    bool usesLights = false;
    bool vibrates = false;
    std::vector<std::int64_t> vibration; // milliseconds
    int lockScreenVisibility = 0;
};

// Something the machine tells the player at a given time.
struct Reminder {
    Reminder() = default;

    std::string channel;
    std::optional<std::string> title;
    std::string text;
    DateTime time; // local
    std::vector<std::pair<std::string, std::string>> values;
    int number = 0; // given by Schedule
};

// Reminds the player of the game, also while other programs are in front.
class Reminders {
public:
    virtual ~Reminders() = default;
    static Reminders& StandIn();

    virtual void AddChannel(ReminderChannel channel) = 0;
    virtual int Schedule(Reminder reminder) = 0; // its number, for Cancel
    virtual void Cancel(int number) = 0;
    virtual void CancelChannel(std::string_view channel) = 0;
    virtual void CancelAll() = 0;
    virtual std::vector<Reminder> Waiting() = 0; // the next one first
};

// The reminders of a desktop: shown by its notification service when they fall due while the game runs. The
// waiting ones stand in reminders.json in the data folder; nothing can be shown while the game is closed, so
// what has fallen due by the next start is dropped.
class DesktopReminders : public Reminders {
public:
    DesktopReminders();

    void AddChannel(ReminderChannel channel) override;
    int Schedule(Reminder reminder) override;
    void Cancel(int number) override;
    void CancelChannel(std::string_view channel) override;
    void CancelAll() override;
    std::vector<Reminder> Waiting() override { return waiting; }

private:
    void Load();
    void Changed();
    void Save();
    void ShowDue();

    std::vector<ReminderChannel> channels;
    std::vector<Reminder> waiting;   // by time
    DateTime next = DateTime::Max(); // UTC, of the first one
    int lastNumber = 0;
    bool isSaving = false;
};

} // namespace engine
