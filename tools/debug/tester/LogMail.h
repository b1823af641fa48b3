#pragma once

#include "tools/debug/tester/ConsoleMessage.h"

namespace PM::Testing {

// Writes the log into a mail to the support, which the player's own mail program sends.
class LogMail {
public:
    static constexpr std::size_t mostLetters = 4064; // the newest; a longer address cannot be handed over

    static void Open(const std::deque<ConsoleMessage>& messages);

private:
    static std::string Body(const std::string& subject, const std::deque<ConsoleMessage>& messages);
};

} // namespace PM::Testing
