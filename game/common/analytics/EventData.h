#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/reflect/Value.h"

#include <string>

namespace Lotmark::Analytics {

// By name, in the order in which they are sent. Each is a text, an int, a float or none.
using Parameters = engine::OrderedMap<std::string, engine::Value>;

// What events say of a value that nobody has set.
inline constexpr int defaultInt = -1;
inline constexpr float defaultFloat = -1;
inline constexpr const char* defaultString = "DefaultValue";

// An event that was sent.
struct EventData {
    EventData() = default;
    EventData(std::string name, Parameters parameters);

    std::string eventName;
    std::string displayName; // "14:05:level_start", by the player's clock
    Parameters dict;
};

} // namespace Lotmark::Analytics
