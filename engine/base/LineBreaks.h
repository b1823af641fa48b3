#pragma once

#include <string_view>
#include <vector>

namespace engine {

// Byte positions at which a line may end, by the rules of the text's scripts; Thai needs a dictionary for it.
void FindLineBreaks(std::string_view text, std::vector<std::size_t>& positions);

} // namespace engine
