#pragma once

#include <string>

namespace Lotmark {

// Small helpers of the game.
class Util {
public:
    // As on a clock: 01:16, or 1:02:05.25 with hours and hundredths.
    static std::string FormatTime(float seconds, bool showHours, bool showCentiseconds);
};

} // namespace Lotmark
