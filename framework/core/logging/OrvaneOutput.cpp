/*
 * Passes a message's text and place to the engine log function for its severity.
 */
#include "framework/core/logging/OrvaneOutput.h"

#include "engine/base/Log.h"

namespace Nembrio::FilteredLogger::Output {

using namespace engine;

DESCRIBE(OrvaneOutput) {
    c.Base<Described, ILoggerOutput>();
}

void OrvaneOutput::Log(const LogMessage& message) {
    switch (message.severity) {
    case Severity::Info: return LogInfo(message.text, message.place);
    case Severity::Warning: return LogWarning(message.text, message.place);
    case Severity::Error: return LogError(message.text, message.place);
    // None and joined values, such as Info | Error = 5, write nothing.
    default: return;
    }
}

} // namespace Nembrio::FilteredLogger::Output
