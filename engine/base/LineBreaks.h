#pragma once

#include <string_view>
#include <vector>

namespace engine {

// Scripts without blanks between words, for which only FindLineBreaks knows where a line may end.
constexpr bool HasOwnLineBreaks(char32_t c) {
    return (c >= 0xE00 && c < 0x2000) || c >= 0x2E80;
}

// Byte positions at which a line may end, by the rules of the text's scripts. Dictionaries keep Thai words
// and Japanese phrases whole.
void FindLineBreaks(std::string_view text, std::vector<std::size_t>& positions);

} // namespace engine
