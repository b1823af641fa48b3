#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/reflect/Value.h"

#include <string>

namespace Lotmark::Analytics {

// By name, in the order in which they are sent. Each is a text, an int, a float or none.
using Parameters = engine::OrderedMap<std::string, engine::Value>;

// An event that was sent.
struct EventData {
    EventData() = default;
    EventData(std::string name, Parameters parameters);

    std::string eventName;
    std::string displayName; // "14:05:level_start", by the player's clock
    Parameters dict;
};

} // namespace Lotmark::Analytics
