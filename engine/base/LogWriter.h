#pragma once

#include "engine/base/CallStack.h"
#include "engine/base/Log.h"

#include <array>
#include <atomic>
#include <condition_variable>
#include <mutex>

namespace engine {

// The thread behind the log. It looks up the names in call stacks, so that nobody else waits for them.
class LogWriter {
public:
    struct Entry {
        LogLine line;
        CallStack stack; // becomes the line's place
    };

    // Made by the first line, never destroyed.
    static LogWriter& Get();

    void Add(Entry entry);
    void Flush();
    // For a crashed process, in which any lock may be held: waits two seconds at most.
    void FlushAfterCrash();
    bool OpenFile(const std::string& path);

    void Add(LogCollector* collector);
    void Remove(LogCollector* collector);
    std::vector<LogLine> Take(LogCollector* collector);

    std::array<std::atomic<bool>, 5> textShown{true, true, true, true, true};
    std::array<std::atomic<bool>, 5> placeShown{true, true, true, false, true};

private:
    LogWriter();
    void Run();
    void Write(const LogLine& line);
    std::string Format(const LogLine& line) const;

    std::mutex queueLock;
    std::condition_variable queueFilled;
    std::vector<Entry> queue;
    std::atomic<uint32_t> addedCount = 0;
    std::atomic<uint32_t> writtenCount = 0;

    std::mutex outputLock; // for all below
    int file = -1;
    std::string beforeFile; // what was written before there was a file
    std::vector<LogCollector*> collectors;
};

} // namespace engine
