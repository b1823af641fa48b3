#pragma once

#include <optional>
#include <string_view>
#include <vector>

namespace PM {

// Reads on which days of the week a notification comes. 0 is Sunday.
class NotificationWithQuotes {
public:
    // "mon-fri", "sat-sun", "mon-sun" or a list like "mon;thu"; what is no day is left out.
    static std::vector<int> SetDays(std::string_view days);
    static std::optional<int> TryStringToDayOfWeek(std::string_view day); // "mon"
};

} // namespace PM
