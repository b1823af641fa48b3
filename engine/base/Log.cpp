/*
 * Turns each logging call into an entry for the one LogWriter, whose thread does the output, so
 * callers only build strings and queue them. Plain lines carry their source place as text, while
 * exceptions carry a call stack that is turned into text later. Collectors and display switches
 * are passed on to the same writer.
 */
#include "engine/base/Log.h"

#include "engine/base/CallStack.h"
#include "engine/base/LogWriter.h"

namespace engine {

namespace {

void Write(LogKind kind, std::string text, const std::source_location& place) {
    std::string where = std::string(place.file_name()) + ":" + std::to_string(place.line());
    LogWriter::Get().Add({{kind, std::move(text), std::move(where)}, {}});
}

// Rethrowing is how the type and message behind the pointer are reached. The pointer must not be
// null, which LogException checks first.
std::string Describe(const std::exception_ptr& error) {
    try {
        std::rethrow_exception(error);
    } catch (const std::exception& exception) {
        return ReadableName(typeid(exception).name()) + ": " + exception.what();
    } catch (...) {
        return "unknown exception";
    }
}

} // namespace

void LogError(std::string text, std::source_location place) {
    Write(LogKind::Error, std::move(text), place);
}

void LogAssert(std::string text, std::source_location place) {
    Write(LogKind::Assert, std::move(text), place);
}

void LogWarning(std::string text, std::source_location place) {
    Write(LogKind::Warning, std::move(text), place);
}

void LogInfo(std::string text, std::source_location place) {
    Write(LogKind::Info, std::move(text), place);
}

void LogException(std::string_view context, const std::exception_ptr& error) {
    std::string text = std::string(context) + ": " + (error ? Describe(error) : "no exception");
    // The place stays empty here; the writer's thread fills it from the stack.
    LogWriter::Get().Add({{LogKind::Exception, std::move(text), {}}, CallStack::OfThrow(error)});
}

void ShowLogText(LogKind kind, bool shown) {
    // The switch is read when a line is written, so it also affects lines still queued.
    LogWriter::Get().textShown[static_cast<size_t>(kind)] = shown;
}

void ShowLogPlace(LogKind kind, bool shown) {
    LogWriter::Get().placeShown[static_cast<size_t>(kind)] = shown;
}

bool LogToFile(const std::string& path) {
    return LogWriter::Get().OpenFile(path);
}

void FlushLog() {
    LogWriter::Get().Flush();
}

LogCollector::LogCollector() {
    LogWriter::Get().Add(this);
}

LogCollector::~LogCollector() {
    LogWriter::Get().Remove(this);
}

std::vector<LogLine> LogCollector::Take() {
    return LogWriter::Get().Take(this);
}

} // namespace engine
