#pragma once

#include <string>

namespace Nembrio::Diagnostics {

// Logs how long a named stretch of work took; for the main thread.
class Performance {
public:
    static void StartExecution(const std::string& key);
    static void EndExecution(const std::string& key);
};

} // namespace Nembrio::Diagnostics
