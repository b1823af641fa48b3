#include "framework/core/events/LogEvents.h"

#include "framework/core/logging/Log.h"

namespace Nembrio {

DESCRIBE(LogEvents) {
    c.METHOD(Info).METHOD(Warning).METHOD(Error);
}

void LogEvents::Info(const std::string& text) {
    Log::Info(text);
}

void LogEvents::Warning(const std::string& text) {
    Log::Warning(text);
}

void LogEvents::Error(const std::string& text) {
    Log::Error(text);
}

} // namespace Nembrio
