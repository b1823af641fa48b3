#pragma once

#include "engine/base/Event.h"
#include "engine/base/Log.h"
#include "engine/reflect/Class.h"

namespace PM {

// How much the plug-in manager writes.
enum class ShowLogs : std::int32_t { None = 0, Warnings = 1, Important = 2, Standard = 3, All = 4 };

// From which of these on a line is written.
enum class LogPriority : std::int32_t { High = 2, Standard = 3, Low = 4 };

// What the plug-in manager has to say, with a switch and a level of its own in front of the engine's log. It
// is off unless the game runs for testers. A line may be given as a function, which runs only when somebody
// reads it:
//
//     PMLogger::Info([&] { return "No key " + key; }, LogPriority::Low);
class PMLogger {
public:
    static bool Debug() { return isOn; }
    static void EnableDebug() { Switch(true); }
    static void DisableDebug() { Switch(false); }
    inline static engine::Event<bool> Switched;

    static ShowLogs LogsToShow() { return level; }
    static void SetLogsToShow(ShowLogs shown) { level = shown; }
    // By two settings, each of which may be empty: the name of a level, or else an older word for one.
    // Nothing changes when neither says anything.
    static void SetLogsToShow(std::string_view name, std::string_view olderWord);
    // By the older words: "LOW" lets most through. Anything unknown is the standard.
    static ShowLogs LevelOf(std::string_view word);

    static bool Writes(LogPriority priority) { return isOn && int(level) >= int(priority); }
    static bool WritesWarnings() { return isOn && level != ShowLogs::None; }

    template <class Line>
    static void Info(Line&& line, LogPriority priority = LogPriority::Standard) {
        if (Writes(priority)) Write(engine::LogKind::Info, nullptr, TextOf(line));
    }
    // With the class of who speaks.
    template <class Line>
    static void Info(const engine::Described& speaker, Line&& line,
                     LogPriority priority = LogPriority::Standard) {
        if (Writes(priority)) Write(engine::LogKind::Info, &speaker, TextOf(line));
    }
    template <class Line>
    static void Warning(Line&& line) {
        if (WritesWarnings()) Write(engine::LogKind::Warning, nullptr, TextOf(line));
    }
    template <class Line>
    static void Warning(const engine::Described& speaker, Line&& line) {
        if (WritesWarnings()) Write(engine::LogKind::Warning, &speaker, TextOf(line));
    }
    static void StackTrace(std::string_view message);

private:
    template <class Line>
    static std::string TextOf(Line&& line) {
        if constexpr (std::is_invocable_v<Line>) {
            return line();
        } else {
            return std::string(line);
        }
    }
    static void Switch(bool on);
    static void Write(engine::LogKind kind, const engine::Described* speaker, std::string text);

    inline static bool isOn = false;
    inline static ShowLogs level = ShowLogs::Standard;
};

} // namespace PM
