#pragma once

#include "engine/base/Event.h"

#include <exception>
#include <source_location>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

enum class LogKind { Error = 0, Assert = 1, Warning = 2, Info = 3, Exception = 4 };

struct LogLine {
    LogKind kind;
    std::string text;
    std::string place; // where it was logged; for an exception the call stack of its throw, a frame a line
};

// The log takes lines from any thread, also before main and from inside a listener. A thread of its own
// writes them to the console and the file, in order.
void LogError(std::string text, std::source_location place = std::source_location::current());
void LogAssert(std::string text, std::source_location place = std::source_location::current());
void LogWarning(std::string text, std::source_location place = std::source_location::current());
void LogInfo(std::string text, std::source_location place = std::source_location::current());
// Logs "context: class: message" with the call stack of the throw.
void LogException(std::string_view context, const std::exception_ptr& error);

// Whether lines of this kind show their text, and their place, in console and file. At first all texts show,
// and all places but those of Info.
void ShowLogText(LogKind kind, bool shown);
void ShowLogPlace(LogKind kind, bool shown);

// Starts the file anew; it also gets what was logged before. False when it can't be written.
bool LogToFile(const std::string& path);

// Waits until everything logged so far is written.
void FlushLog();

// Raised on the main thread for every line, in order.
inline Event<const LogLine&> LineLogged;

// Collects the lines of all threads while it lives.
class LogCollector {
public:
    LogCollector();
    ~LogCollector();
    LogCollector(const LogCollector&) = delete;
    LogCollector& operator=(const LogCollector&) = delete;

    // What was logged since the last call.
    std::vector<LogLine> Take();

private:
    friend class LogWriter;
    std::vector<LogLine> lines;
};

} // namespace engine
