#pragma once

#include <string>
#include <string_view>

namespace engine {

// The characters of a text as they stand on the screen from left to right, line by line, with Arabic letters
// joined. For those who need such a string; texts are drawn from the stored one.
std::string ToVisualOrder(std::string_view text);

} // namespace engine
