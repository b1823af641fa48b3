/*
 * Turns a text of weekdays into day numbers, matching the three ranges as a whole and splitting
 * other texts at semicolons.
 */
#include "pluginmanager/services/NotificationWithQuotes.h"

#include "engine/base/Text.h"

#include <algorithm>
#include <array>

namespace PM {

using namespace engine;

std::vector<int> NotificationWithQuotes::SetDays(std::string_view days) {
    if (days == "mon-fri") return {1, 2, 3, 4, 5};
    if (days == "sat-sun") return {6, 0};
    if (days == "mon-sun") return {1, 2, 3, 4, 5, 6, 0};
    std::vector<int> found;
    // Order and repeats are kept: "thu;xyz;mon;mon" gives 4, 1, 1.
    for (const std::string& each : Split(days, ";", EmptyParts::Drop)) {
        if (std::optional<int> day = TryStringToDayOfWeek(each)) found.push_back(*day);
    }
    return found;
}

std::optional<int> NotificationWithQuotes::TryStringToDayOfWeek(std::string_view day) {
    constexpr std::array<std::string_view, 7> names{"sun", "mon", "tue", "wed", "thu", "fri", "sat"};
    auto found = std::ranges::find(names, day);
    if (found == names.end()) return {};
    // The position in the array is the number of the day, so its order must stay; "wed" gives 3.
    // Only lower case matches.
    return int(found - names.begin());
}

} // namespace PM
