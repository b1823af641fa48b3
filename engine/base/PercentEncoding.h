#pragma once

#include <string>
#include <string_view>

namespace engine {

// Writes each byte but letters, digits and -._~ as %XX.
std::string PercentEncode(std::string_view text);

// Turns each %XX into its byte; a % without two digits stays as it is.
std::string PercentDecode(std::string_view text);

} // namespace engine
