#pragma once

#include "framework/core/logging/LoggerOutput.h"

namespace Nembrio::FilteredLogger::Output {

// Writes bare lines to the standard output of the process.
class ConsoleOutput final : public engine::Described, public ILoggerOutput {
    DESCRIBED(ConsoleOutput)

public:
    void Log(const LogMessage& message) override;
};

} // namespace Nembrio::FilteredLogger::Output
