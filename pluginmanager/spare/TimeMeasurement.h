#pragma once

#include <string_view>

namespace PM {

// Notes in the log when something happened, and how long after the last note.
class TimeMeasurement {
public:
    static void Log(std::string_view moment);
};

} // namespace PM
