#pragma once

#include <string>

namespace Nembrio {

// Log lines for designers to hang on the events of controls.
class LogEvents {
public:
    static void Info(const std::string& text);
    static void Warning(const std::string& text);
    static void Error(const std::string& text);
};

} // namespace Nembrio
