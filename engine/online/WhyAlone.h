#pragma once

namespace engine::online {

// A property that the server gives a room whose maker had to open one though others play: "full" when they
// have no seat for him, "version" when theirs is another.
constexpr const char* WhyAloneKey = "#WhyAlone";

} // namespace engine::online
