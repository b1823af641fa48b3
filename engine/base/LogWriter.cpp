/*
 * Moves log lines from any thread through a locked queue to one detached thread, which writes them
 * to stderr and the file, hands them to collectors and posts them to the main thread's listeners.
 * Two counters, of lines added and lines written, let Flush wait without taking a lock. The queue
 * and the outputs have separate locks, so adding a line doesn't wait for slow output.
 */
#include "engine/base/LogWriter.h"

#include "engine/base/MainThread.h"

#include <csignal>
#include <fcntl.h>
#include <pthread.h>
#include <thread>
#include <unistd.h>

namespace engine {

namespace {

constexpr size_t MaxBytesBeforeFile = 1 << 20;
constexpr std::array<std::string_view, 5> KindNames = {"Error", "Assert", "Warning", "Info", "Exception"};

// A write may take only part of the text, so the loop goes on with the rest; on an error the rest
// is dropped.
void WriteAll(int file, std::string_view text) {
    while (!text.empty()) {
        ssize_t count = write(file, text.data(), text.size());
        if (count <= 0) return;
        text.remove_prefix(static_cast<size_t>(count));
    }
}

} // namespace

LogWriter& LogWriter::Get() {
    static LogWriter& writer = *new LogWriter;
    return writer;
}

LogWriter::LogWriter() {
    std::signal(SIGPIPE, SIG_IGN); // else the program would die with the one who reads its lines
    std::thread thread([this] { Run(); });
    pthread_setname_np(thread.native_handle(), "Log");
    thread.detach();
}

void LogWriter::Add(Entry entry) {
    {
        std::lock_guard lock(queueLock);
        queue.push_back(std::move(entry));
        ++addedCount;
    }
    queueFilled.notify_one();
}

void LogWriter::Run() {
    std::vector<Entry> entries;
    while (true) {
        {
            std::unique_lock lock(queueLock);
            queueFilled.wait(lock, [this] { return !queue.empty(); });
            // The swap empties the queue in one step, so names are looked up and lines written
            // without holding queueLock.
            entries.swap(queue);
        }
        for (Entry& entry : entries) {
            if (!entry.stack.IsEmpty()) entry.line.place = entry.stack.Text();
            Write(entry.line);
            // Counted only after Write, so that a finished Flush means the line has reached the
            // outputs and collectors.
            ++writtenCount;
            writtenCount.notify_all();
        }
        entries.clear();
    }
}

void LogWriter::Write(const LogLine& line) {
    std::lock_guard lock(outputLock);
    if (textShown[static_cast<size_t>(line.kind)]) {
        std::string text = Format(line);
        WriteAll(STDERR_FILENO, text);
        if (file >= 0)
            WriteAll(file, text);
        else if (beforeFile.size() < MaxBytesBeforeFile)
            beforeFile += text;
    }
    // Collectors and listeners get the line even when its text is not shown.
    for (LogCollector* collector : collectors) collector->lines.push_back(line);
    if (LineLogged.HasHandlers()) Post([line] { LineLogged.Raise(line); });
}

std::string LogWriter::Format(const LogLine& line) const {
    // UTC: the local zone is read from an environment that other threads may change.
    auto now = std::chrono::floor<std::chrono::milliseconds>(std::chrono::system_clock::now());
    std::chrono::hh_mm_ss time(now - std::chrono::floor<std::chrono::days>(now));
    char digits[40];
    snprintf(digits, sizeof digits, "%02d:%02d:%02d.%03d ", static_cast<int>(time.hours().count()),
             static_cast<int>(time.minutes().count()), static_cast<int>(time.seconds().count()),
             static_cast<int>(time.subseconds().count()));

    auto kind = static_cast<size_t>(line.kind);
    std::string text = digits;
    text.append(KindNames[kind]).append(": ").append(line.text).append("\n");
    if (!placeShown[kind] || line.place.empty()) return text;
    text += "    ";
    for (char letter : line.place) {
        text += letter;
        // Indents each further frame: "a\nb" becomes two lines of four blanks and a letter.
        if (letter == '\n') text += "    ";
    }
    return text += '\n';
}

// Waits only for lines added before the call. The signed difference survives the counters' wrap:
// goal 2 and written 4294967295 give 3 lines to go. The log's own thread must not call this, as it
// would wait for itself.
void LogWriter::Flush() {
    uint32_t goal = addedCount;
    uint32_t written = writtenCount;
    while (static_cast<int32_t>(goal - written) > 0) {
        writtenCount.wait(written);
        written = writtenCount;
    }
}

void LogWriter::FlushAfterCrash() {
    for (int i = 0; i < 2000 && writtenCount != addedCount; ++i) usleep(1000);
}

bool LogWriter::OpenFile(const std::string& path) {
    int opened = open(path.c_str(), O_WRONLY | O_CREAT | O_TRUNC | O_CLOEXEC, 0644);
    if (opened < 0) return false;
    std::lock_guard lock(outputLock);
    if (file >= 0) close(file);
    file = opened;
    // Under the same lock as Write, so earlier lines come first and none is lost or doubled in
    // between.
    WriteAll(file, beforeFile);
    beforeFile.clear();
    return true;
}

void LogWriter::Add(LogCollector* collector) {
    // Flushed first, so older lines don't reach the new collector, and before locking, because the
    // writer needs outputLock to get on.
    Flush();
    std::lock_guard lock(outputLock);
    collectors.push_back(collector);
}

void LogWriter::Remove(LogCollector* collector) {
    // Once this lock is released, the writer no longer touches the collector, which may then be
    // destroyed.
    std::lock_guard lock(outputLock);
    std::erase(collectors, collector);
}

std::vector<LogLine> LogWriter::Take(LogCollector* collector) {
    Flush();
    std::lock_guard lock(outputLock);
    return std::exchange(collector->lines, {});
}

} // namespace engine
