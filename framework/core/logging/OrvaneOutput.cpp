#include "framework/core/logging/OrvaneOutput.h"

#include "engine/base/Log.h"

namespace Nembrio::FilteredLogger::Output {

DESCRIBE(OrvaneOutput) {
    c.Base<engine::Described, ILoggerOutput>();
}

void OrvaneOutput::Log(const LogMessage& message) {
    switch (message.severity) {
    case Severity::Info: return engine::LogInfo(message.text, message.place);
    case Severity::Warning: return engine::LogWarning(message.text, message.place);
    case Severity::Error: return engine::LogError(message.text, message.place);
    default: return;
    }
}

} // namespace Nembrio::FilteredLogger::Output
