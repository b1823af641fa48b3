#pragma once

#include "engine/scene/Component.h"

#include <optional>
#include <span>
#include <string_view>
#include <vector>

namespace PM {

// Reads on which days of the week a notification comes. 0 is Sunday. It plans none itself.
class NotificationWithQuotes : public engine::Component {
    DESCRIBED(NotificationWithQuotes)

public:
    static engine::Handle<NotificationWithQuotes> Instance(); // made when it is first asked for

    static void SetLocalNotifWithDifferentText(std::string_view days, int hours, int minutes);
    static void SetLocalNotifWithDifferentText(std::span<const int> days, int hours, int minutes);
    static void ClearNotifications() {}

    // "mon-fri", "sat-sun", "mon-sun" or a list like "mon;thu"; what is no day is left out.
    static std::vector<int> SetDays(std::string_view days);
    static std::optional<int> TryStringToDayOfWeek(std::string_view day); // "mon"
};

} // namespace PM
