#include "framework/core/spare/ConsoleOutput.h"

#include <cstdio>

namespace Nembrio::FilteredLogger::Output {

using namespace engine;

DESCRIBE(ConsoleOutput) {
    c.Base<Described, ILoggerOutput>();
}

void ConsoleOutput::Log(const LogMessage& message) {
    using enum Severity;
    if (message.severity != Info && message.severity != Warning && message.severity != Error) return;
    std::string line = message.text + '\n';
    std::fwrite(line.data(), 1, line.size(), stdout); // in one piece, so that threads don't mix their lines
    std::fflush(stdout);
}

} // namespace Nembrio::FilteredLogger::Output
