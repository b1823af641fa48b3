#pragma once

#include "framework/core/logging/LoggerOutput.h"

namespace Nembrio::FilteredLogger::Output {

// Writes to the engine's log.
class OrvaneOutput final : public engine::Described, public ILoggerOutput {
    DESCRIBED(OrvaneOutput)

public:
    void Log(const LogMessage& message) override;
};

} // namespace Nembrio::FilteredLogger::Output
