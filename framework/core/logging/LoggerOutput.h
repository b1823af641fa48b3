#pragma once

#include "engine/base/Handle.h"
#include "framework/core/logging/Severity.h"

#include <source_location>
#include <string>

namespace Nembrio::FilteredLogger {

struct LogMessage {
    std::string text;
    std::uint32_t priority = 0;
    Severity severity = Severity::None;
    engine::Handle<engine::Described> context; // what the message is about, or none
    std::source_location place;                // who logged it
};

// Writes messages somewhere. Any thread may call it, several at once. Implementations are described classes
// that can be created by name.
class ILoggerOutput {
public:
    virtual ~ILoggerOutput() = default;
    virtual void Log(const LogMessage& message) = 0;
};

} // namespace Nembrio::FilteredLogger
