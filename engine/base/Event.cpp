#include "engine/base/Event.h"

#include "engine/base/Log.h"

namespace engine {

void LogFailedHandler(const std::string& handler) {
    LogException("event handler " + handler, std::current_exception());
}

} // namespace engine
