#pragma once

#include <cstdint>
#include <span>
#include <string>
#include <vector>

namespace engine {

// Works out which characters of one line run from right to left. Even levels run to the right, odd ones to
// the left; answers the level of the line, which follows its first strong character.
int FindDirections(std::u32string_view line, std::vector<std::uint8_t>& levels);

} // namespace engine
