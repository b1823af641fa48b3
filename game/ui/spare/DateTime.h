#pragma once

#include <string>

namespace Lotmark {

// A time of day to show. Parts that are not set read as 00.
struct DateTime {
    int hour = -1;
    int minute = -1;
    int second = -1;
    std::string text = {}; // made once; later changes of the parts leave it as it is

    const std::string& ToString(); // "07:00:05"
};

} // namespace Lotmark
