#pragma once

#include "engine/base/Log.h"

#include <deque>

namespace PM::Testing {

// A line of the log, or a piece of a very long one.
struct ConsoleMessage {
    std::string message;
    std::string stackTrace; // or the place where it was logged
    engine::LogKind type = engine::LogKind::Info;
};

// The newest lines of the log.
class ConsoleStorage {
public:
    static constexpr std::size_t msgStorageLimit = 800;
    static constexpr std::size_t labelCapacityLimit = 8192; // letters of a piece

    void Add(const engine::LogLine& line);
    void Clear();
    const std::deque<ConsoleMessage>& Messages() const { return messages; } // the oldest first
    std::size_t Removed() const { return removed; }                         // before them, since the start

private:
    std::deque<ConsoleMessage> messages;
    std::size_t removed = 0;
};

} // namespace PM::Testing
