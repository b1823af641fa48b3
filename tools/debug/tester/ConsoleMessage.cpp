/*
 * Cuts log lines into pieces of at most 8192 letters and keeps the newest 800, counting those
 * dropped in removed.
 */
#include "tools/debug/tester/ConsoleMessage.h"

#include "tools/debug/tester/TesterLook.h"

namespace PM::Testing {

using namespace engine;

void ConsoleStorage::Add(const LogLine& line) {
    std::string_view rest = line.text;
    // The loop runs once even for an empty line, so that is stored as well.
    do {
        std::size_t end = EndOfLetters(rest, labelCapacityLimit);
        messages.push_back({std::string(rest.substr(0, end)), line.place, line.kind});
        rest.remove_prefix(end);
    } while (!rest.empty());
    for (; messages.size() > msgStorageLimit; ++removed) messages.pop_front();
}

void ConsoleStorage::Clear() {
    removed += messages.size();
    messages.clear();
}

} // namespace PM::Testing
