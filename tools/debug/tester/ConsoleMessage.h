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
    void Clear() { messages.clear(); }
    const std::deque<ConsoleMessage>& Messages() const { return messages; } // the oldest first

private:
    std::deque<ConsoleMessage> messages;
};

} // namespace PM::Testing
